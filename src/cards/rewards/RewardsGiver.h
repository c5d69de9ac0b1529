#pragma once

#include <optional>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Random.h"

namespace Qarn {

// Gives rewards to the player. It draws those that are left to chance, and returns what the player got.
class RewardsGiver {
public:
    // Leaves out rewards that can't be drawn.
    static RewardItemList GiveRewards(const RewardItemList& rewards, Engine::Random& random = SharedRandom());
    // Draws a reward without giving it. Returns no value if that isn't possible.
    static std::optional<RewardItem> Draw(const RewardItem& reward, Engine::Random& random = SharedRandom());
    static std::optional<RewardItem> GiveRewardItem(const RewardItem& reward, Engine::Random& random = SharedRandom());

private:
    static Engine::Random& SharedRandom();
};

}  // namespace Qarn
