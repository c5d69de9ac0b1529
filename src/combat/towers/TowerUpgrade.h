#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "combat/towers/TowerUpgradeLevel.h"

namespace Qarn {

// One of the ways to improve a tower during a battle, level by level.
struct TowerUpgrade {
    std::string iconSpriteName, titleKey, textKey;
    std::vector<TowerUpgradeLevel> levels;
    // What the player is told about the next level, and for which projectile if it is about one.
    TowerUpgradeTextType textTypeForShow = TowerUpgradeTextType::NONE;
    std::int32_t towerSlugUpgradeIndexForShow = 0;

    // "upgrade 0 title KEY show range_max level 0 cost 30 range_max 200 level 1 cost 60 range_max 230". Several rows
    // may describe one upgrade.
    void Parse(RowParams row);
    // Moves what grows with a card's level toward another card's.
    void Lerp(const TowerUpgrade& other, float factor);
};

}  // namespace Qarn
