#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "save/PlayerSaveData.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"
#include "support/Schedules.h"

namespace Qarn {
namespace {

constexpr float Frame = 1 / 60.0f;

// The home screen of a player for whom all modes are open.
DashboardGameStateController& Show(Engine::App& app) {
    StartAsNewPlayer(app);
    GameManager::PlayerSave()->SetAvatarLevel(40);
    SetEvents({{-1, 2}}, {{-1, 2}});
    auto& screen =
        Instantiate(Engine::Template::Require("screens/Dashboard/Dashboard")).Require<DashboardGameStateController>();
    screen.ShowMenu();
    app.Step(Frame);
    return screen;
}

// With the first frame. Should take less than 8 ms.
void OpenDashboard(benchmark::State& state) {
    Engine::App app;
    DashboardGameStateController& screen = Show(app);
    for (auto _ : state) {
        state.PauseTiming();
        screen.HideMenu();
        app.Step(Frame);
        state.ResumeTiming();
        screen.ShowMenu();
        app.Step(Frame);
    }
}
BENCHMARK(OpenDashboard)->Unit(benchmark::kMillisecond);

// A frame, without drawing it. Should take less than 0.3 ms.
void UpdateDashboard(benchmark::State& state) {
    Engine::App app;
    Show(app);
    for (auto _ : state) app.Step(Frame);
}
BENCHMARK(UpdateDashboard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
