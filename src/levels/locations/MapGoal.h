#pragma once

#include <optional>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "framework/localization/LocTextConfig.h"

namespace Qarn {

class WorldMapData;
class WorldProgress;
namespace GameConfigs {
struct LibCampaignMilestone;
}

// The reward that players of a world map get next, and how far they have come.
struct MapGoal {
    Brimwick::LocTextConfig title = {};
    RewardItem reward = {};
    float progress = 0;  // from 0 to 1
    // What the bar says. By default a percentage.
    std::optional<Brimwick::LocTextConfig> progressText = {};

    // For maps with milestones: the next one, or after the last one the reward for all stars. None if there is no
    // reward.
    static std::optional<MapGoal> Next(const WorldMapData& map, const WorldProgress& progress,
                                       const std::vector<GameConfigs::LibCampaignMilestone>& milestones,
                                       const RewardItemList& rewardPerfect);
};

}  // namespace Qarn
