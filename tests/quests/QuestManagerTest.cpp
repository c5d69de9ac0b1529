/*
 * Checks how quest slots are filled, completed, paid, abandoned and skipped, and how milestones
 * count along. Update() puts a quest into each slot that is open, has waited long enough and has a
 * template the player can do. Win() reports a battle to all quests at once, and ClaimQuest() or
 * AbandonQuest() empties a slot and starts its delay. The tests look at the results in the save,
 * in the badge count and in the events sent through GlobalNotifier.
 */
#include "quests/QuestManager.h"

#include <gmock/gmock.h>

#include <memory>

#include "config/LibQuestsData.h"
#include "framework/events/Slot.h"
#include "quests/QuestEvents.h"
#include "shell/GlobalNotifier.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

// Three slots: two that always have a quest, and one whose only quest needs a card that the player lacks.
class QuestManagerTest : public SaveTest {
protected:
    QuestManagerTest() {
        // Both delays are 3600000 ms, one hour. The first slot names no difficulty and so asks for
        // no avatar level, while the second needs level 4, which the constructor just reaches.
        Configure(Configuration::QUESTS_DATA_FILE, R"({
            "QuestSlots": {
                "easy1": {"Delay": 3600000, "RefreshGemsCost": 20, "Reward": {"Type": "GOLD", "Count": 100},
                          "Templates": [{"Type": "Win", "TotalBase": 1}]},
                "easy2": {"Difficulty": "EASY", "Delay": 3600000, "Reward": {"Type": "GEMS", "Count": 10},
                          "Templates": [{"Type": "Win", "TotalBase": 1}]},
                "easy3": {"Reward": {}, "Templates": [{"Type": "UseCard", "TotalBase": 1,
                                                       "CardBaseIds": ["TOWER_ARCHER"]}]}},
            "QuestDifficultyInfos": {"EASY": {"RequiredAvatarLevel": 4}},
            "QuestMilestones": [
                {"Event": "chests", "Reward": {}, "Template": {"Type": "OpenChestType", "TotalBase": 10, "ChestIds": ["GOLD"]}},
                {"Event": "wins", "Reward": {}, "Template": {"Type": "Win", "TotalBase": 2}}]})");
        // Allows two paid skips of a slot per day.
        Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [{"BeginnerQuestRefreshCount": 2}]})");
        Document().SetAvatarLevel(4);
    }
    static QuestManager& Manager() { return *GameManager::Instance()->QuestManager(); }
    // Creates the slot's progress if there is none, so it can't be used to check that a slot has
    // never been opened.
    static QuestSlotProgress& SlotOf(const std::string& key = "easy1") {
        return Document().GetQuestsProgress().GetOrCreateQuestSlotProgress(key);
    }
    static void Win() { QuestManager::Report({.event = QuestEvent::BattleWin}); }
};

TEST_F(QuestManagerTest, ACompletedQuestIsAnnouncedAndPaidOnce) {
    int banners = 0;
    // Declared after the counter and therefore destroyed before it, as the handler writes to the
    // counter by reference.
    Brimwick::Events::Slot events(GlobalNotifier::Instance());
    events.SubscribeOn(QuestCompletedEvent::Name, [&](const auto&) { ++banners; });
    Manager().Update();
    EXPECT_EQ(Manager().GetBadgeCount(), 2) << "new ones";
    // The badge counts unseen quests as well as finished ones. With both marked as seen, the later
    // counts are about finished quests alone.
    SlotOf().unseen = SlotOf("easy2").unseen = false;
    EXPECT_THAT(Manager().ClaimQuest("easy1"), IsEmpty());

    Document().SetClean();
    Win();
    // The first win completes both quests, since each needs one. The second must not announce them
    // again.
    Win();
    EXPECT_EQ(banners, 2) << "one for each slot";
    EXPECT_EQ(Document().DataDirtiness(), PlayerSaveData::Dirtiness::DirtyPuntSave);
    EXPECT_EQ(Manager().GetBadgeCount(), 2);
    EXPECT_FALSE(Manager().AbandonQuest("easy1")) << "the reward would be lost";

    EXPECT_THAT(Manager().ClaimQuest("easy1"), SizeIs(1));
    EXPECT_THAT(Manager().ClaimQuest("easy1"), IsEmpty()) << "a second finger";
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), 100);
    // The one left is the finished quest of the second slot.
    EXPECT_EQ(Manager().GetBadgeCount(), 1);
}

