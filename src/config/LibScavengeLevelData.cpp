/*
 * Maps the settings for scavenging to their JSON keys and derives a list of rewards from each
 * level's tree.
 */
#include "config/LibScavengeLevelData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibScavengeLevel::Fields(JsonFields& f) {
    f("ScavengeLevelId", scavengeLevelId)("Campaign", campaignId)("MapNode", mapNode)("EnergyCost", energyCost);
    f("Picture", picture);
    f.Required("RewardTree", rewardTree);
    // The list has no key of its own, so it is made anew on loading, and only after the tree has
    // been read.
    if (f.IsLoading()) rewardTreeList = ScavengeRewardDrawMechanism::UnrollCollapseSortRewards(rewardTree);
}

void LibScavengeLevelData::Fields(JsonFields& f) {
    f("ResetTimeOffsetFromMidnight", resetTime_)("MaximumPlayTimes", maximumPlayTimes_);
    f("NumberOfRewardsPerDraw", rewardsPerDraw_)("GemsResetCost", gemsResetCost_)("ScavengeLevels", levels_);
    f.SortKeys();
}

}  // namespace Qarn::GameConfigs
