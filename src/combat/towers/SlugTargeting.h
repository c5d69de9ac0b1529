#pragma once

#include "data/rowformat/RowReader.h"
#include "engine/base/Enum.h"

namespace Qarn {

// Which of the units in its range a tower aims at. Among equals it is the one that is closest to its exit.
ENGINE_ENUM(SlugTargeting, std::int32_t,
            NORMAL,     // whoever is closest to its exit
            POISON,     // rather one that isn't poisoned yet
            SLOW,       // rather one that isn't as slow yet
            BULLSEYE,   // the one with the most health
            FREEZE,     // rather one that isn't frozen yet
            FAVOR,      // rather one of the projectile's factions
            RANDOM,     // any
            OBSESSIVE,  // the same as before, as long as it is in range
            NONE)       // the tower fires without a target

class SlugTargetingUtils {
public:
    // "bullseye" for BULLSEYE. For anything else -1, which finds no target.
    static SlugTargeting GetSlugTargetingForString(std::optional<std::string_view> text);
};

inline void ReadValue(RowReader& row, SlugTargeting& targeting) {
    targeting = SlugTargetingUtils::GetSlugTargetingForString(row.Word());
}

}  // namespace Qarn
