#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

class PlayerSaveData;
struct FuseEvolveUpgradeCost;

// What a player lacks for the upgrade of a card, and can buy with gems. Materials that have no price in gems aren't
// sold.
struct UpgradeShortfall {
    RewardItemList goods;
    std::int32_t gems = 0;  // 0 only if there is nothing to sell

    // The factor changes the price.
    static UpgradeShortfall Of(const FuseEvolveUpgradeCost& cost, const PlayerSaveData& save, float priceFactor);
};

}  // namespace Qarn
