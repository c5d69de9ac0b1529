/*
 * Measures reporting kills to the quests and to a clan's board, showing the missions screen, and
 * filling a mission with cards. Player starts the game in a temporary folder, replaces the card
 * library with a generated one, and then gives the save a copy of each of its cards. The
 * benchmarks reach this state through GameManager's instance, so a Player has to live as long as
 * they run.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <string>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanQuestsBattleReporter.h"
#include "combat/towers/TowerType.h"
#include "combat/units/UnitType.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "config/LibMissionsData.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "quests/MissionCardFilling.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/missions/MissionsGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// Somebody in the lobby who owns 300 towers, and for whom all quests and missions are open.
class Player {
public:
    static constexpr std::size_t Cards = 300;

    Player() {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        GameManager& game = *GameManager::Instance();
        Engine::Await(app, game.ConfigurationLoaded());
        Json bases = Json::Object();
        for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
            // Stops adding at 100 bases. Each gets three rarities below, which makes the 300
            // cards.
            if (id == CardBaseId::UNDEFINED || bases.Keys().size() == Cards / 3) continue;
            const std::string_view base = Engine::Enum::Name(id);
            bases.Add(base,
                      Json::Object("BaseDescriptor", Json::Object("BaseId", base, "Group", "TOWER", "File", "archer"),
                                   "DescriptorInfos",
                                   Json::Array(Json::Object("Rarity", "COMMON"), Json::Object("Rarity", "UNCOMMON"),
                                               Json::Object("Rarity", "RARE"))));
        }
        GameConfigs::LibFuseEvolveCardsData cards;
        cards.Load(Json::Object("CardBases", bases.Clone()));
        // Built after the configuration is loaded and before the player is, so that the save is
        // loaded with the generated cards in place.
        game.FuseEvolveCardLibrary.Build(cards, GameConfigs::LibMaterialDescriptorsData());
        Engine::Await(app, game.LoadPlayer());
        PlayerSaveData& save = *GameManager::PlayerSave();
        save.SetAvatarLevel(30);
        CardCollection& collection = save.GetFuseEvolveCardSaveData().GetAllLumps();
        // Drops the cards that the loaded save brought along, so that just the generated ones
        // count.
        collection = CardCollection();
        for (const CardRarity rarity : {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE}) {
            for (const auto* card : game.FuseEvolveCardLibrary()->GetCardsOfRarity(rarity)) {
                auto stats = std::make_shared<TowerType>();
                // Spreads the scores from 50 to 349: the first card gets 50, the second 57, and
                // the 44th wraps around to 51. As 7 and 300 have no common factor, 300 cards get
                // 300 different scores.
                stats->commonCardTypeData.cardScore = 50 + static_cast<std::int32_t>(collection.Size() * 7 % 300);
                collection.Add(FuseEvolveCardSaveLump(Card(*card, std::move(stats))));
            }
        }
        // Runs last, so that quests and missions are updated with the avatar's level and the cards
        // already set.
        game.QuestManager()->Update();
        game.MissionsManager()->CheckMissionsState();
    }

private:
    // Has to stay above app, which takes its path. Members are destroyed in reverse, so the folder
    // also outlasts the app.
    const Engine::TemporaryFolder folder_;

public:
    Engine::App app{{.playerFolder = folder_.Path()}};
};

// A spell that kills 300 enemies at once. Should take less than 200 us.
void Report300Kills(benchmark::State& state) {
    const Player player;
    const UnitType& type = *UnitType::GetBestiaryUnitType("wolf/runner");
    // Needs at least one available card, since front() of an empty list is undefined.
    const Card& card = *GameManager::Instance()->MissionsManager()->GetAvailableCards().front();
    for (auto _ : state) {
        // Each kill is a report of its own, so one iteration pays for 300 calls.
        for (int i = 0; i < 300; ++i) QuestManager::Report({.event = QuestEvent::Kill, .card = &card, .unit = &type});
    }
}
BENCHMARK(Report300Kills)->Unit(benchmark::kMicrosecond);

// The same in an arena, for a clan's board of 12 tasks. Should take less than 200 us.
void Report300KillsToAClan(benchmark::State& state) {
    const Player player;
    const UnitType& type = *UnitType::GetBestiaryUnitType("undead/skeleton");
    const Card& card = *GameManager::Instance()->MissionsManager()->GetAvailableCards().front();
    // Created once, so whatever the reporter gathers carries over from one iteration to the next.
    // The board with this address has to exist, as the result is dereferenced.
    ClanQuestsBattleReporter reporter(
        *GameManager::Instance()->ClanQuestsManager()->SetupData().GetBoardByAddress({1, 1, 8}));
    for (auto _ : state) {
        for (int i = 0; i < 300; ++i) reporter.Report({.event = QuestEvent::Kill, .card = &card, .unit = &type});
    }
}
BENCHMARK(Report300KillsToAClan)->Unit(benchmark::kMicrosecond);

// The missions screen, built anew and shown. Should take less than 10 ms.
void ShowMissions(benchmark::State& state) {
    Player player;
    for (auto _ : state) {
        // Looking up the template is part of the measured time, as is creating the objects.
        auto& screen = Instantiate(Engine::Template::Require("screens/Missions/Missions"));
        screen.Require<MissionsGameStateController>().ShowMenu();
        state.PauseTiming();
        // Hidden before it is destroyed, with the timer paused, so that each iteration starts
        // without an open screen and closing it doesn't count.
        screen.Require<MissionsGameStateController>().HideMenu();
        DestroyNow(screen);
        state.ResumeTiming();
    }
}
BENCHMARK(ShowMissions)->Unit(benchmark::kMillisecond);

// Should take less than 5 ms.
void FillAMission(benchmark::State& state) {
    const Player player;
    GameConfigs::LibMission mission;
    // Five slots to fill from 300 cards are far too many combinations to try one by one: about 20
    // billion.
    mission.cardSlots.resize(5);
    mission.score = 1111;
    for (auto _ : state) {
        // The list of available cards is requested anew each time, so its cost is included.
        benchmark::DoNotOptimize(
            MissionCardFilling::SmartFill(mission, GameManager::Instance()->MissionsManager()->GetAvailableCards()));
    }
}
BENCHMARK(FillAMission)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
