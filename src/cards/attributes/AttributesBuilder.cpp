/*
 * Turns damage and resistances into attributes of the owner and adds them to the stat sheet.
 */
#include "cards/attributes/AttributesBuilder.h"

#include "cards/attributes/AttributeUtils.h"

namespace Qarn {

void AttributesBuilder::AddDamage(AttributeFieldType type, const Damage& damage, float interval) {
    if (Damage::IsDamageNone(damage)) return;
    AttributeDescriptor attribute(owner_, type, damage);
    attribute.useInterval = interval > 0;
    attribute.intervalValue = interval;
    attributes_.AddAttribute(attribute);
}

void AttributesBuilder::AddResistances(const Resistance& resistance) {
    for (const DamageType damageType : Engine::Enum::Values<DamageType>()) {
        if (const auto type = AttributeUtils::GetResistanceFieldType(damageType)) {
            // Resistances are fractions: 0.25 is added as 25, and 0 or less adds no line. PURE has
            // no attribute type and never gets here.
            AddPositive(*type, resistance[damageType] * 100);
        }
    }
}

}  // namespace Qarn
