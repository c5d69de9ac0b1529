/*
 * Stores missions by slot key together with the date of the next refresh, and calls the modified
 * hook after each change made through its setters.
 */
#include "save/progress/MissionsProgress.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void MissionSlotProgress::Fields(JsonFields& f) {
    f("MissionId", missionId)("Cards", cards)("FinishDate", finishDate)("Outcome", outcome).OmitEmpty("Seen", seen);
}

// Slots need no factory, as they hold no hook. Changes made through a slot's pointer therefore
// aren't reported.
void MissionsProgress::Fields(JsonFields& f) { f("MissionSlots", slots_)("RefreshDate", refreshDate_); }

void MissionsProgress::SetMissionSlotProgress(const std::string& slotKey, MissionSlotProgress progress) {
    slots_.Set(slotKey, std::move(progress));
    modified_();
}

void MissionsProgress::RemoveMissionSlotProgress(const std::string& slotKey) {
    slots_.Remove(slotKey);
    modified_();
}

void MissionsProgress::SetRefreshDate(Engine::DateTime date) {
    refreshDate_ = date;
    modified_();
}

}  // namespace Qarn
