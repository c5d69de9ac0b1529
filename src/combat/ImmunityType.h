#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// What a unit can be immune to.
ENGINE_ENUM(ImmunityType, std::int32_t,
            MELEE,       // the unit flies: melee defenders can't engage it, and most traps don't hurt it
            DRAIN_LIFE,  // attackers can't heal themselves by hurting the unit
            SCORCH, ZAP, RAISE, TELEPORT, FREEZE, SPEED, MINIMIZE)

class ImmunityTypeUtils {
public:
    // Returns DRAIN_LIFE for "drain_life", and so on, and no value for any other text.
    static std::optional<ImmunityType> TryGetImmunityTypeForString(std::string_view text);
};

}  // namespace Qarn
