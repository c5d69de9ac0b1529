#include <benchmark/benchmark.h>

#include <functional>

#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/assaults/AssaultGameStateController.h"
#include "screens/raids/RaidGameStateController.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"
#include "support/OpenAssault.h"

namespace Qarn {
namespace {

// With the first frame. Should take less than 8 ms.
template <class Controller>
void OpenScreen(
    benchmark::State& state, const char* path, const std::function<void()>& prepare = [] {}) {
    constexpr float Frame = 1 / 60.0f;
    Engine::App app;
    StartAsNewPlayer(app);
    GameManager::PlayerSave()->SetAvatarLevel(40);
    prepare();
    auto& screen = Instantiate(Engine::Template::Require(path)).Require<Controller>();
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

void OpenRaids(benchmark::State& state) { OpenScreen<RaidGameStateController>(state, "screens/Raid/Raid"); }
BENCHMARK(OpenRaids)->Unit(benchmark::kMillisecond);

void OpenAssaults(benchmark::State& state) {
    OpenScreen<AssaultGameStateController>(state, "screens/Assault/Assault", [] { OpenAssault(); });
}
BENCHMARK(OpenAssaults)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
