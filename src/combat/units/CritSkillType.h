#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// The skills that some heroes use in place of a critical hit.
ENGINE_ENUM(CritSkillType, std::int32_t, UNDEFINED, RAINBOW_BEAM, ARTEMIS_LIGHTNING)

class CritSkillTypeUtils {
public:
    // Returns RAINBOW_BEAM for "rainbow_beam" and ARTEMIS_LIGHTNING for "lightning". Logs any other text, and returns
    // UNDEFINED.
    static CritSkillType GetSkillTypeForString(std::string_view text);
};

}  // namespace Qarn
