#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// How often the player has claimed the reward for each milestone that invited friends reach.
class ReferralSaveData final : public JsonRecord {
public:
    // The keys are the event names of the milestones.
    Engine::OrderedMap<std::string, std::int32_t>& ClaimedMilestones() { return claimedMilestones_; }
    // Adds the milestones of the configuration that are missing, with 0 claims.
    void AddMissingMilestones();

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<std::string, std::int32_t> claimedMilestones_;
};

}  // namespace Qarn
