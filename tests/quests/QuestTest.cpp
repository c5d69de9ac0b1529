/*
 * Checks single quests: that they survive saving and loading, and which reports they count. Quests
 * are made from JSON, given a QuestReport with what happened in battle or at home, and then asked
 * for their count. The fixture supplies two cards and a unit that the reports point to. The last
 * test covers a quest that doesn't count reports itself but reads the month's rewards from the
 * player's save.
 */
#include "quests/Quest.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "cards/Card.h"
#include "combat/units/UnitType.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

TEST(Quest, IsSavedAsItWasLoaded) {
    const struct {
        const char* json;
        bool isCompleted;
    } cases[] = {
        {R"({"Id":"kill","Count":4,"Total":5})", false},
        {R"({"Id":"kill_faction_card","Count":5,"Total":5,"Faction":"YETI","CardBaseId":"TOWER_ARCHER"})", true},
        {R"({"Id":"fuse_rarity_max","Count":0,"Total":1,"CardRarity":"RARE"})", false},
        {R"({"Id":"uses_card_group_single","Count":0,"Total":1,"CardGroup":"SPELL","UsesCount":3})", false},
        {R"({"Id":"complete_campaign","CampaignId":"meadow","Complete":true})", true},
        {R"({"Id":"link_account","Complete":false})", false},
    };
    for (const auto& [json, isCompleted] : cases) {
        const auto quest = Quest::CreateFromJson(ParseJson(json));
        ASSERT_TRUE(quest) << json;
        EXPECT_EQ(PrintJson(quest->Save()), json);
        EXPECT_EQ(quest->IsCompleted(), isCompleted) << json;
    }
    // Ids are case sensitive, and an unknown one gives no quest.
    EXPECT_FALSE(Quest::CreateFromJson(ParseJson(R"({"Id":"Kill"})")));
}

class QuestReportTest : public SaveTest {
protected:
    QuestReportTest() {
        // The descriptors and cards already exist when this body runs, so they have to see what is
        // set here through the bases they were made from. The archer's group is left at its
        // default, which the case with two uses of the group TOWER relies on.
        yeti.faction = FactionType::YETI;
        yeti.reportType = "yeti/thrower";
        archerBase.baseId = CardBaseId::TOWER_ARCHER;
        freezeBase.baseId = CardBaseId::SPELL_FREEZE;
        freezeBase.group = CardGroup::SPELL;
    }

    // Members are built in the order of their declaration: bases, then descriptors, then cards.
    // Each is made from the one before, so this order has to stay.
    FuseEvolveCardBaseDescriptor archerBase, freezeBase;
    const FuseEvolveCardDescriptor archerDescriptor{archerBase, CardRarity::RARE, nullptr, {}};
    const FuseEvolveCardDescriptor freezeDescriptor{freezeBase, CardRarity::COMMON, nullptr, {}};
    const Card archer{archerDescriptor}, freeze{freezeDescriptor};
    UnitType yeti;
};

