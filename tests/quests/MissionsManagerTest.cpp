/*
 * Follows missions from their weekly arrival through sending cards and waiting to collecting the
 * loot, and checks how cards are chosen for them. The fixture configures one mission for each of
 * two slots, and the tests add towers with chosen scores to the save. CheckMissionsState() has to
 * run before a slot offers a mission, and again after time has passed for new ones to arrive.
 * AssignSlot() then ties cards to the slot until CompleteSlot() frees them. Time moves only when a
 * test calls Wait().
 */
#include "quests/MissionsManager.h"

#include <gmock/gmock.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "cards/equipment/EquipmentType.h"
#include "combat/towers/TowerType.h"
#include "config/LibMissionsData.h"
#include "quests/MissionCardFilling.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;
using enum MissionState;

// A player with towers of different strength, and a helmet. It is noon on Wednesday, 1 May.
class MissionsManagerTest : public SaveTest {
protected:
    MissionsManagerTest() {
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "UNCOMMON"}, {"Rarity": "RARE"}]},
            "TOWER_MORTAR": {"BaseDescriptor": {"BaseId": "TOWER_MORTAR", "Group": "TOWER"},
                "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "UNCOMMON"}, {"Rarity": "RARE"}]},
            "HELMET_BASIC": {"BaseDescriptor": {"BaseId": "HELMET_BASIC", "Group": "EQUIPMENT"},
                "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
        // Both missions last 3600000 ms, one hour. The first needs a score of 300, so cards worth
        // 240 give a chance of 240 / 300 = 0.8, just enough for the title "EASY". The second slot
        // stays shut below avatar level 9.
        Configure(Configuration::MISSIONS_DATA_FILE, R"({"MissionSlotsDifficultyTitles": {
            "MissionDifficultyTitles": [{"WinChance": 0.8, "TitleKey": "EASY"}], "MissionDifficultyDefaultTitle": "HARD"},
            "MissionSlots": {
            "slot1": {"Missions": {"patrol": {"Score": 300, "Duration": 3600000,
                "CardSlots": [{"CardGroup": "TOWER"}, {"CardGroup": "TOWER"}],
                "Rewards": {"RewardItems": [{"Type": "GOLD", "Count": 400}]}}}},
            "slot2": {"RequiredAvatarLevel": 9, "Missions": {"errand": {"Score": 300, "Duration": 3600000}}}}})");
    }
    static MissionsManager& Manager() { return *GameManager::Instance()->MissionsManager(); }
    // Gives the player a tower with this score and returns the identity by which AssignSlot()
    // knows it.
    static FuseEvolveCardIdentSaveLump AddTower(std::int32_t score) {
        static constexpr FuseEvolveCardIdent Idents[] = {
            {CardBaseId::TOWER_ARCHER, CardRarity::COMMON},   {CardBaseId::TOWER_ARCHER, CardRarity::UNCOMMON},
            {CardBaseId::TOWER_ARCHER, CardRarity::RARE},     {CardBaseId::TOWER_MORTAR, CardRarity::COMMON},
            {CardBaseId::TOWER_MORTAR, CardRarity::UNCOMMON}, {CardBaseId::TOWER_MORTAR, CardRarity::RARE},
        };
        auto stats = std::make_shared<TowerType>();
        stats->commonCardTypeData.cardScore = score;
        CardCollection& cards = Document().GetFuseEvolveCardSaveData().GetAllLumps();
        // The number of cards owned picks the next identity, so no two towers are the same card.
        // This needs a collection filled by this method alone, and there are six identities: a
        // seventh tower would read past the end of the array.
        const FuseEvolveCardIdent& ident = Idents[cards.Size()];
        cards.Add(FuseEvolveCardSaveLump(
            Card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(ident), stats)));
        return FuseEvolveCardIdentSaveLump(ident);
    }
    static std::vector<std::int32_t> ScoresOf(const MissionCardFilling::Cards& cards) {
        std::vector<std::int32_t> scores;
        // An empty card slot is a null pointer and shows up as 0, so a 0 in an expected list means
        // that no card was placed there.
        for (const Card* card : cards) scores.push_back(card ? card->Score() : 0);
        return scores;
    }
};

