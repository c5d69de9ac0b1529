/*
 * Reads and writes the attendance calendar as JSON, in which a month's number leads to an id and
 * the id to the record with its days.
 */
#include "config/LibAttendanceRewardsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibAttendanceDay::Fields(JsonFields& f) {
    f.Required("RewardItemList", rewardItemList);
    if (rewardItemList.empty()) throw JsonError("RewardItemList: a day without a reward");
}

void LibAttendanceMonth::Fields(JsonFields& f) {
    f("RowLength", rowLength)("Days", days);
    // Saving leaves out the usual value 1, while loading has to ask for the field whatever the
    // default holds.
    if (f.IsLoading() || firstAttendanceDayOfTheMonth != 1) {
        f("FirstAttendanceDayOfTheMonth", firstAttendanceDayOfTheMonth);
    }
}

void LibStraightLineEquation::Fields(JsonFields& f) { f("Gradient", gradient)("YIntercept", yIntercept); }

void LibAttendanceRewardsCatchUpData::Fields(JsonFields& f) { f.Required("CatchUpCostEquation", catchUpCostEquation); }

void LibAttendanceRewardsData::Fields(JsonFields& f) {
    f("MonthIds", monthIds_)("Months", months_).Required("CatchUp", catchUp_);
}

}  // namespace Qarn::GameConfigs
