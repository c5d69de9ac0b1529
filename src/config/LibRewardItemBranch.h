#pragma once

#include <cstdint>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/Random.h"

namespace Qarn::GameConfigs {

// A reward in a tree of rewards.
class LibRewardItemLeaf final : public JsonRecord {
public:
    // How likely it is drawn, compared to the others of its branch.
    std::int32_t Weight() const { return weight_; }
    const RewardItem& Data() const { return data_; }

private:
    void Fields(JsonFields& f) override;

    std::int32_t weight_ = 0;
    RewardItem data_;
};

// A tree of rewards, from which one is drawn: first one of the leaves and branches, and if it is a branch, one of its
// own. So a branch has the same chance however many rewards it has.
class LibRewardItemBranch final : public JsonRecord {
public:
    std::int32_t Weight() const { return weight_; }
    const std::vector<LibRewardItemLeaf>& Leaves() const { return leaves_; }
    const std::vector<LibRewardItemBranch>& Branches() const { return branches_; }
    // The sum of the weights of its leaves and branches.
    std::int32_t GetTotalWeight() const;

    // Draws a number for each level of the tree. Logs an error and returns null if all weights of a branch are 0.
    const RewardItem* Instantiate(Engine::Random& random) const;

private:
    void Fields(JsonFields& f) override;

    std::int32_t weight_ = 0;
    std::vector<LibRewardItemLeaf> leaves_;
    std::vector<LibRewardItemBranch> branches_;
};

}  // namespace Qarn::GameConfigs
