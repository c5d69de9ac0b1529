#pragma once

#include <cstdint>
#include <string>

#include "combat/Allegiance.h"
#include "data/rowformat/RowReader.h"

namespace Qarn {

enum class GroupFlag : std::int32_t {
    GROUP_BIT_OPTIONAL = 1,       // a wave is over without them
    GROUP_BIT_REMAIN = 2,         // they stay at the end of their path
    GROUP_BIT_ANIMATE_SPAWN = 4,  // they make an entrance
    GROUP_BIT_FLIP = 8,           // they face the other way at first
    GROUP_BIT_INHERIT_FLIP = 16,  // these three come from the unit that summons the group
    GROUP_BIT_INHERIT_TAG = 32,
    GROUP_BIT_INHERIT_OFFSET = 64,
};

// Units of one kind that come together: the row of a wave, of a summoner, of a projectile that leaves units behind.
struct GroupLevelData {
    Allegiance allegiance = Allegiance::ENEMY;
    std::string pathKey;  // "0_4"; empty for none
    std::string bestiaryUnitTypeKey;
    std::int32_t number = 0;
    // They march in rows of so many files, each some steps behind its neighbour.
    std::int32_t formationFiles = 1;
    std::int32_t formationSteps = 1;
    float formationWidth = 0;
    bool formationIrregular = false;
    // Seconds: until the first comes, and from one row to the next.
    float time = 0;
    float delay = 0, delayRandom = 0;
    // Sideways from the middle of the path.
    float offset = 0, offsetRandom = 0;
    std::int32_t tag = 0;
    std::int32_t flags = 0;

    // "group enemy 0_4 orc/grunt 6 0 0 1.5 0.3 0 30 0 0", whatever the keyword.
    void Parse(RowParams row);
    bool HasFlag(GroupFlag flag) const { return flags & static_cast<std::int32_t>(flag); }
    // Takes over what the flags tell it to from the unit that summons the group.
    void ModifyFromUnit(bool isUnitFlipped, std::int32_t unitTag, float unitOffset);
    // More units in the same time, or fewer.
    void ApplyFactor(float factor);
};

}  // namespace Qarn
