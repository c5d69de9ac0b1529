/*
 * Saves the daily counts and raises them, one use at a time.
 */
#include "save/progress/QuotaSaveData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void QuotaSaveData::DailyCount::Fields(JsonFields& f) { f.Required("LastDateTimestamp", day)("Count", count); }

void QuotaSaveData::Fields(JsonFields& f) { f("DailyQuota", counts_)("DailyQuotaString", questRefreshCounts_); }

void QuotaSaveData::Increase(DailyCount& count, Engine::DateTime day) {
    // For an outdated count Get returns 0, so a new day begins with 1.
    count.count = Get(&count, day) + 1;
    count.day = day;
    modified_();
}

}  // namespace Qarn
