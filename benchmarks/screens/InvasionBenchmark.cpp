/*
 * Times showing the invasion screen again, with one frame, for a player of level 40 during an
 * invasion. The screen is created once; each iteration hides it with the timer paused, then shows
 * it.
 */
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "save/PlayerSaveData.h"
#include "screens/invasions/InvasionGameStateController.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"
#include "support/RunningInvasion.h"

namespace Qarn {
namespace {

// With the first frame. Should take less than 8 ms.
void OpenInvasion(benchmark::State& state) {
    constexpr float Frame = 1 / 60.0f;
    Engine::App app;
    StartAsNewPlayer(app);
    GameManager::PlayerSave()->SetAvatarLevel(40);
    RunInvasion(7);
    auto& screen =
        Instantiate(Engine::Template::Require("screens/Invasion/Invasion")).Require<InvasionGameStateController>();
    // Shown before the loop, so that its very first opening isn't measured and the first HideMenu
    // finds it open.
    screen.ShowMenu();
    app.Step(Frame);
    for (auto _ : state) {
        state.PauseTiming();
        screen.HideMenu();
        app.Step(Frame);
        state.ResumeTiming();
        screen.ShowMenu();
        app.Step(Frame);
    }
}
BENCHMARK(OpenInvasion)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
