#pragma once

#include <cstdint>
#include <vector>

#include "config/LibRewardItemBranch.h"

namespace Qarn {

// Something in a tree of rewards, and how likely it is reached, as a fraction. So equal chances are exactly equal.
template <class T>
struct UnrollItem {
    std::int64_t numerator = 1;
    std::int64_t denominator = 1;
    T item;
};

// A reward and how likely it is drawn.
struct UnrollItemDouble {
    double probability = 0;
    RewardItem item;
};

// Works out what can be drawn from a tree of rewards.
class ScavengeRewardDrawMechanism {
public:
    // These return all rewards of the tree: those of the root first, then those of its branches, then deeper ones.
    static std::vector<UnrollItem<RewardItem>> Unroll(const GameConfigs::LibRewardItemBranch& tree);
    static std::vector<UnrollItemDouble> UnrollDouble(const GameConfigs::LibRewardItemBranch& tree);
    // Adds a reward to those of the same kind, as far as that can be counted, or else to the end of the list.
    static void AddUp(RewardItemList& rewards, const RewardItem& reward);
    // Adds up gold, gems, and equal chests and materials. The most likely reward is first.
    static void CollapseAndSortRewardList(std::vector<UnrollItemDouble>& rewards);
    // Does both.
    static std::vector<UnrollItemDouble> UnrollCollapseSortRewards(const GameConfigs::LibRewardItemBranch& tree);
};

}  // namespace Qarn
