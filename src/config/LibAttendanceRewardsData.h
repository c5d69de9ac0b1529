#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn::GameConfigs {

struct LibAttendanceDay final : JsonRecord {
    RewardItemList rewardItemList;

private:
    void Fields(JsonFields& f) override;
};

// The rewards of a month, in the order in which they are claimed.
struct LibAttendanceMonth final : JsonRecord {
    std::int32_t rowLength = 0;  // days in each row of the calendar
    std::vector<LibAttendanceDay> days;
    std::int32_t firstAttendanceDayOfTheMonth = 1;  // players can only catch up on days from this one on

private:
    void Fields(JsonFields& f) override;
};

// y = gradient * x + yIntercept
struct LibStraightLineEquation final : JsonRecord {
    float gradient = 0;
    float yIntercept = 0;

private:
    void Fields(JsonFields& f) override;
};

struct LibAttendanceRewardsCatchUpData final : JsonRecord {
    // What it costs to catch up on a missed day, by the number of days bought this month.
    LibStraightLineEquation catchUpCostEquation;

private:
    void Fields(JsonFields& f) override;
};

// A reward for each day on which somebody plays.
class LibAttendanceRewardsData final : public JsonRecord {
public:
    // January is 1. Throws if the month isn't configured.
    const LibAttendanceMonth& GetMonth(int month) const { return months_.At(GetMonthId(month)); }
    // Several months can have the same record, such as "winter".
    const std::string& GetMonthId(int month) const { return monthIds_.at(month - 1); }
    const LibAttendanceRewardsCatchUpData& CatchUpData() const { return catchUp_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<std::string> monthIds_;
    Engine::OrderedMap<std::string, LibAttendanceMonth> months_;
    LibAttendanceRewardsCatchUpData catchUp_;
};

}  // namespace Qarn::GameConfigs
