#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// What leaves a unit untouched.
ENGINE_ENUM(ImmunityType, std::int32_t,
            MELEE,       // melee defenders don't engage it, nor do most traps hurt it: it flies
            DRAIN_LIFE,  // nobody heals by hurting it
            SCORCH, ZAP, RAISE, TELEPORT, FREEZE, SPEED, MINIMIZE)

class ImmunityTypeUtils {
public:
    // "drain_life" for DRAIN_LIFE; none for anything else.
    static std::optional<ImmunityType> TryGetImmunityTypeForString(std::string_view text);
};

}  // namespace Qarn
