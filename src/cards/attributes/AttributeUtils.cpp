/*
 * Finds the stat sheet attribute for a type of damage, and writes numbers the way stat sheets show
 * them.
 */
#include "cards/attributes/AttributeUtils.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Numbers.h"
#include "localization/FormatUtils.h"

namespace Qarn {

namespace {

// Returns the type that is as far behind `physical` as the damage type is behind PHYSICAL.
AttributeFieldType FieldTypeOf(DamageType type, AttributeFieldType physical) {
    // Relies on each group of attributes listing its damage types in the order of DamageType: the
    // type numbered 2 is two places after the physical one. A value outside the enum counts as
    // physical.
    const auto offset = Engine::Enum::Has(type) ? static_cast<std::int32_t>(type) : 0;
    return static_cast<AttributeFieldType>(static_cast<std::int32_t>(physical) + offset);
}

}  // namespace

AttributeFieldType AttributeUtils::GetMeleeDamageFieldType(DamageType type) {
    return FieldTypeOf(type, AttributeFieldType::MELEE_PHYSICAL_DAMAGE);
}
AttributeFieldType AttributeUtils::GetRangedDamageFieldType(DamageType type) {
    return FieldTypeOf(type, AttributeFieldType::RANGED_PHYSICAL_DAMAGE);
}
AttributeFieldType AttributeUtils::GetAuraDamageFieldType(DamageType type) {
    return FieldTypeOf(type, AttributeFieldType::AURA_PHYSICAL_DAMAGE);
}
std::optional<AttributeFieldType> AttributeUtils::GetResistanceFieldType(DamageType type) {
    if (type == DamageType::PURE) return std::nullopt;
    return FieldTypeOf(type, AttributeFieldType::PHYSICAL_RESISTANCE);
}

std::string AttributeUtils::FloatToString(float value) {
    // 2.34 is raised to 2.39 and shown as "2.4". 3 is raised to 3.05, whose fraction is below 0.1,
    // so it is shown as "3".
    const float raised = value + 0.05f;
    if (std::fmod(raised, 1.0f) < 0.1f) return FormatUtils::FormatNumber(Engine::ToInt(raised + 0.5f));
    return FormatUtils::FormatNumber(Engine::ToFixed(raised, NUMBER_OF_FLOATING_POINT_DIGIT_SHOWN));
}

}  // namespace Qarn