TEST_F(MissionsManagerTest, CardsComeBackWithTheirLootOnce) {
    const auto strong = AddTower(200), weak = AddTower(40);
    // Nothing has filled the slots yet; the state changes with the first CheckMissionsState().
    EXPECT_EQ(Manager().GetSlotState("slot1"), Unavailable);
    Manager().CheckMissionsState();
    EXPECT_EQ(Manager().GetSlotState("slot1"), InactiveUnseen);
    EXPECT_EQ(Manager().GetSlotState("slot2"), Unavailable);
    EXPECT_EQ(Manager().GetDifficultyNumberForSlot("slot1"), 80);
    EXPECT_EQ(Manager().GetDifficultyTitleForSlot("slot1"), "EASY");
    EXPECT_EQ(Manager().GetDifficultyTitleForSlot("slot2"), "HARD") << "there is no chance at all yet";

    // The last argument of AssignSlot() is the roll, which succeeds when it is below the chance.
    // At 80 percent a 79 wins and an 80 loses.
    for (const int outcome : {79, 80}) {
        SCOPED_TRACE(outcome);
        Manager().AssignSlot("slot1", {strong, strong}, 0);
        EXPECT_NE(Manager().GetSlotState("slot1"), Active) << "there is only one such card";
        Manager().AssignSlot("slot1", {strong, weak}, outcome);
        // The slot is taken, so this call must change nothing. Had it replaced the cards, the
        // strong tower would be free again in the check of available cards, and the roll of 0
        // would turn the second round into a success.
        Manager().AssignSlot("slot1", {weak}, 0);  // a second finger
        EXPECT_EQ(Manager().GetSlotState("slot1"), Active);
        EXPECT_THAT(Manager().GetAvailableCards(), IsEmpty());
        // The hour isn't over, so there is nothing to collect and the mission goes on.
        EXPECT_FALSE(Manager().CompleteSlot("slot1"));
        Wait(TimeSpan::FromHours(1));
        EXPECT_EQ(Manager().GetSlotState("slot1"), Over);
        EXPECT_EQ(Manager().GetBadgeCount(), 1);
        const auto conclusion = Manager().CompleteSlot("slot1");
        ASSERT_TRUE(conclusion);
        EXPECT_EQ(conclusion->isSuccess, outcome == 79);
        // A failed mission lists its rewards too; only the currency below tells whether they were
        // paid.
        EXPECT_THAT(conclusion->rewards, SizeIs(1));
        EXPECT_FALSE(Manager().CompleteSlot("slot1"));
        // The first round pays 400 and the second adds nothing, so the sum is the same after both.
        EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), 400) << "only the first mission succeeds";
        EXPECT_EQ(Manager().GetSlotState("slot1"), Unavailable) << "until Saturday";
        // A week always contains a Saturday, so the check that follows fills the slot again for
        // the next round.
        Wait(TimeSpan::FromDays(7));
        Manager().CheckMissionsState();
    }
}

TEST_F(MissionsManagerTest, ACardGoesOnOneMissionAtATime) {
    // The level has to be set before the missions are handed out, or the second slot would get
    // none.
    Document().SetAvatarLevel(9);
    const auto tower = AddTower(100);
    Manager().CheckMissionsState();
    Manager().AssignSlot("slot1", {tower});
    Manager().AssignSlot("slot2", {tower});
    EXPECT_EQ(Manager().GetSlotState("slot1"), Active);
    EXPECT_EQ(Manager().GetSlotState("slot2"), InactiveUnseen);

    // This is a copy, so the changed mission id takes effect only once it is written back below.
    // With an id that the tables don't have, the first slot no longer holds on to its card, and
    // the second may use it.
    MissionSlotProgress outdated = *Document().GetMissionsProgress().GetMissionSlotProgress("slot1");
    outdated.missionId = "treasure";  // which an update has removed
    Document().GetMissionsProgress().SetMissionSlotProgress("slot1", outdated);
    Manager().AssignSlot("slot2", {tower});
    EXPECT_EQ(Manager().GetSlotState("slot2"), Active);
}

