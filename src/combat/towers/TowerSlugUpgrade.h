#pragma once

#include <bitset>
#include <cstddef>

#include "combat/towers/TowerSlugData.h"
#include "combat/towers/TowerSlugUpgradeType.h"

namespace Qarn {

// What a level of a tower's upgrade changes about one of its projectiles.
struct TowerSlugUpgrade {
    std::bitset<static_cast<std::size_t>(TowerSlugUpgradeType::UNKNOWN)> upgradeTypes;  // the changes that it makes
    // The values that they set or add. "damage" and "damage+" share one, so that a level should have only one of them.
    TowerSlugData values;
    const SlugType* type = nullptr;  // takes the place of the whole type

    TowerSlugUpgrade() { values.factionMask = FactionTypeMask::NONE; }

    // Reads a keyword and what belongs to it: "cooldown+ -0.2". False, and the token is left, if it isn't one of these.
    bool Parse(RowReader& row);
    // Moves what grows with a card's level toward another card's.
    void Lerp(const TowerSlugUpgrade& other, float factor);
};

// Changes a tower's copy of its projectile, in the order of TowerSlugUpgradeType: values are set before others are
// added to them.
void ApplyUpgrade(TowerSlugData& slug, const TowerSlugUpgrade& upgrade);

}  // namespace Qarn
