#pragma once

#include <vector>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

namespace GameConfigs {
struct LibChest;
}

// Something that a chest may hold.
struct ChestOdds {
    RewardItem reward;
    double chance = 0;  // 0 to 1, that a chest holds it

    // Returns all that such a chest may hold, the most likely first. Leaves out the first chest that a player opens.
    static std::vector<ChestOdds> Of(const GameConfigs::LibChest& chest);
};

}  // namespace Qarn
