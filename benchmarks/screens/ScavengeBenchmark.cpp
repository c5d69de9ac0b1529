#include <benchmark/benchmark.h>

#include <memory>

#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "map/ScavengeGameStateData.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/scavenge/ScavengeDetailPopup.h"
#include "screens/scavenge/ScavengeGameStateController.h"
#include "shell/GameManager.h"
#include "support/NewPlayer.h"

namespace Qarn {
namespace {

constexpr float Frame = 1 / 60.0f;

// The places to scavenge, for a new player.
class Places {
public:
    Places() {
        StartAsNewPlayer(app);
        app.Step(Frame);
    }
    // The screen is created when it is first opened.
    void Open() {
        const auto menu = Engine::Template::Require("screens/Scavenge/Scavenge");
        screen = &Instantiate(menu).Require<ScavengeGameStateController>();
        screen->ObtainData(std::make_shared<ScavengeGameStateData>(RewardItemType::GOLD));
        screen->ShowMenu();
        app.Step(Frame);
    }

    Engine::App app;
    ScavengeGameStateController* screen = nullptr;
};

// For a player who looks for gold, with the first frame. Should take less than 8 ms.
void OpenScavengeScreen(benchmark::State& state) {
    Places places;
    for (auto _ : state) {
        places.Open();
        state.PauseTiming();
        places.screen->HideMenu();
        DestroyNow(places.screen->Object());
        places.app.Step(Frame);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenScavengeScreen)->Unit(benchmark::kMillisecond);

// With the first frame. Should take less than 8 ms.
void OpenScavengePlace(benchmark::State& state) {
    Places places;
    places.Open();
    const auto& levels = GameManager::Instance()->LibraryManager()->ScavengeLevelData().ScavengeLevelList();
    for (auto _ : state) {
        auto& popup = OpenScavengeDetailPopup(levels.front());
        places.app.Step(Frame);
        state.PauseTiming();
        popup.CloseInstantly();
        places.app.Step(Frame);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenScavengePlace)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
