#include "map/ScavengeRewardDrawMechanism.h"

#include <algorithm>
#include <functional>

namespace Qarn {

using GameConfigs::LibRewardItemBranch;

namespace {

// Cards, prizes and other currencies are listed one by one.
bool CanBeAddedUp(const RewardItem& a, const RewardItem& b) {
    using enum RewardItemType;
    const bool isCountable = a.type == GOLD || a.type == GEMS || a.type == CHEST || a.type == MATERIAL;
    return isCountable && a.type == b.type && a.id == b.id;
}

}  // namespace

std::vector<UnrollItemDouble> ScavengeRewardDrawMechanism::UnrollDouble(const LibRewardItemBranch& tree) {
    struct Reached {
        double probability;
        const LibRewardItemBranch* branch;
    };
    std::vector<Reached> branches = {{1, &tree}};
    std::vector<UnrollItemDouble> rewards;
    for (std::size_t i = 0; i < branches.size(); ++i) {  // grows meanwhile
        const auto [probability, branch] = branches[i];
        const double total = branch->GetTotalWeight();
        if (total <= 0) continue;
        for (const auto& leaf : branch->Leaves()) {
            rewards.push_back({probability * leaf.Weight() / total, leaf.Data()});
        }
        for (const auto& child : branch->Branches()) {
            branches.push_back({probability * child.Weight() / total, &child});
        }
    }
    return rewards;
}

void ScavengeRewardDrawMechanism::CollapseAndSortRewardList(std::vector<UnrollItemDouble>& rewards) {
    std::vector<UnrollItemDouble> sums;
    for (const UnrollItemDouble& reward : rewards) {
        const auto same =
            std::ranges::find_if(sums, [&](const auto& sum) { return CanBeAddedUp(sum.item, reward.item); });
        if (same == sums.end()) {
            sums.push_back(reward);
        } else {
            same->probability += reward.probability;
            same->item.count += reward.item.count;
        }
    }
    std::ranges::stable_sort(sums, std::greater(), &UnrollItemDouble::probability);
    rewards = std::move(sums);
}

std::vector<UnrollItemDouble> ScavengeRewardDrawMechanism::UnrollCollapseSortRewards(const LibRewardItemBranch& tree) {
    std::vector<UnrollItemDouble> rewards = UnrollDouble(tree);
    CollapseAndSortRewardList(rewards);
    return rewards;
}

}  // namespace Qarn
