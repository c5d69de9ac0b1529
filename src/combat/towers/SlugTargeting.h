#pragma once

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"

namespace Qarn {

// The rules by which a tower chooses its target among the units in range. Of several equal units it takes the one that
// is closest to the end of its path.
ENGINE_ENUM(SlugTargeting, std::int32_t,
            NORMAL,     // the unit that is closest to the end of its path
            POISON,     // a unit that isn't poisoned, if there is one
            SLOW,       // a unit that the projectile would make slower, if there is one
            BULLSEYE,   // the unit with the highest maximum health
            FREEZE,     // a unit that isn't frozen, if there is one
            FAVOR,      // a unit of the factions that the projectile is meant for, if there is one
            RANDOM,     // any unit
            OBSESSIVE,  // the previous target, as long as it is in range
            NONE)       // the tower fires without a target

class SlugTargetingUtils {
public:
    // Returns BULLSEYE for "bullseye", and so on. Logs any other text, and returns -1, which finds no target.
    static SlugTargeting GetSlugTargetingForString(std::optional<std::string_view> text);
};

void ReadValue(RowReader& row, SlugTargeting& targeting);

}  // namespace Qarn
