/*
 * Keeps the current month's attendance counts and sets other months aside, so that a change of the
 * clock doesn't lose them.
 */
#include "save/AttendanceRewardsProgress.h"

#include <algorithm>

#include "data/json/JsonFields.h"

namespace Qarn {

void AttendanceMonth::Fields(JsonFields& f) {
    f("CurrentMonthCatchUpCount", catchUpCount)("CurrentMonthAttendanceCount", attendanceCount);
    f.Required("LastAttendanceDate", lastAttendanceDate);
}

void AttendanceRewardsProgress::ChangeMonth(Engine::DateTime now) {
    // Storing comes before the search, so a change to the same month finds its own counts again. A
    // month without attendance is dropped.
    if (month_.attendanceCount > 0) otherMonths_.push_back(month_);
    const auto known = std::ranges::find_if(
        otherMonths_, [=](const auto& month) { return IsSameMonth(month.lastAttendanceDate, now); });
    if (known != otherMonths_.end()) {
        month_ = *known;
        otherMonths_.erase(known);
    } else {
        month_.catchUpCount = month_.attendanceCount = 0;
    }
    modified_();
}

void AttendanceRewardsProgress::Fields(JsonFields& f) {
    // Handlers may still change the month here, before its fields are written.
    if (!f.IsLoading()) PreSave();
    month_.Fields(f);
    f("CatchUpInfoPopupShown", catchUpInfoPopupShown_).OmitEmpty("OtherMonths", otherMonths_);
    if (f.IsLoading()) modified_();  // the save is stored again, because a new month may have begun
}

}  // namespace Qarn
