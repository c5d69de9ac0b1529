/*
 * Flattens a weighted tree of rewards into a list with the chance of each, and merges equal
 * rewards. Unroll works with exact fractions, UnrollDouble turns these into numbers, and
 * CollapseAndSortRewardList merges and orders them. AddUp does the merging for rewards that were
 * really drawn. Both use CanBeAddedUp, so a preview and a draw group rewards alike.
 */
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
    // The ids must match as well, so two different materials stay separate.
    return isCountable && a.type == b.type && a.id == b.id;
}

}  // namespace

void ScavengeRewardDrawMechanism::AddUp(RewardItemList& rewards, const RewardItem& reward) {
    const auto same = std::ranges::find_if(rewards, [&](const auto& other) { return CanBeAddedUp(other, reward); });
    if (same == rewards.end()) {
        rewards.push_back(reward);
    } else {
        same->count += reward.count;
    }
}

std::vector<UnrollItem<RewardItem>> ScavengeRewardDrawMechanism::Unroll(const LibRewardItemBranch& tree) {
    // Works as a queue: children are appended while earlier entries are processed, which gives the
    // order from the root downwards. The root starts with a chance of 1/1.
    std::vector<UnrollItem<const LibRewardItemBranch*>> branches = {{.item = &tree}};
    std::vector<UnrollItem<RewardItem>> rewards;
    for (std::size_t i = 0; i < branches.size(); ++i) {  // grows meanwhile
        // Copied, because the push_back below may move the vector's contents and would leave a
        // reference dangling.
        const auto [numerator, denominator, branch] = branches[i];
        const std::int64_t total = branch->GetTotalWeight();
        // A branch without weight can't be drawn from. Skipping it also keeps zero out of the
        // denominators, by which UnrollDouble divides.
        if (total <= 0) continue;
        for (const auto& leaf : branch->Leaves()) {
            // For example, a branch of weight 1 out of 4 holds a leaf of weight 2 out of 5: 1 * 2
            // over 4 * 5 is 2/20. Fractions aren't reduced, so the products of all levels must fit
            // into 64 bits.
            rewards.push_back({numerator * leaf.Weight(), denominator * total, leaf.Data()});
        }
        for (const auto& child : branch->Branches()) {
            branches.push_back({numerator * child.Weight(), denominator * total, &child});
        }
    }
    return rewards;
}

std::vector<UnrollItemDouble> ScavengeRewardDrawMechanism::UnrollDouble(const LibRewardItemBranch& tree) {
    std::vector<UnrollItemDouble> rewards;
    for (const auto& [numerator, denominator, item] : Unroll(tree)) {
        rewards.push_back({static_cast<double>(numerator) / static_cast<double>(denominator), item});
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
            // Chances and counts are both summed: 10 gold at 0.25 and 30 gold at 0.5 become 40
            // gold at 0.75.
            same->probability += reward.probability;
            same->item.count += reward.item.count;
        }
    }
    // Stable, so that rewards with equal chances keep the order in which they were first found.
    std::ranges::stable_sort(sums, std::greater(), &UnrollItemDouble::probability);
    rewards = std::move(sums);
}

std::vector<UnrollItemDouble> ScavengeRewardDrawMechanism::UnrollCollapseSortRewards(const LibRewardItemBranch& tree) {
    std::vector<UnrollItemDouble> rewards = UnrollDouble(tree);
    CollapseAndSortRewardList(rewards);
    return rewards;
}

}  // namespace Qarn
