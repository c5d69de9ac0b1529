#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "combat/towers/TowerSlugUpgrade.h"
#include "combat/towers/TowerUpgradeTextType.h"
#include "engine/text/Markup.h"

namespace Qarn {

// One level of a TowerUpgrade.
struct TowerUpgradeLevel {
    std::int32_t cost = 0;  // in mana

    // --- New values for the tower. The tower keeps its own where a level has none.
    std::optional<float> reload;
    std::optional<float> rangeMin, rangeMax;
    std::optional<float> cardCooldown;
    std::optional<float> batteryCapacity, batteryRefCapacity, batteryRechargeRate;
    std::optional<float> manaBonusOnKill;
    std::optional<float> summonHealth;
    std::optional<Damage> summonDamage;
    std::string characterMapName;                // for the figures of the tower; empty for none
    std::vector<TowerSlugUpgrade> slugUpgrades;  // by index of the projectile

    // Reads keywords such as "cost 40 range_max 200 slug 0 damage+ 0 6 2", up to one that levels don't have.
    void Parse(RowReader& row);
    // Interpolates the values that grow with a card's level.
    void Lerp(const TowerUpgradeLevel& other, float factor);

    // Returns a text for the player about one of the values. The index is that of the projectile to which it belongs.
    // Returns an empty text if the level has no such value.
    Engine::Markup GetLocalizedStringToShow(TowerUpgradeTextType type, std::int32_t slugUpgradeIndex) const;
};

}  // namespace Qarn
