#pragma once

#include <cstdint>

#include "cards/ChestId.h"
#include "cards/rewards/RewardItem.h"
#include "engine/base/Random.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Draws what is in chests. A chest's seed decides, so that screens can show the rewards before the chest is opened.
class ChestRandomPickingMechanism {
public:
    // Opens the player's chests, at most `count`, and returns a reward for each. Doesn't give them to the player.
    static RewardItemList GetRewards(ChestId id, std::int32_t count);
    // Returns all rewards of one chest, which the random generator draws. The seed only says which class of contents it
    // has. Fake rewards are those that a wheel shows beside the player's own.
    static RewardItemList GetRewards(ChestId id, bool isFake, bool isFirstOpen, Engine::Random& random,
                                     std::int32_t seed);

    // Returns the index of the class of contents of the chest with this seed. Seeds form blocks, in each of which the
    // classes are as frequent as their density says, but at random places.
    static std::int32_t SelectContentClassIndex(const GameConfigs::LibChest& chest, std::int32_t seed);

    // Whether a player would see the same reward twice. VIP points and clan credits don't count: they may repeat.
    static bool CheckRewardsAreEqual(const RewardItem& a, const RewardItem& b);
};

}  // namespace Qarn
