#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/LibRewardItemBranch.h"
#include "data/json/JsonRecord.h"
#include "engine/base/TimeSpan.h"
#include "map/ScavengeRewardDrawMechanism.h"

namespace Qarn::GameConfigs {

// A place where players search for rewards without a fight.
struct LibScavengeLevel final : JsonRecord {
    std::string scavengeLevelId;
    // It opens once this node of this campaign is won.
    std::string campaignId;
    std::int32_t mapNode = 0;
    std::int32_t energyCost = 0;
    std::string picture;  // sprite of what lies there
    LibRewardItemBranch rewardTree;
    std::vector<UnrollItemDouble> rewardTreeList;  // the chance of each reward, made from the tree

private:
    void Fields(JsonFields& f) override;
};

class LibScavengeLevelData final : public JsonRecord {
public:
    const std::vector<LibScavengeLevel>& ScavengeLevelList() const { return levels_; }
    // The time of day at which all levels can be searched anew.
    Engine::TimeSpan ResetHourOffsetFromMidnight() const { return resetTime_; }
    // Searches of a level in a day.
    std::int32_t MaximumPlayTimes() const { return maximumPlayTimes_; }
    std::int32_t NumberOfRewardsPerDraw() const { return rewardsPerDraw_; }
    // The second reset of a day costs twice as much, the third three times.
    std::int32_t GemsResetCost() const { return gemsResetCost_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibScavengeLevel> levels_;
    Engine::TimeSpan resetTime_;
    std::int32_t maximumPlayTimes_ = 0;
    std::int32_t rewardsPerDraw_ = 0;
    std::int32_t gemsResetCost_ = 0;
};

}  // namespace Qarn::GameConfigs
