#pragma once

#include <cstdint>
#include <string>

#include "combat/FactionTypeUtils.h"
#include "combat/SlugType.h"
#include "combat/towers/SlugTargeting.h"

namespace Qarn {

// A projectile that a tower fires, and at whom. A tower may have several, and fires the one that cools down first.
struct TowerSlugData {
    // More can't be listed in a tower's file.
    static constexpr std::int32_t MaxCount = 32;
    static constexpr const char* TARGET_ICON_DEFAULT_VALUE = "targeted";

    SlugType type;          // as the tower and its upgrades change it
    bool disabled = false;  // isn't fired until an upgrade enables it
    float cooldown = 0;     // in seconds

    FactionTypeMask factionMask = FactionTypeMask::ALL;  // whom it may be aimed at
    SlugTargeting targeting = SlugTargeting::NORMAL;
    bool targetInvisible = false;  // sees the invisible
    bool useTargetIcon = false;
    std::string targetIcon;  // the effect that marks its target

    float batteryDrain = 0;  // what a shot takes from the tower's battery
    bool doBatteryRateDamage = false;
    Damage batteryRateDamage, batteryRateIdamage;  // added in full when the battery is at its reference capacity

    bool doRepetitiveDamage = false;       // each shot at the same target as before does more damage:
    float repetitiveDamageValue = 0;       // by this share of it,
    std::int32_t repetitiveDamageCap = 0;  // so many times at most

    std::string cmap;  // the character map that the firing tower puts on
    float cmapDelay = 0;
    FlareSetup fireFlare;

    // "slug 0 type arrow cooldown 1.2 targeting bullseye factions mino orc ; damage 0 40 10". The type comes first,
    // since it replaces what is before it. A projectile of a type that has no file is disabled.
    void Parse(RowParams row);
    // Moves what grows with a card's level toward another card's.
    void Lerp(const TowerSlugData& other, float factor);
};

}  // namespace Qarn
