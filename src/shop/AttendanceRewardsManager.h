#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "cards/rewards/RewardItem.h"
#include "config/LibAttendanceRewardsData.h"
#include "engine/base/DateTime.h"
#include "engine/base/Ref.h"
#include "framework/Singleton.h"

namespace Qarn {

// A calendar with a reward for each day of the month. Players claim one a day, in this order, whenever they play. On
// missed ones they can catch up for gems. Each month begins anew. Days are those of the server, in UTC.
class AttendanceRewardsManager final : public Brimwick::Singleton<AttendanceRewardsManager>, public Engine::WeakTarget {
public:
    // Called when a player has logged in.
    void Initialize();
    // Finds out whether a new day or month has begun. Called every second, and before the save is stored.
    void UpdateAttendance();

    bool HasRewardToClaim() const { return IsNewAttendanceDateReached() && !AreAllRewardsClaimed(); }
    // Whether the player hasn't claimed anything today.
    bool IsNewAttendanceDateReached() const;
    bool AreAllRewardsClaimed() const;
    // Rewards that the month has: not more than its days.
    std::int32_t CalculateCurrentMonthAttendanceDayCount() const;
    const GameConfigs::LibAttendanceMonth& CurrentMonth() const;
    const std::string& CurrentMonthId() const;

    // Missed days, also those before the player came. Today's reward comes first.
    bool HasCatchUpChance() const { return CalculateAvailableCatchUpCount() > 0; }
    std::int32_t CalculateAvailableCatchUpCount() const;
    // In gems. Each of a month costs more than the one before it.
    std::int32_t CalculateCurrentCatchUpCost() const;

    // Gives the player today's reward, and returns what it was. Returns none if it isn't due: the day may have ended
    // since the player saw the calendar.
    std::optional<RewardItemList> ClaimTodayReward();
    // Whether a missed reward is for sale now. CatchUpCurrentReward gives it to the player, who has paid for it.
    bool CanCatchUp();
    RewardItemList CatchUpCurrentReward();

    static Engine::DateTime CalculateBeginningOfNextDay(Engine::DateTime time);
    static Engine::DateTime CalculateBeginningOfNextMonth(Engine::DateTime time);

private:
    RewardItemList ClaimNextReward();

    Engine::DateTime lastTimestamp_;  // of the last update
};

}  // namespace Qarn
