/*
 * Moves the attendance calendar through simulated dates and checks which reward a claim brings,
 * what missed days cost and how progress is kept for each month. The tests change the date with
 * SetTime, which saves the document, replaces the clock and initializes the calendar again, or
 * with Wait, which lets time pass while the game runs. Since day n pays n gold, the number that
 * Claim or CatchUp returns also tells which reward of the month was given.
 */
#include "shop/AttendanceRewardsManager.h"

#include <gtest/gtest.h>

#include <numeric>

#include "analytics/AnalyticsManager.h"
#include "engine/base/Random.h"
#include "framework/events/Slot.h"
#include "quests/Quest.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;

// Day n of each month brings n gold. Missed days cost 10, 12, 15, 17 gems.
class AttendanceRewardsManagerTest : public SaveTest {
protected:
    AttendanceRewardsManagerTest() {
        std::string days;
        for (int day = 1; day <= 31; ++day) {
            days += fmt::format(R"({}{{"RewardItemList": {{"RewardItems": [{{"Type": "GOLD", "Count": {}}}]}}}})",
                                day > 1 ? "," : "", day);
        }
        // A missed day costs 2.5 gems for each one already bought plus 10, cut to a whole number:
        // the second costs 12.5, so 12.
        Configure(Configuration::ATTENDANCE_REWARDS_DATA_FILE,
                  fmt::format(R"({{"MonthIds": ["m", "m", "m", "m", "m", "m", "m", "m", "m", "m", "m", "m"],
                      "Months": {{"m": {{"RowLength": 7, "Days": [{}]}}}},
                      "CatchUp": {{"CatchUpCostEquation": {{"Gradient": 2.5, "YIntercept": 10}}}}}})",
                              days));
        GameManager::Instance()->AnalyticsManager.Build(*GameManager::Instance());
        SetTime(2026, 4, 1);
    }

    // Closes the game, and opens it at this time.
    void SetTime(DateTime time) {
        Document().Save();
        // The calendar is initialized last, when the new clock already has its time.
        now_.emplace([this] { return deviceTime_; });
        now_->SetNetworkTimestamp(time);
        calendar_.Initialize();
    }
    void SetTime(int year, int month, int day) { SetTime({year, month, day, 12, 0, 0, Engine::DateKind::Utc}); }
    // Returns how much gold the player gets, or 0 if nothing is due.
    int Claim() {
        // The result is empty when nothing is due, so it is tested before front() is read.
        const auto rewards = calendar_.ClaimTodayReward();
        return rewards ? rewards->front().count : 0;
    }
    int CatchUp() { return calendar_.CanCatchUp() ? calendar_.CatchUpCurrentReward().front().count : 0; }

    std::optional<NetworkTimeManager> now_;
    AttendanceRewardsManager& calendar_ = AttendanceRewardsManager::Instance();
};

TEST_F(AttendanceRewardsManagerTest, MissedDaysCanBeBought) {
    EXPECT_EQ(Claim(), 1);
    EXPECT_EQ(Claim(), 0);
    EXPECT_FALSE(calendar_.HasCatchUpChance());
    SetTime(2026, 4, 6);
    // Six days have begun and one was claimed. Today's free reward isn't for sale, which leaves 6
    // - 1 - 1 = 4.
    EXPECT_EQ(calendar_.CalculateAvailableCatchUpCount(), 4);
    EXPECT_EQ(CatchUp(), 0) << "the free one comes first";
    EXPECT_EQ(Claim(), 2);
    // The last pair shows that the price goes on to 2.5 * 4 + 10 = 20 although nothing is left to
    // buy.
    for (const auto& [reward, cost] : {std::pair{3, 10}, {4, 12}, {5, 15}, {6, 17}, {0, 20}}) {
        EXPECT_EQ(calendar_.CalculateCurrentCatchUpCost(), cost);
        EXPECT_EQ(CatchUp(), reward);
    }
}

TEST_F(AttendanceRewardsManagerTest, NewPlayersCanBuyTheDaysBeforeTheyCame) {
    SetTime(2026, 3, 24);
    EXPECT_EQ(Claim(), 1);
    // These are the 24 days of March so far, less the one just claimed.
    EXPECT_EQ(calendar_.CalculateAvailableCatchUpCount(), 23);
    EXPECT_EQ(CatchUp(), 2);
}

