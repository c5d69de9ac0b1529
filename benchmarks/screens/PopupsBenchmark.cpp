#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/MilestoneRewardsPopup.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

// A player in the lobby who is halfway.
class Player {
public:
    Player() {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, GameManager::Instance()->LoadPlayer());
        GameManager::PlayerSave()->GetAvatarSaveData().SetAvatarLevel(40);
        GameManager::Instance()->ChangeGameState(GameStateId::Campaigns);
        for (int frame = 0; frame < 100; ++frame) app.Step(0.016f);
    }
    // Measures a popup with the frame that shows it.
    void Open(benchmark::State& state, auto&& open) {
        for (auto _ : state) {
            open();
            app.Step(0.016f);
            state.PauseTiming();
            UI::PopupManager::Instance()->CloseAllPopupsInstantly();
            app.Step(0.016f);
            state.ResumeTiming();
        }
    }

    Engine::App app;
};

// Should take less than 8 ms.
void OpenListOfLevels(benchmark::State& state) {
    Player().Open(state, [] { UI::OpenPopup("LevelUpPerksPopup"); });
}
BENCHMARK(OpenListOfLevels)->Unit(benchmark::kMillisecond);

// All campaigns of a difficulty. Should take less than 8 ms.
void OpenMilestones(benchmark::State& state) {
    Player().Open(state, [] {
        OpenMilestoneRewardsPopup(CampaignMilestoneRewardsPopupConfig{"meadow_normal", CampaignDifficulty::NORMAL});
    });
}
BENCHMARK(OpenMilestones)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
