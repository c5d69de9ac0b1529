#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "cards/AttributeTypes.h"
#include "combat/DamageType.h"

namespace Qarn {

class AttributeUtils {
public:
    static constexpr const char* FLOATING_POINT_STRING_FORMAT = "0.0";
    static constexpr std::int32_t NUMBER_OF_FLOATING_POINT_DIGIT_SHOWN = 1;

    static AttributeFieldType GetMeleeDamageFieldType(DamageType type);
    static AttributeFieldType GetRangedDamageFieldType(DamageType type);
    static AttributeFieldType GetAuraDamageFieldType(DamageType type);
    // Returns no value for PURE: stat sheets don't show this resistance.
    static std::optional<AttributeFieldType> GetResistanceFieldType(DamageType type);

    // Returns the number with one decimal, or none for a whole number. Damage is rounded up: 2.34 becomes "2.4".
    static std::string FloatToString(float value);
};

}  // namespace Qarn