TEST_F(MissionsManagerTest, NewMissionsComeOnSaturdays) {
    const auto tower = AddTower(100);
    // Runs the check first, since that is what moves the date on.
    const auto refreshDate = [] {
        Manager().CheckMissionsState();
        return Manager().GetRefreshDate()->ToDateText();
    };
    EXPECT_EQ(refreshDate(), "2024-05-04");
    Document().GetMissionsProgress().GetMissionSlotProgress("slot1")->seen = true;
    // From Wednesday noon, 60 hours lead to Saturday at 00:00 exactly. The date must be passed,
    // not just reached, so the missions change only with the smallest step after it.
    Wait(TimeSpan::FromHours(60));
    EXPECT_EQ(refreshDate(), "2024-05-04") << "at that very moment";
    EXPECT_EQ(Manager().GetSlotState("slot1"), InactiveSeen);
    Wait(TimeSpan(1));
    EXPECT_EQ(refreshDate(), "2024-05-11");
    EXPECT_EQ(Manager().GetSlotState("slot1"), InactiveUnseen);

    Manager().AssignSlot("slot1", {tower});
    // Thirty days after 4 May is Monday, 3 June, so the next Saturday is 8 June. The Saturdays
    // missed in between aren't made up for one by one.
    Wait(TimeSpan::FromDays(30));
    EXPECT_EQ(refreshDate(), "2024-06-08");
    EXPECT_EQ(Manager().GetSlotState("slot1"), Over) << "it waits for the player";
    EXPECT_TRUE(Manager().CompleteSlot("slot1"));
    EXPECT_EQ(Manager().GetSlotState("slot1"), Unavailable) << "until the next Saturday";
    Wait(TimeSpan::FromDays(7));
    EXPECT_EQ(refreshDate(), "2024-06-15");
    EXPECT_EQ(Manager().GetSlotState("slot1"), InactiveUnseen);
}

TEST_F(MissionsManagerTest, DatesOfAWrongClockAreCorrected) {
    const auto tower = AddTower(100);
    MissionsProgress& missions = Document().GetMissionsProgress();
    Manager().CheckMissionsState();
    Manager().AssignSlot("slot1", {tower});
    MissionSlotProgress sent = *missions.GetMissionSlotProgress("slot1");
    // Puts both dates 900 days ahead, as if the device's clock had been that far on when they were
    // saved. The check must bring the refresh back to the coming Saturday and the finish to at
    // most the mission's one hour from now.
    sent.finishDate = *sent.finishDate + TimeSpan::FromDays(900);
    missions.SetMissionSlotProgress("slot1", sent);
    missions.SetRefreshDate(*sent.finishDate);
    Manager().CheckMissionsState();
    EXPECT_EQ(Manager().GetRefreshDate()->ToDateText(), "2024-05-04");
    Wait(TimeSpan::FromHours(1));
    EXPECT_EQ(Manager().GetSlotState("slot1"), Over);
}

// AutoFill takes the strongest cards until the score is reached: 250 + 120 = 370 covers 300, and
// the third place stays empty. SmartFill spares strong cards: 100 + 120 + 90 = 310 does it without
// the 250, and 10 + 90 meets 100 exactly. If all cards together are too weak, both place what
// there is.
TEST_F(MissionsManagerTest, FillingChoosesCardsThatAreStrongEnough) {
    const struct {
        std::vector<std::int32_t> owned;
        std::int32_t score;
        std::size_t slots;
        std::vector<std::int32_t> autoFill, smartFill;
    } cases[] = {
        {{250, 120, 100, 90, 60}, 300, 3, {250, 120, 0}, {100, 120, 90}},
        {{250, 120, 100}, 90, 2, {250, 0}, {100, 0}},
        {{90, 50, 40, 10}, 100, 2, {90, 50}, {10, 90}},
        {{30, 20}, 300, 3, {30, 20, 0}, {30, 20, 0}},
        {{}, 300, 2, {0, 0}, {0, 0}},
    };
    for (const auto& [owned, score, slots, autoFill, smartFill] : cases) {
        // Besides removing the cards of the case before, this starts AddTower() at its first
        // identity again.
        Document().GetFuseEvolveCardSaveData().ClearAllLumps();
        for (const std::int32_t card : owned) AddTower(card);
        GameConfigs::LibMission mission;
        mission.score = score;
        mission.cardSlots.resize(slots);
        const auto cards = Manager().GetAvailableCards();
        // AutoFill is given the places as they are filled so far, here all empty, while SmartFill
        // gets only the mission and the cards.
        EXPECT_EQ(ScoresOf(MissionCardFilling::AutoFill(mission, MissionCardFilling::Cards(slots), cards)), autoFill);
        EXPECT_EQ(ScoresOf(MissionCardFilling::SmartFill(mission, cards)), smartFill);
    }
}

}  // namespace
}  // namespace Qarn
