/*
 * Drives a battle through its states with GoTo and checks where it ends up and what a restart
 * resets. Open prepares the data of a level with one tower card and an avatar, and builds the
 * manager on the fixture's fight. Loading the level comes first and leads on to the fight by
 * itself, while a restart returns to the fight or, for a saved autoplay deck, to the choice of a
 * deck. The fight is shared by all managers of a test, so a test that opens several leaves each
 * battle before the next.
 */
#include "battle/states/BattleStateManager.h"

#include <gmock/gmock.h>

#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/SpawnItemsController.h"
#include "combat/BattleEvents.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/Time.h"
#include "framework/events/Slot.h"
#include "save/PlayerSaveData.h"
#include "shell/GlobalNotifier.h"
#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

class BattleStateManagerTest : public BattleTest {
protected:
    BattleStateManager Open(const std::string& level, bool isAutoplay = false) {
        BattleGameStateData data;
        data.isAutoplay = isAutoplay;
        data.battleLocation = std::make_shared<TestBattleLocation>(level);
        data.cards.push_back(NewCard(CardGroup::TOWER, "archer"));
        data.avatar = std::make_shared<UnitType>(UnitType::CreateAvatarUnit(1, {}));
        // The braces construct the manager directly in the caller's variable, so it is neither
        // copied nor moved.
        return {*fight, data};
    }
};

TEST_F(BattleStateManagerTest, ARestartBeginsClean) {
    BattleStateManager phases = Open("level/first_steps");
    // A fight can't begin without a level, so this request leaves the state unchanged.
    phases.GoTo(BattleStateId::Fight);
    EXPECT_EQ(phases.GetCurrentState(), BattleStateId::Startup) << "the level comes first";
    phases.GoTo(BattleStateId::LoadLevel);
    EXPECT_EQ(phases.GetCurrentState(), BattleStateId::Fight);
    // Mana and slots are noted right after loading, as the values that the restart has to bring
    // back.
    const std::int32_t mana = fight->ManaController().CurrentMana();
    const std::size_t slots = fight->TowerSlotsController().TowerSlots().size();
    // A failed ASSERT_EQ returns only from this lambda, which keeps Heroes()[0] from being read
    // when the list is empty.
    const auto expectAvatar = [&] {
        ASSERT_EQ(fight->UnitsController().Heroes().size(), 1);
        const UnitModel& avatar = *fight->UnitsController().Heroes()[0];
        EXPECT_EQ(avatar.Type().battleIcon, "battle_icon_avatar");
        EXPECT_EQ(avatar.LevelPosition(), fight->Level().Graph().GetGraphNode(3)->point);
        EXPECT_EQ(avatar.GetCurrentHealthPercentage(), 1);
    };
    expectAvatar();

    // From here on the test disturbs everything that a restart must reset: the wave, the avatar's
    // health, the tower slots, the mana and the queue of units.
    CallWave();
    Step(5);
    fight->UnitsController().Heroes()[0]->HurtDirect(1000, HurtType::UNDEFINED, {});
    Tower("archer");
    fight->ManaController().AddMana(50);
    SpawnUnitData late;
    late.type = &TypeOf("wolf/runner");
    late.path = fight->Level().Paths().front().get();
    // The unit is still waiting when the restart comes. The 30 seconds afterwards go well past its
    // time of 9, so it would have been spawned if the queue had survived.
    late.time = 9;
    fight->SpawnItemsController().AddSpawnItem(late);
    phases.GoTo(BattleStateId::BattleRestart);
    EXPECT_EQ(phases.GetCurrentState(), BattleStateId::Fight);
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana);
    expectAvatar();
    EXPECT_EQ(fight->TowerSlotsController().TowerSlots().size(), slots);
    Step(30);
    EXPECT_TRUE(fight->UnitsController().Enemies().empty());
    EXPECT_FALSE(fight->BattleStarted());
}

TEST_F(BattleStateManagerTest, TheAutomatonPlaysFastUntilARestartIfThereIsACharge) {
    for (const std::int32_t charges : {0, 1}) {
        // Each pass gets a fresh save, so that the number of charges is exactly the one added
        // here.
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        GameManager::PlayerSave()->AddMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, charges);
        BattleStateManager phases = Open("level/first_steps", true);
        phases.GoTo(BattleStateId::LoadLevel);
        EXPECT_EQ(fight->AutoplayController().AutoplayEnabled(), charges > 0);
        // Zero is right in both passes: there was no charge, or the only one was spent when the
        // level was loaded.
        EXPECT_EQ(GameManager::PlayerSave()->GetMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1), 0);
        EXPECT_EQ(Engine::Time::Scale(), charges > 0 ? 2 : 1);
        phases.GoTo(BattleStateId::BattleRestart);
        EXPECT_FALSE(fight->AutoplayController().AutoplayEnabled());
        phases.ExitBattle();
    }
}

TEST_F(BattleStateManagerTest, AutoplayBeginsWithTheSavedDeckAndARestartWithTheChoice) {
    // The default save comes from the LibraryManager, so the configuration has to be loaded before
    // it is asked for.
    Await(app, GameManager::Instance()->ConfigurationLoaded());
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    FuseEvolveCardSaveData& save = GameManager::PlayerSave()->GetFuseEvolveCardSaveData();
    save.SetBattleDeck(BattleDeckIndex::Autoplay, std::vector<const Card*>{save.GetAllCards().at(1)});
    const auto location = std::make_shared<TestBattleLocation>("level/first_steps");
    location->SetBattleDeckIndex(BattleDeckIndex::Autoplay);
    // No cards are given here, unlike in Open, so the one card in the battle can only come from
    // the saved deck.
    BattleGameStateData data;
    data.battleLocation = location;
    data.isAutoplay = true;
    BattleStateManager phases(*fight, data);
    phases.GoTo(BattleStateId::LoadLevel);
    ASSERT_EQ(phases.GetCurrentState(), BattleStateId::Fight);
    ASSERT_EQ(fight->BattleCardsController().BattleCards().size(), 1u);
    // Comparing addresses shows that the battle uses the very descriptor of the saved card and not
    // an equal one.
    EXPECT_EQ(&fight->BattleCardsController().BattleCards()[0].GetCard().CardDescriptor(),
              &save.GetAllCards()[1]->CardDescriptor());
    phases.GoTo(BattleStateId::BattleRestart);
    EXPECT_EQ(phases.GetCurrentState(), BattleStateId::BattleDeck);
    phases.ExitBattle();
}

TEST_F(BattleStateManagerTest, AMissingLevelLeadsBack) {
    // The event is counted rather than noted in a flag, so that leaving twice would fail as well.
    struct : Engine::WeakTarget {
        void Count(const BattleExitEvent&) { ++count; }
        int count = 0;
    } exits;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(&exits, &decltype(exits)::Count);
    Engine::CapturedLog log;
    BattleStateManager phases = Open("level/missing");
    phases.GoTo(BattleStateId::LoadLevel);
    EXPECT_EQ(exits.count, 1);
    // Even an explicit request for the fight must not initialize a battle after the level failed
    // to load.
    phases.GoTo(BattleStateId::Fight);
    EXPECT_FALSE(fight->BattleInitialized()) << "without a level";
    EXPECT_THAT(log.Take(), testing::HasSubstr("level/missing"));
}

}  // namespace
}  // namespace Qarn
