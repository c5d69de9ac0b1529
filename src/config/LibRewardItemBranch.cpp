/*
 * Draws one reward from a weighted tree and maps the tree to its JSON keys.
 */
#include "config/LibRewardItemBranch.h"

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

std::int32_t LibRewardItemBranch::GetTotalWeight() const {
    std::int32_t total = 0;
    for (const auto& leaf : leaves_) total += leaf.Weight();
    for (const auto& branch : branches_) total += branch.Weight();
    return total;
}

const RewardItem* LibRewardItemBranch::Instantiate(Engine::Random& random) const {
    const std::int32_t total = GetTotalWeight();
    // If all weights are 0, the number stays at 0 and never drops below it, so both loops run
    // through to the error.
    std::int32_t remaining = total > 0 ? random.Next(total) : 0;
    for (const auto& leaf : leaves_) {
        // With leaves of weight 3 and 2 and a branch of 5, a 4 drops to 1, then to -1, and takes
        // the second leaf; a 7 ends in the branch.
        remaining -= leaf.Weight();
        if (remaining < 0) return &leaf.Data();
    }
    for (const auto& branch : branches_) {
        remaining -= branch.Weight();
        if (remaining < 0) return branch.Instantiate(random);
    }
    Brimwick::Logging::LogError("Total weight of LibBranch instance is zero.");
    return nullptr;
}

void LibRewardItemLeaf::Fields(JsonFields& f) { f("Weight", weight_).Required("Data", data_); }

void LibRewardItemBranch::Fields(JsonFields& f) {
    f("Weight", weight_).OmitEmpty("Leaves", leaves_).OmitEmpty("Branches", branches_);
}

}  // namespace Qarn::GameConfigs
