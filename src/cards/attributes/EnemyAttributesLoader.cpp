/*
 * Fills the stat sheet of an enemy for a battle. The power level becomes a factor for health and
 * damage alone; resistances, evasion, speed and the mana bonus stay as the unit type has them.
 */
#include "cards/attributes/EnemyAttributesLoader.h"

#include <algorithm>

#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/AttributesBuilder.h"
#include "combat/units/UnitType.h"

namespace Qarn {

AttributesCollection EnemyAttributesLoader::LoadAttributes(const UnitType& enemy, std::int32_t powerLevel) {
    using enum AttributeFieldType;
    const float power = UnitType::PowerOfLevel(powerLevel);
    AttributesCollection attributes;
    AttributesBuilder sheet(attributes, AttributeOwnerType::BESTIARY);
    // Both kinds of health count: 100 and 50 at a power of 2 show 300.
    sheet.Add(HEALTH, (enemy.health + enemy.fakeHealth) * power);
    sheet.AddDamage(AttributeUtils::GetMeleeDamageFieldType, enemy.GetAverageMeleeDamage() * power);
    sheet.AddDamage(AttributeUtils::GetRangedDamageFieldType, enemy.GetAverageRangedDamage() * power);
    sheet.AddResistances(enemy.resist);
    sheet.AddPositive(EVASION, enemy.evasion * 100);
    // Two fields describe the resistance, and the larger one is shown: 0.2 and 0.5 give 50.
    sheet.AddPositive(RESIST_SLOW, std::max(enemy.resistSlowValue, enemy.resistSlowDuration) * 100);
    sheet.AddPositive(RESIST_FREEZE, enemy.resistFreezeDuration * 100);
    sheet.Add(MOVEMENT_SPEED, enemy.velocity);
    sheet.Add(MANA_BONUS, enemy.manaBonusOnDefeatFinal);
    sheet.Add(HEALTH_DAMAGE, enemy.wards);
    return attributes;
}

}  // namespace Qarn
