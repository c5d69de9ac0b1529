/*
 * Measures how long the popup with gained loot takes to open with its first frame. The
 * configuration is loaded first, because the player's save is made from its default data. The same
 * list of loot is then shown in each iteration, and the popup is closed while the timer is paused.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Qarn {
namespace {

// Shows 30 rewards in a popup, a third of them cards, with the first frame. Should take less than 8 ms.
void OpenLootPopup(benchmark::State& state) {
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    RewardItemList loot;
    // Ten rounds add a card, a material and gold each, which makes 30 entries.
    for (int i = 0; i < 10; ++i) {
        loot.push_back({RewardItemType::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}});
        loot.push_back({RewardItemType::MATERIAL, 5, MaterialId::AMBER_2});
        loot.push_back({RewardItemType::GOLD, 250, {}});
    }
    for (auto _ : state) {
        auto& popup = ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(loot);
        app.Step(0.016f);
        state.PauseTiming();
        popup.CloseInstantly();
        // Lets the closing finish in an untimed frame, so that it doesn't weigh on the next popup.
        app.Step(0.016f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenLootPopup)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
