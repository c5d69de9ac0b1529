#pragma once

#include <cstdint>
#include <string>

#include "cards/affinity/AffinityFactors.h"
#include "combat/Damage.h"
#include "combat/FactionTypeUtils.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

struct UnitType;

// Statistics about the enemies of a level.
struct AutoplayLevelInfoUnitsInfo {
    float totalPoints = 0;     // health of all enemies
    DamageTable resistPoints;  // health of those that resist a type of damage
    FactionTypeMask factionTypeMask = FactionTypeMask::NONE;
    bool hasBoss = false;
    bool hasInvisibleUnits = false;
    Engine::OrderedSet<std::string> unitKeys;  // names of the types

    void AddUnitType(const UnitType& type, std::int32_t count, float factor = 1);
    // Whether more than half of the enemies' health resists the type of damage.
    bool IsResistant(DamageType type) const { return resistPoints[type] > totalPoints / 2; }
};

// The properties of a level by which auto-play picks a deck.
struct AutoPickLevelInfo {
    AutoplayLevelInfoUnitsInfo unitsInfo;
    bool prohibitTowers = false, prohibitSpells = false, prohibitUnits = false;  // cards that the level forbids
    std::int32_t towerSlots = 0;
    AffinityFactors affinityFactors;
};

}  // namespace Qarn
