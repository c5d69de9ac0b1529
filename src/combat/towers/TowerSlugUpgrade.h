#pragma once

#include <bitset>
#include <cstddef>

#include "combat/towers/TowerSlugData.h"
#include "combat/towers/TowerSlugUpgradeType.h"

namespace Qarn {

// The changes that one level of a tower's upgrade makes to one of its projectiles.
struct TowerSlugUpgrade {
    std::bitset<static_cast<std::size_t>(TowerSlugUpgradeType::UNKNOWN)> upgradeTypes;  // the kinds of changes
    // The values that are set or added. "damage" and "damage+" use the same one, so a level should only have one of
    // them.
    TowerSlugData values;
    const SlugType* type = nullptr;  // replaces the type of the projectile; null if it stays

    TowerSlugUpgrade() { values.factionMask = FactionTypeMask::NONE; }

    // Reads a keyword with its values, such as "cooldown+ -0.2". Returns false, and reads nothing, if the next token
    // isn't a keyword of an upgrade.
    bool Parse(RowReader& row);
    // Interpolates the values that grow with a card's level.
    void Lerp(const TowerSlugUpgrade& other, float factor);
};

// Applies an upgrade to a tower's projectile. The changes are made in the order of TowerSlugUpgradeType, so that
// "damage" comes before "damage+".
void ApplyUpgrade(TowerSlugData& slug, const TowerSlugUpgrade& upgrade);

}  // namespace Qarn
