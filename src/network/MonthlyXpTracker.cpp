/*
 * Fills the record in two passes: first the user id alone, then all fields if it matches.
 * Otherwise xpGain keeps its default of -2.
 */
#include "network/MonthlyXpTracker.h"

#include "data/json/JsonFields.h"

namespace Qarn {

MonthlyXpTracker::MonthlyXpTracker(const Json& answer, std::string_view signedInUserId) {
    JSONObjectUtils::GetField(answer, userId, "UserId");
    if (userId == signedInUserId) Load(answer);
}

void MonthlyXpTracker::Fields(JsonFields& f) {
    f("UserId", userId)("StartDate", startDate)("FinishDate", finishDate)("StartXp", startXp)("FinishXp", finishXp);
    f("IsQualified", isQualified)("XpGain", xpGain);
}

}  // namespace Qarn
