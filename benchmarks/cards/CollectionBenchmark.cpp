/*
 * Times two operations on a player's collection: drawing the rewards of many chests, and finding
 * the materials that the cards still need. Both run on a Game, which starts the app, waits for the
 * configuration and installs a fresh save. They reach that save through the static GameManager, so
 * a Game has to exist before anything else is prepared.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/library/MaterialNeedFinder.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/json/Json.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

// Cards is both the limit up to which the save is filled and the least number of needs that the
// search has to return.
constexpr std::int32_t Cards = 300, Chests = 1000;

// Starts the game with its own configuration and the save of a new player.
class Game {
public:
    // The order matters: the default save comes from the library manager, which is asked only when
    // the configuration has been loaded.
    Game() {
        GameManager& game = Engine::SceneObject::Create().Add<GameManager>();
        Await(app_, game.ConfigurationLoaded());
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(game.LibraryManager()->DefaultPlayerSaveData()));
    }

private:
    // As a member it is constructed before the constructor's body runs, so the app is there when
    // the first scene object is created.
    Engine::App app_;
};

// Should take less than 3 ms.
void OpenThousandChests(benchmark::State& state) {
    const Game game;
    ChestsSaveData& chests = GameManager::PlayerSave()->GetChestsSaveData();
    for (auto _ : state) {
        state.PauseTiming();
        // Adds as many chests as the next call opens, with the clock stopped, so that no pass asks
        // for more than the save holds.
        chests.AddChest(ChestId::DAILY, Chests);
        state.ResumeTiming();
        benchmark::DoNotOptimize(ChestRandomPickingMechanism::GetRewards(ChestId::DAILY, Chests));
    }
}
BENCHMARK(OpenThousandChests)->Unit(benchmark::kMicrosecond);

// Each card needs materials that the player doesn't have. Should take less than 50 us.
void FindNeededMaterials(benchmark::State& state) {
    const Game game;
    Json bases = Json::Object();
    // Makes up three cards for each base, one per rarity, all with the same four materials. To
    // reach 300 cards, there must be at least 100 bases besides UNDEFINED.
    for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
        if (id == CardBaseId::UNDEFINED) continue;
        Json infos = Json::Array();
        for (const char* rarity : {"COMMON", "UNCOMMON", "RARE"}) {
            infos.Append(Json::Object("Rarity", rarity, "UpgradeFile", "common"));
        }
        const std::string_view name = Engine::Enum::Name(id);
        bases.Add(name,
                  Json::Object("BaseDescriptor", Json::Object("BaseId", name), "DescriptorInfos", std::move(infos),
                               "UpgradeMaterialPalette", Json::Array("AMBER_1", "AMBER_2", "AMBER_3", "AMBER_4")));
    }
    GameConfigs::LibFuseEvolveCardsData configuration;
    configuration.Load(Json::Object("CardBases", std::move(bases)));
    const FuseEvolveCardLibrary library(configuration, GameConfigs::LibMaterialDescriptorsData());

    FuseEvolveCardSaveData& save = GameManager::PlayerSave()->GetFuseEvolveCardSaveData();
    // Removes the cards of the default save, so that only cards of the library above count towards
    // the limit.
    save.ClearAllLumps();
    for (const CardRarity rarity : {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE}) {
        for (const FuseEvolveCardDescriptor* card : library.GetCardsOfRarity(rarity)) {
            if (save.GetAllLumps().Size() < Cards) save.AddFuseEvolveCard(card);
        }
    }
    for (auto _ : state) {
        const auto needs = MaterialNeedFinder::PopulateNeededMaterialCards();
        // Guards the measurement: if the set-up yields too few cards or needs, the benchmark
        // reports an error instead of a time that looks good.
        if (needs.size() < Cards) state.SkipWithError("some card needs nothing");
    }
}
BENCHMARK(FindNeededMaterials)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
