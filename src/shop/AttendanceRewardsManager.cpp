/*
 * Runs the monthly reward calendar on top of the progress in the player's save. UpdateAttendance
 * compares the current time with that of the last update, resets the progress in a new month and
 * sends the matching event. Both ways to claim, today's reward and a catch-up, end in
 * ClaimNextReward, which gives the next reward in order. Initialize must run first, since it
 * supplies the time to compare with.
 */
#include "shop/AttendanceRewardsManager.h"

#include <algorithm>
#include <string>

#include "analytics/AnalyticsManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibraryManager.h"
#include "engine/base/Errors.h"
#include "engine/base/Numbers.h"
#include "network/AccountManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"

namespace Qarn {

using Engine::DateTime, Engine::TimeSpan;

static AttendanceRewardsProgress& Progress() { return PlayerSave().GetAttendanceRewardsProgress(); }

void AttendanceRewardsManager::Initialize() {
    // Starts from the time of the previous save, so that the first update notices a day or month
    // that passed while the player was away.
    lastTimestamp_ = PlayerSave().PreviousSaveTimestamp();
    UpdateAttendance();
    Progress().PreSave.Add(this, &AttendanceRewardsManager::UpdateAttendance);
}

void AttendanceRewardsManager::UpdateAttendance() {
    const DateTime now = Now(), last = lastTimestamp_;
    // Stored before the events go out, so a handler that calls this method again doesn't see the
    // same change of day or month twice.
    lastTimestamp_ = now;
    // Catches claims left from another month even when both timestamps lie in the same one.
    // Without any claims the date of the last one doesn't matter.
    const bool hasOldClaims =
        Progress().CurrentMonthAttendanceCount() != 0 && !IsSameMonth(now, Progress().LastAttendanceDate());
    // A new month takes precedence: from 31 January to 1 February only the month event is sent.
    // The day numbers below are compared only within the same month, where they are unambiguous.
    if (!IsSameMonth(now, last) || hasOldClaims) {
        Progress().ChangeMonth(now);
        GlobalNotifier::Instance().TriggerAndReport(
            AttendanceRewardMonthChangedEvent(CurrentMonth(), CalculateCurrentMonthAttendanceDayCount()));
    } else if (now.Day() != last.Day()) {
        GlobalNotifier::Instance().TriggerAndReport(AttendanceRewardDayInTheMonthChangedEvent());
    }
}

const GameConfigs::LibAttendanceMonth& AttendanceRewardsManager::CurrentMonth() const {
    return Configuration().AttendanceRewards().GetMonth(Now().Month());
}

const std::string& AttendanceRewardsManager::CurrentMonthId() const {
    return Configuration().AttendanceRewards().GetMonthId(Now().Month());
}

// A claim in the future was made while the server's clock was wrong.
bool AttendanceRewardsManager::IsNewAttendanceDateReached() const {
    return Progress().LastAttendanceDate().Date() != Now().Date();
}

bool AttendanceRewardsManager::AreAllRewardsClaimed() const {
    return Progress().CurrentMonthAttendanceCount() >= CalculateCurrentMonthAttendanceDayCount();
}

std::int32_t AttendanceRewardsManager::CalculateCurrentMonthAttendanceDayCount() const {
    // The day before the next month begins is the last of this one: 1 March 2023 minus a day is 28
    // February, so 31 configured rewards count as 28.
    const std::int32_t daysOfMonth = (CalculateBeginningOfNextMonth(Now()) - TimeSpan::FromDays(1)).Day();
    return std::min(static_cast<std::int32_t>(CurrentMonth().days.size()), daysOfMonth);
}

std::int32_t AttendanceRewardsManager::CalculateAvailableCatchUpCount() const {
    // On the 10th, with the first attendance day 1, ten days have gone by. With 4 claims and
    // today's still open, 10 - 4 - 1 leaves 5 to catch up; after today's claim it is 10 - 5, still
    // 5. The result can be negative, for instance before the first attendance day.
    const std::int32_t daysGoneBy = Now().Day() - CurrentMonth().firstAttendanceDayOfTheMonth + 1;
    return std::min(daysGoneBy, CalculateCurrentMonthAttendanceDayCount()) - Progress().CurrentMonthAttendanceCount() -
           (IsNewAttendanceDateReached() ? 1 : 0);
}

std::int32_t AttendanceRewardsManager::CalculateCurrentCatchUpCost() const {
    const auto& [gradient, yIntercept] = Configuration().AttendanceRewards().CatchUpData().catchUpCostEquation;
    // Linear in the catch-ups already made this month: with gradient 10 and intercept 20, the
    // first costs 20 and the third 40.
    return Engine::ToInt(gradient * static_cast<float>(Progress().CurrentMonthCatchUpCount()) + yIntercept);
}

std::optional<RewardItemList> AttendanceRewardsManager::ClaimTodayReward() {
    // Updates first, so that claims of a past month are reset before the checks below read them.
    UpdateAttendance();
    if (!HasRewardToClaim() || !AccountManager::CanChangePlayerSave()) return std::nullopt;
    return ClaimNextReward();
}

bool AttendanceRewardsManager::CanCatchUp() {
    UpdateAttendance();
    return !HasRewardToClaim() && HasCatchUpChance();
}

RewardItemList AttendanceRewardsManager::CatchUpCurrentReward() {
    const GlobalNotifier::Hold hold;
    // The price depends on this count. After this step CalculateCurrentCatchUpCost gives the price
    // of the next catch-up, not of this one.
    const std::int32_t count = Progress().CurrentMonthCatchUpCount() + 1;
    Progress().SetCurrentMonthCatchUpCount(count);
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "MissedAttendanceRewardsCaughtUp", {{"CaughtUpCount", std::to_string(count)}}, ProviderId::AnalyticsSdk);
    return ClaimNextReward();
}

RewardItemList AttendanceRewardsManager::ClaimNextReward() {
    const GlobalNotifier::Hold hold;
    // The number of claims is also the zero-based index of the next reward: after 4 claims,
    // days[4] is the fifth, reported as day 5. Nothing here checks the range, so callers must
    // first make sure that a reward is left.
    const std::int32_t claimed = Progress().CurrentMonthAttendanceCount();
    PlayerLogEntries::Add({.command = "AttendanceRewardClaim", .amount = claimed});
    RewardItemList rewards = RewardsGiver::GiveRewards(CurrentMonth().days[claimed].rewardItemList);
    Progress().SetCurrentMonthAttendanceCount(claimed + 1);
    Progress().SetLastAttendanceDate(Now());
    // Wrapped so that an error in the quests doesn't keep the claim's event from being sent or the
    // rewards from being returned.
    Engine::CatchAndReport([] { QuestManager::Report({.event = QuestEvent::AttendanceRewardClaimed}); });
    GlobalNotifier::Instance().TriggerAndReport(AttendanceRewardClaimedEvent());
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "AttendanceRewardsClaimed", {{"Day", std::to_string(claimed + 1)}}, ProviderId::AnalyticsSdk);
    return rewards;
}

DateTime AttendanceRewardsManager::CalculateBeginningOfNextDay(DateTime time) {
    return time.Date() + TimeSpan::FromDays(1);
}

DateTime AttendanceRewardsManager::CalculateBeginningOfNextMonth(DateTime time) {
    // Goes back to the first of the month before adding one, because a day such as the 31st may
    // not exist in the next month. 31 January minus 30 days is 1 January, which becomes 1
    // February.
    return (time.Date() - TimeSpan::FromDays(time.Day() - 1)).AddMonths(1);
}

}  // namespace Qarn