TEST_F(QuestReportTest, QuestsCountWhatTheyAreAbout) {
    using enum QuestEvent;
    // The archer appears twice and the freeze spell once, as if the archer had just been used for
    // the second time in this battle.
    const std::vector<const Card*> used = {&archer, &freeze, &archer};
    const QuestReport kill{.event = Kill, .card = &archer, .unit = &yeti};
    // Differs from the first kill only in the allegiance of the unit. The plain "kill" quest
    // leaves it out, while "kill_card" counts it.
    const QuestReport traitor{.event = Kill, .card = &archer, .unit = &yeti, .allegiance = Allegiance::NEUTRAL};
    // No card is to blame here, so quests that ask for one must cope with a null card and not
    // count it.
    const QuestReport accident{.event = Kill, .unit = &yeti};
    const QuestReport use{.event = CardUse, .card = &archer, .usedCards = used};
    const QuestReport hardRaid{.event = BattleWin, .raidGrade = RaidGradeKey::Hard};
    // Counts stop at the total: 95 + 20 mana gives 100, and 5 chests count as 3. Card quests go by
    // the report's own card, so the spell among the used cards doesn't count for "use_card_group".
    // The "single" quests compare the number of uses for equality: two archers count for a
    // UsesCount of 2 but not for 1, so going on using a card doesn't count again.
    const struct {
        std::string quest;  // without its braces
        QuestReport report;
        int count;
    } cases[] = {
        {R"("Id": "kill", "Total": 3)", kill, 1},
        {R"("Id": "kill", "Total": 3)", traitor, 0},
        {R"("Id": "kill", "Total": 3, "Count": 3)", kill, 3},
        {R"("Id": "kill_card", "Total": 3, "CardBaseId": "TOWER_ARCHER")", traitor, 1},
        {R"("Id": "kill_card", "Total": 3, "CardBaseId": "TOWER_ARCHER")", accident, 0},
        {R"("Id": "kill_card", "Total": 3, "CardBaseId": "SPELL_FREEZE")", kill, 0},
        {R"("Id": "kill_faction", "Total": 3, "Faction": "YETI")", accident, 1},
        {R"("Id": "kill_faction", "Total": 3, "Faction": "MINO")", kill, 0},
        {R"("Id": "kill_faction_card", "Total": 3, "Faction": "YETI", "CardBaseId": "TOWER_ARCHER")", kill, 1},
        {R"("Id": "kill_faction_card", "Total": 3, "Faction": "YETI", "CardBaseId": "TOWER_ARCHER")", accident, 0},
        {R"("Id": "kill_type", "Total": 3, "UnitTypeKey": "yeti/thrower")", kill, 1},
        {R"("Id": "kill_type", "Total": 3, "UnitTypeKey": "Yeti/thrower")", kill, 0},
        {R"("Id": "kill_type", "Total": 3)", kill, 0},
        {R"("Id": "mana", "Total": 100, "Count": 95)", {.event = Mana, .amount = 20}, 100},
        {R"("Id": "heal", "Total": 100)", {.event = Cure, .amount = 20}, 20},
        {R"("Id": "heal", "Total": 100)", {.event = Mana, .amount = 20}, 0},
        {R"("Id": "win", "Total": 3)", {.event = BattleWin}, 1},
        {R"("Id": "win", "Total": 3)", {.event = BattleEnd}, 0},
        {R"("Id": "win_raid", "Total": 3)", hardRaid, 1},
        {R"("Id": "win_raid", "Total": 3)", {.event = BattleWin}, 0},
        {R"("Id": "win_raid_grade", "Total": 3, "RaidGradeKey": "Hard")", hardRaid, 1},
        {R"("Id": "win_raid_grade", "Total": 3, "RaidGradeKey": "Easy")", hardRaid, 0},
        {R"("Id": "complete_raid_perfect", "Total": 3)", {.event = RaidPerfect}, 1},
        {R"("Id": "complete_raid_perfect", "Total": 3)", {.event = RaidComplete}, 0},
        {R"("Id": "open_chest", "Total": 3)", {.event = OpenChests, .amount = 2}, 2},
        {R"("Id": "open_chest_type", "Total": 3, "ChestId": "GOLD")",
         {.event = OpenChests, .amount = 5, .chestId = ChestId::GOLD},
         3},
        {R"("Id": "open_chest_type", "Total": 3, "ChestId": "GOLD")", {.event = OpenChests}, 0},
        {R"("Id": "obtain_card_rarity", "Total": 3, "CardRarity": "RARE")", {.event = CardObtain, .card = &archer}, 1},
        {R"("Id": "obtain_card_rarity", "Total": 3, "CardRarity": "RARE")", {.event = CardObtain, .card = &freeze}, 0},
        {R"("Id": "use_card", "Total": 3, "CardBaseId": "TOWER_ARCHER")", use, 1},
        {R"("Id": "use_card_group", "Total": 3, "CardGroup": "SPELL")", use, 0},
        {R"("Id": "uses_card_single", "Total": 3, "CardBaseId": "TOWER_ARCHER", "UsesCount": 2)", use, 1},
        {R"("Id": "uses_card_single", "Total": 3, "CardBaseId": "TOWER_ARCHER", "UsesCount": 1)", use, 0},
        {R"("Id": "uses_card_group_single", "Total": 3, "CardGroup": "TOWER", "UsesCount": 2)", use, 1},
        {R"("Id": "spring_trap", "Total": 3, "CardBaseId": "SPELL_FREEZE")", {.event = TrapSpring, .card = &freeze}, 1},
        {R"("Id": "evolve", "Total": 3)", {.event = CardFuse, .card = &archer}, 0},
    };
    for (const auto& [json, report, count] : cases) {
        // Each case gets a new quest and one report, so the expected count is the "Count" it was
        // loaded with plus what this report adds.
        const auto quest = Quest::CreateFromJson(ParseJson("{" + json + "}"));
        quest->Report(report);
        EXPECT_EQ(quest->count, count) << json;
    }
}

// The target is the length of the current month, 31 days in May, so 30 claimed rewards aren't
// enough.
TEST_F(QuestReportTest, AMonthOfRewardsCompletesItsQuest) {
    Quest quest(QuestTemplateType::ClaimAttendancePerfect);
    AttendanceRewardsProgress& rewards = Document().GetAttendanceRewardsProgress();
    rewards.SetCurrentMonthAttendanceCount(30);
    quest.Report({.event = QuestEvent::AttendanceRewardClaimed});
    EXPECT_FALSE(quest.IsCompleted()) << "it is May";
    EXPECT_FLOAT_EQ(quest.Progress(), 30 / 31.0f);
    rewards.SetCurrentMonthAttendanceCount(31);
    quest.Report({.event = QuestEvent::AttendanceRewardClaimed});
    EXPECT_TRUE(quest.IsCompleted());
    // The counter starts again with a new month. A completed quest must not follow it back to 0,
    // or the player would lose a reward that hasn't been claimed yet.
    rewards.SetCurrentMonthAttendanceCount(0);
    EXPECT_EQ(quest.Progress(), 1) << "in June";
}

}  // namespace
}  // namespace Qarn
