/*
 * Stores the claim counts of referral milestones and fills in those that the quest configuration
 * has added.
 */
#include "save/ReferralSaveData.h"

#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "shell/Game.h"

namespace Qarn {

void ReferralSaveData::Fields(JsonFields& f) { f("ClaimedMilestones", claimedMilestones_); }

void ReferralSaveData::AddMissingMilestones() {
    for (const auto& milestone : Configuration().QuestsData().QuestMilestones()) {
        // A milestone that already has a count keeps it.
        claimedMilestones_.GetOrAdd(milestone.eventName);
    }
}

}  // namespace Qarn
