#include "save/AttendanceRewardsProgress.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void AttendanceRewardsProgress::Fields(JsonFields& f) {
    if (!f.IsLoading()) PreSave();
    f("CurrentMonthCatchUpCount", currentMonthCatchUpCount_);
    f("CurrentMonthAttendanceCount", currentMonthAttendanceCount_);
    f.Required("LastAttendanceDate", lastAttendanceDate_)("CatchUpInfoPopupShown", catchUpInfoPopupShown_);
    if (f.IsLoading()) modified_();  // the save is stored again, because a new month may have begun
}

}  // namespace Qarn