TEST_F(AttendanceRewardsManagerTest, EachMonthBeginsAnew) {
    SetTime(2027, 1, 31);
    EXPECT_EQ(Claim(), 1);
    int months = 0;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    // Subscribing after the start in January means that only the change to February is counted.
    slot.SubscribeOn(AttendanceRewardMonthChangedEvent::Name, [&](const AttendanceRewardMonthChangedEvent& event) {
        ++months;
        EXPECT_EQ(event.DayToShowCount(), 28);
    });
    SetTime(2027, 2, 1);
    EXPECT_EQ(months, 1);
    EXPECT_EQ(Claim(), 1);
    QuestSlotProgress& quest = Document().GetQuestsProgress().GetOrCreateQuestSlotProgress("expert1");
    quest.Load(ParseJson(R"({"Quest": {"Id": "claim_attendance_perfect"}})"));
    // This stands for 26 claimed days. 26 days after February 1 is the 27th, so the next claim is
    // number 27 of 28 and leaves the quest one short.
    Document().GetAttendanceRewardsProgress().SetCurrentMonthAttendanceCount(26);
    Wait(TimeSpan::FromDays(26));
    EXPECT_EQ(Claim(), 27);
    EXPECT_FALSE(quest.Quest()->IsCompleted());
    Wait(TimeSpan::FromDays(1));
    EXPECT_EQ(Claim(), 28);
    EXPECT_TRUE(quest.Quest()->IsCompleted());
    EXPECT_TRUE(calendar_.AreAllRewardsClaimed());
    EXPECT_EQ(CatchUp(), 0);
}

// Otherwise a single start with a wrong clock takes weeks from the player, or turning the clock brings rewards again.
TEST_F(AttendanceRewardsManagerTest, AMonthGoesOnAfterTheClockWasInAnother) {
    for (int day = 1; day <= 14; ++day) {
        SetTime(2026, 4, day);
        EXPECT_EQ(Claim(), day);
    }
    // Nothing is claimed in February: merely starting there must not disturb the 14 days of April.
    SetTime(2026, 2, 3);
    SetTime(2026, 6, 20);
    EXPECT_EQ(Claim(), 1);
    AttendanceRewardsProgress& progress = Document().GetAttendanceRewardsProgress();
    // The counts of the other months must also survive saving and loading, not just stay in
    // memory.
    progress.Load(progress.Save());
    SetTime(2026, 4, 14);
    EXPECT_EQ(Claim(), 0) << "today's is claimed";
    SetTime(2026, 4, 15);
    EXPECT_EQ(Claim(), 15);
    SetTime(2026, 5, 1);
    EXPECT_EQ(Claim(), 1);
    SetTime(2026, 6, 1);
    EXPECT_EQ(Claim(), 2) << "the player has the first one already";
}

// The player misses days, taps on and on around midnight, and the server's clock is now and then wrong for a day. If it
// went wrong after the claim, there would be another reward.
TEST_F(AttendanceRewardsManagerTest, AYearBringsOneFreeRewardADay) {
    constexpr int Days = 365;
    Engine::Random random(1);
    // There is one more than the days, because a session across the last midnight can be rewarded
    // on the day after.
    std::vector<int> rewards(Days + 1);
    int playedDays = 0, wrongDays = 0, daysWithoutReward = 0;
    for (int day = 0; day < Days; ++day) {
        if (random.Next(5) == 0) continue;
        // A random number is drawn only when the left side of && holds, so reordering these
        // conditions changes the whole sequence that follows from the seed.
        const bool isClockWrong = !rewards[day] && random.Next(20) == 0,
                   isMidnight = !isClockWrong && random.Next(4) == 0;
        // The error ranges from 30 days back to 59 days ahead.
        const int error = isClockWrong ? random.Next(90) - 30 : 0;
        const DateTime noon = DateTime(2026, 1, 1, 12, 0, 0, Engine::DateKind::Utc) + TimeSpan::FromDays(day + error);
        // A midnight session starts at 23:59:55, so seconds 0 to 4 belong to this day and 5 to 9
        // to the next.
        SetTime(isMidnight ? noon + TimeSpan::FromSeconds(12 * 3600 - 5) : noon);
        for (int second = 0; second < 10; ++second) {
            rewards[isMidnight && second >= 5 ? day + 1 : day] += Claim() > 0;
            Wait(TimeSpan::FromSeconds(1));
        }
        ++playedDays;
        wrongDays += isClockWrong;
        // Only played days are counted, since skipped ones never get here.
        daysWithoutReward = rewards[day] ? 0 : daysWithoutReward + 1;
        ASSERT_LE(rewards[day], 1) << day;
        ASSERT_LE(daysWithoutReward, 1) << day;
    }
    EXPECT_GT(wrongDays, 5);
    // Each wrong day may cost up to two rewards. The check before this one makes sure that wrong
    // days occurred at all.
    EXPECT_GE(std::accumulate(rewards.begin(), rewards.end(), 0), playedDays - 2 * wrongDays);
}

}  // namespace
}  // namespace Qarn
