/*
 * Times showing the raid screen again, with one frame, for a player of level 40. One screen serves
 * all iterations: it is hidden while the timer is paused and shown while it runs.
 */
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/raids/RaidGameStateController.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"

namespace Qarn {
namespace {

// With the first frame. Should take less than 8 ms.
void OpenRaids(benchmark::State& state) {
    constexpr float Frame = 1 / 60.0f;
    Engine::App app;
    StartAsNewPlayer(app);
    GameManager::PlayerSave()->SetAvatarLevel(40);
    auto& screen = Instantiate(Engine::Template::Require("screens/Raid/Raid")).Require<RaidGameStateController>();
    screen.ShowMenu();
    app.Step(Frame);
    for (auto _ : state) {
        state.PauseTiming();
        screen.HideMenu();
        // Gives the hidden screen its own frame, so that work left over from hiding isn't counted
        // as part of the opening.
        app.Step(Frame);
        state.ResumeTiming();
        screen.ShowMenu();
        app.Step(Frame);
    }
}
BENCHMARK(OpenRaids)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
