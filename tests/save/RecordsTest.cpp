/*
 * Checks how the records of a player's save are loaded and saved, and which changes to them mark
 * the whole save as dirty. The records belong to the document that SaveTest provides, so a setter
 * called on a record shows in the document's DataDirtiness. The tests compare printed JSON as
 * text, which makes the order of keys and the form of numbers and dates part of what is checked.
 */
#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class RecordsTest : public SaveTest {};

TEST_F(RecordsTest, AreSavedAsTheyWereLoaded) {
    struct Case {
        // A reference to the common base lets one loop load and save records of different types,
        // and it stays writable although the loop binds each case as const.
        JsonRecord& record;
        const char* text;
    };
    for (
        const auto& [record, text] : {
            // Only the first element names its type. The range is deduced from it, and the braced
            // elements after it are converted to Case.
            Case{
                Document().GetAvatarSaveData(),
                R"({"AvatarLevel":7,"AvatarXp":90,"EquippedCards":{"HELMET":{"Base":"EQUIPMENT_FUTURE","Rarity":"RARE"},)"
                R"("WINGS":{"Feathers":2}}})"},
            {Document().GetChestsSaveData(),
             R"({"StarChest":{"CurrentStars":4,"UnassignedStars":2},"Chests":{"DAILY":{"Count":1,"Seed":-5,"Opened":3},)"
             R"("STAR":{"Count":0,"Seed":7,"ResetTime":"2024-05-01T12:30:00.0000001Z","Opened":0},"HUGE":{"Count":9}},)"
             R"("RandomSeedBase":12})"},
            {Document().GetCardFilterSaveData(),
             R"({"CardRarity":{},"AffinityDomain":{"Neutral":false,"Sun":true,"Moon":false,"Cloud":false},"CardGroup":{}})"},
            {Document().GetBestiaryProgress(), R"({"KnownEnemyIds":["wolf/runner","future/enemy"]})"},
            {Document().GetTutorialSaveData(), R"({"CompletedTutorialSections":["BATTLE_2","WELCOME"]})"},
            {Document().GetAttendanceRewardsProgress(),
             R"({"CurrentMonthCatchUpCount":1,"CurrentMonthAttendanceCount":2,)"
             R"("LastAttendanceDate":"2024-05-01T12:30:00.0000000Z","CatchUpInfoPopupShown":true})"},
            {Document().GetReferralSaveData(), R"({"ClaimedMilestones":{"level_5":2}})"},
        }) {
        record.Load(ParseJson(text));
        // The text must come back unchanged, including entries with few fields: HUGE keeps its
        // Count of 9 and gains no Seed or Opened. The ResetTime that ends in 0000001 would be
        // altered by a clock type that is coarser than 100 nanoseconds.
        EXPECT_EQ(PrintJson(record.Save()), text);
    }
}