TEST_F(QuestManagerTest, TheNextQuestComesAfterTheDelay) {
    // Calls Update() first, because a slot whose delay is over stays empty until then.
    const auto hasQuest = [&] {
        Manager().Update();
        return SlotOf().Quest() != nullptr;
    };
    EXPECT_TRUE(hasQuest());
    EXPECT_TRUE(Manager().AbandonQuest("easy1"));
    EXPECT_FALSE(Manager().AbandonQuest("easy1"));
    Wait(TimeSpan::FromMinutes(59));
    EXPECT_FALSE(hasQuest());
    // The 59 minutes and this one make up the delay exactly, and that is enough.
    Wait(TimeSpan::FromMinutes(1));
    EXPECT_TRUE(hasQuest());

    SlotOf().ConsumeQuest(TimeSpan::FromDays(400));  // the clock was wrong
    // The Update() in here cuts the wait down to the slot's own delay, so one more hour brings the
    // quest instead of 400 days.
    EXPECT_FALSE(hasQuest());
    Wait(TimeSpan::FromHours(1));
    EXPECT_TRUE(hasQuest());
}

TEST_F(QuestManagerTest, ASlotThatNoQuestFitsChangesNothing) {
    Manager().Update();
    Document().SetClean();
    int events = 0;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(QuestCountChangedEvent::Name, [&](const auto&) { ++events; });
    // The third slot is still empty and is tried again on every Update(). An attempt without a
    // result must neither send an event nor mark the save as changed, or each call would do so.
    Manager().Update();
    EXPECT_EQ(events, 0);
    EXPECT_EQ(Document().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty);
}

TEST_F(QuestManagerTest, EachSkipOfADayCostsMore) {
    Manager().Update();
    EXPECT_FALSE(Manager().GetSkipCost("easy1")) << "it has a quest";
    Manager().AbandonQuest("easy1");
    Wait(TimeSpan::FromHours(1));
    EXPECT_FALSE(Manager().GetSkipCost("easy1")) << "the next quest comes anyway";
    Manager().Update();
    // The price rises by the base cost with each skip of the day: 20 * 1, then 20 * 2. After two
    // the day's limit is reached and no price is offered.
    for (const int cost : {20, 40}) {
        Manager().AbandonQuest("easy1");
        EXPECT_EQ(Manager().GetSkipCost("easy1"), cost);
        Manager().SkipQuest("easy1");
        EXPECT_TRUE(SlotOf().Quest());
    }
    Manager().AbandonQuest("easy1");
    EXPECT_FALSE(Manager().GetSkipCost("easy1"));
    // The long wait keeps the slot empty past the next day, so the price shown there depends on
    // the new day's count alone. No Update() may come in between, as it would shorten the wait.
    SlotOf().ConsumeQuest(TimeSpan::FromDays(2));
    Wait(TimeSpan::FromDays(1));
    EXPECT_EQ(Manager().GetSkipCost("easy1"), 20);
    // A skip recorded for tomorrow still counts as today's, so the price is 40. One dated 900 days
    // ahead is ignored, or it would keep the price up for years.
    for (const auto& [days, cost] : {std::pair{1, 40}, {900, 20}}) {
        Document().GetQuotaSaveData().IncreaseQuestRefreshDailyCount(
            "quest_refresh_easy1", NetworkTimeManager::Instance().CurrentTime().Date() + TimeSpan::FromDays(days));
        EXPECT_EQ(Manager().GetSkipCost("easy1"), cost) << "the clock has gone back by " << days;
    }
}

TEST_F(QuestManagerTest, SlotsOpenWithTheAvatarLevel) {
    Document().SetAvatarLevel(3);
    Manager().Update();
    EXPECT_TRUE(SlotOf().Quest());
    // Looks the slot up without creating it; a locked slot has no progress at all.
    EXPECT_FALSE(Document().GetQuestsProgress().GetQuestSlotProgress("easy2"));
    EXPECT_TRUE(Manager().AreQuestsEnabled());
}

TEST_F(QuestManagerTest, NewMilestonesCountWhatThePlayerHasDoneBefore) {
    ChestsSaveData& chests = Document().GetChestsSaveData();
    chests.AddChest(ChestId::GOLD, 4);
    chests.OpenChests(ChestId::GOLD, 4);
    QuestsProgress& quests = Document().GetQuestsProgress();
    quests.AddMissingMilestones();
    quests.UpdateMilestoneProgress();
    // The 4 chests were opened before the milestone existed, so the count comes from the totals in
    // the save. It is set rather than added, and so a second call leaves it at 4.
    EXPECT_EQ(quests.MilestonesProgress().At("chests").Quest()->count, 4);
    quests.UpdateMilestoneProgress();
    EXPECT_EQ(quests.MilestonesProgress().At("chests").Quest()->count, 4) << "not twice";
    EXPECT_FALSE(quests.NewMilestoneAdded());
    Win();
    Win();
    // Two wins complete the other milestone, while this one stands at 4 of 10.
    EXPECT_THAT(Manager().GetIncompleteMilestoneQuests(), ElementsAre("chests"));
}

}  // namespace
}  // namespace Qarn
