#pragma once

#include <vector>

#include "config/LibRewardItemBranch.h"

namespace Qarn {

// A reward and how likely it is drawn.
struct UnrollItemDouble {
    double probability = 0;
    RewardItem item;
};

// Works out what can be drawn from a tree of rewards.
class ScavengeRewardDrawMechanism {
public:
    // Returns all rewards of the tree: those of the root first, then those of its branches, then deeper ones.
    static std::vector<UnrollItemDouble> UnrollDouble(const GameConfigs::LibRewardItemBranch& tree);
    // Adds up gold, gems, and equal chests and materials. The most likely reward is first.
    static void CollapseAndSortRewardList(std::vector<UnrollItemDouble>& rewards);
    // Does both.
    static std::vector<UnrollItemDouble> UnrollCollapseSortRewards(const GameConfigs::LibRewardItemBranch& tree);
};

}  // namespace Qarn
