/*
 * Sums up the health of a level's enemies, in total and by the damage they resist, for IsResistant
 * to compare.
 */
#include "levels/AutoPickLevelInfo.h"

#include "combat/units/UnitType.h"

namespace Qarn {

void AutoplayLevelInfoUnitsInfo::AddUnitType(const UnitType& type, std::int32_t count, float factor) {
    const float points = type.health * static_cast<float>(count) * factor;
    totalPoints += points;
    for (const DamageType damage : {DamageType::PHYSICAL, DamageType::MAGIC, DamageType::POISON}) {
        // Any resistance counts the full health: 10 units of 50 health add 500 here.
        if (type.resist[damage] > 0) resistPoints[damage] += points;
    }
    factionTypeMask = factionTypeMask | FactionTypeUtils::GetFactionTypeMask(type.faction);
    hasInvisibleUnits |= type.invisible || type.invisiblePeriodic || type.invisibleOnHit;
    hasBoss |= type.boss;
    unitKeys.Add(type.name);
}

}  // namespace Qarn
