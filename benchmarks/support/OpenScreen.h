#pragma once

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"

namespace Qarn {

constexpr float Frame = 1 / 60.0f;

// Shows a screen of the lobby to a player for whom all is open. `prepare` can begin an event.
template <class Controller>
Controller& ShowScreen(Engine::App& app, const char* path, void (*prepare)() = [] {}) {
    StartAsNewPlayer(app);
    GameManager::PlayerSave()->SetAvatarLevel(40);
    prepare();
    auto& screen = Instantiate(Engine::Template::Require(path)).Require<Controller>();
    screen.ShowMenu();
    app.Step(Frame);
    return screen;
}

// How long it takes to open such a screen again, with the first frame. Should take less than 8 ms.
template <class Controller>
void OpenScreen(benchmark::State& state, const char* path, void (*prepare)() = [] {}) {
    Engine::App app;
    Controller& screen = ShowScreen<Controller>(app, path, prepare);
    for (auto _ : state) {
        state.PauseTiming();
        screen.HideMenu();
        app.Step(Frame);
        state.ResumeTiming();
        screen.ShowMenu();
        app.Step(Frame);
    }
}

}  // namespace Qarn
