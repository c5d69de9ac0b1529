#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "combat/towers/TowerSlugUpgrade.h"
#include "combat/towers/TowerUpgradeTextType.h"
#include "engine/text/Markup.h"

namespace Qarn {

// A level of a tower's upgrade, which the player buys during a battle.
struct TowerUpgradeLevel {
    std::int32_t cost = 0;  // in mana

    // --- The tower's new values. What isn't there stays as it was.
    std::optional<float> reload;
    std::optional<float> rangeMin, rangeMax;
    std::optional<float> cardCooldown;
    std::optional<float> batteryCapacity, batteryRefCapacity, batteryRechargeRate;
    std::optional<float> manaBonusOnKill;
    std::optional<float> summonHealth;
    std::optional<Damage> summonDamage;
    std::string characterMapName;                // for its figures; empty for none
    std::vector<TowerSlugUpgrade> slugUpgrades;  // of its projectiles, by their indexes

    // "cost 40 range_max 200 slug 0 damage+ 0 6 2", up to a keyword that isn't one of a level.
    void Parse(RowReader& row);
    // Moves what grows with a card's level toward another card's.
    void Lerp(const TowerUpgradeLevel& other, float factor);

    // Tells the player about one of the values; some belong to a projectile. Empty if the level has no such value.
    Engine::Markup GetLocalizedStringToShow(TowerUpgradeTextType type, std::int32_t slugUpgradeIndex) const;
};

}  // namespace Qarn
