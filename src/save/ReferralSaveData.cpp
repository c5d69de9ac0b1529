#include "save/ReferralSaveData.h"

#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "shell/GameManager.h"

namespace Qarn {

void ReferralSaveData::Fields(JsonFields& f) { f("ClaimedMilestones", claimedMilestones_); }

void ReferralSaveData::AddMissingMilestones() {
    for (const auto& milestone : GameManager::Instance()->LibraryManager()->QuestsData().QuestMilestones()) {
        claimedMilestones_.GetOrAdd(milestone.eventName);
    }
}

}  // namespace Qarn
