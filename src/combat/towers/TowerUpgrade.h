#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "combat/towers/TowerUpgradeLevel.h"

namespace Qarn {

// An upgrade that players can buy for a tower during a battle. It has several levels.
struct TowerUpgrade {
    std::string iconSpriteName, titleKey, textKey;
    std::vector<TowerUpgradeLevel> levels;
    // The value that the upgrade box shows for the next level, and the index of the projectile that it belongs to.
    TowerUpgradeTextType textTypeForShow = TowerUpgradeTextType::NONE;
    std::int32_t towerSlugUpgradeIndexForShow = 0;

    // Reads a row such as "upgrade 0 title KEY show range_max level 0 cost 30 range_max 200 level 1 cost 60 range_max
    // 230". An upgrade can have several rows.
    void Parse(RowParams row);
    // Interpolates the values that grow with a card's level.
    void Lerp(const TowerUpgrade& other, float factor);
};

}  // namespace Qarn
