#pragma once

#include <cstdint>
#include <string>

#include "combat/FactionTypeUtils.h"
#include "combat/SlugType.h"
#include "combat/towers/SlugTargeting.h"

namespace Qarn {

// A projectile of a tower, and the rules for firing it.
struct TowerSlugData {
    // Most projectiles of one tower.
    static constexpr std::int32_t MaxCount = 32;
    static constexpr const char* TARGET_ICON_DEFAULT_VALUE = "targeted";

    SlugType type;          // the tower's own copy, which its file and its upgrades change
    bool disabled = false;  // the tower doesn't fire it until an upgrade enables it
    float cooldown = 0;     // seconds until it can be fired again

    FactionTypeMask factionMask = FactionTypeMask::ALL;  // which units can be targets
    SlugTargeting targeting = SlugTargeting::NORMAL;
    bool targetInvisible = false;  // invisible units can be targets, too
    bool useTargetIcon = false;
    std::string targetIcon;  // effect that marks the target

    float batteryDrain = 0;  // charge that a shot takes from the tower's battery
    bool doBatteryRateDamage = false;
    Damage batteryRateDamage, batteryRateIdamage;  // added in proportion to the charge of the battery

    bool doRepetitiveDamage = false;       // each further shot at the same target does more damage
    float repetitiveDamageValue = 0;       // the share of the damage that each shot adds
    std::int32_t repetitiveDamageCap = 0;  // most shots that add to it

    std::string cmap;  // character map of the figure after a shot
    float cmapDelay = 0;
    FlareSetup fireFlare;

    // Reads a row such as "slug 0 type arrow cooldown 1.2 targeting bullseye factions mino orc ; damage 0 40 10". The
    // type has to come first, because it resets the damage and other values. A projectile whose type has no file is
    // disabled.
    void Parse(RowParams row);
    // Interpolates the values that grow with a card's level.
    void Lerp(const TowerSlugData& other, float factor);
};

}  // namespace Qarn