TEST_F(RecordsTest, SomeChangesMakeTheSaveDirty) {
    using Dirtiness = PlayerSaveData::Dirtiness;
    const Engine::CapturedLog log;  // completing a section twice is reported
    PlayerSaveData& save = Document();
    AvatarSaveData& avatar = save.GetAvatarSaveData();
    ChestsSaveData& chests = save.GetChestsSaveData();
    StarChestProgress& stars = chests.GetStarChestProgress();
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    TutorialSaveData& tutorial = save.GetTutorialSaveData();

    // The order matters, because the changes build on each other. ResetAllStars follows
    // AddUnassignedStars and so has something to reset. Opening 0 chests counts as a change, and
    // so does completing WELCOME a second time.
    const std::vector<std::function<void()>> dirty = {
        [&] { avatar.SetAvatarLevel(1); },
        [&] { avatar.SetAvatarExperience(1); },
        [&] { chests.AddChest(ChestId::DAILY, 1); },
        [&] { chests.OpenChests(ChestId::DAILY, 0); },
        [&] { chests.SetChestResetTime(ChestId::DAILY, {}); },
        [&] { stars.AddUnassignedStars(1); },
        [&] { stars.ResetAllStars(); },
        [&] { cards.SetVideoAdSlot(true); },
        [&] { cards.SetVideoAdSlotCard({}); },
        [&] { cards.SetIsMultipleBattleDecksEnabled(true); },
        [&] { cards.SetCurrentBattleDeckIndex(BattleDeckIndex::Sun); },
        [&] { cards.AddUnconvertedCardIdents({{}}); },
        [&] { cards.ClearUnconvertedCardIdents(); },
        [&] { cards.ClearAllLumps(); },
        [&] { save.GetCardFilterSaveData().SetToggle(CardRarity::RARE, true); },
        [&] { save.GetAttendanceRewardsProgress().SetCatchUpInfoPopupShown(true); },
        [&] { tutorial.AddCompletedTutorialSection(TutorialSectionId::WELCOME); },
        [&] { tutorial.AddCompletedTutorialSection(TutorialSectionId::WELCOME); },
    };
    // These run after the dirty list and rely on the state it leaves: the stars are already reset
    // and the unconverted idents already cleared, so doing either again changes nothing.
    const std::vector<std::function<void()>> clean = {
        [&] { chests.OpenChests(ChestId::STAR, 1); },
        [&] { stars.ResetAllStars(); },
        [&] { stars.AddOneCurrentStar(); },
        [&] { stars.SubtractOneUnassignedStar(); },
        [&] { cards.AddIdentToBattleDeck(BattleDeckIndex::Sun, {}); },
        [&] { cards.ClearUnconvertedCardIdents(); },
        [&] { avatar.ResetAvatarEquipmentSlots(); },
        [&] { save.GetBestiaryProgress().AddKnownEnemy("wolf/runner"); },
    };
    for (const auto& [changes, expected] :
         {std::pair{&dirty, Dirtiness::DirtyPuntSave}, {&clean, Dirtiness::NotDirty}}) {
        for (std::size_t i = 0; i < changes->size(); ++i) {
            // Without this the mark left by one change would hide that the next one sets none, or
            // make a clean change look dirty.
            save.SetClean();
            (*changes)[i]();
            EXPECT_EQ(save.DataDirtiness(), expected) << "change " << i;
        }
    }
}

TEST_F(RecordsTest, ANewMonthCountsInTheSaveThatItIsNoticedBy) {
    AttendanceRewardsProgress& attendance = Document().GetAttendanceRewardsProgress();
    attendance.SetCurrentMonthAttendanceCount(30);
    // The listener runs while Save is under way. The saved count is 0 and not 30, so listeners
    // come before the values are written. What a listener changes is part of that save, which is
    // why the document has to be clean afterwards.
    attendance.PreSave.Add([&] { attendance.SetCurrentMonthAttendanceCount(0); });
    EXPECT_EQ(Document().Save()["AttendanceRewards"]["CurrentMonthAttendanceCount"].AsInt(), 0);
    EXPECT_EQ(Document().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty);
}

TEST_F(RecordsTest, MilestonesOfTheConfigurationAreThereAfterLoading) {
    Configure(Configuration::QUESTS_DATA_FILE, R"({"QuestMilestones": [
        {"Event": "level_5", "Template": {}, "Reward": {}}, {"Event": "level_9", "Template": {}, "Reward": {}}]})");
    // A second save is built here so that it loads with the milestones configured above. The
    // claimed 2 for level_5 is kept, and level_9, which the JSON doesn't have, is added with 0.
    PlayerSaveData loaded(ParseJson(R"({"Chests": {}, "Referral": {"ClaimedMilestones": {"level_5": 2}}})"));
    EXPECT_EQ(PrintJson(loaded.GetReferralSaveData().Save()), R"({"ClaimedMilestones":{"level_5":2,"level_9":0}})");
}

}  // namespace
}  // namespace Qarn
