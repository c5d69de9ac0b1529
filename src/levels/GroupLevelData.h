#pragma once

#include <cstdint>
#include <string>

#include "combat/Allegiance.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

enum class GroupFlag : std::int32_t {
    GROUP_BIT_OPTIONAL = 1,       // the units don't have to be defeated to finish the wave
    GROUP_BIT_REMAIN = 2,         // the units stay at the end of their path
    GROUP_BIT_ANIMATE_SPAWN = 4,  // the units play their spawn animation
    GROUP_BIT_FLIP = 8,           // the units are mirrored at first
    GROUP_BIT_INHERIT_FLIP = 16,  // flip, tag and offset are those of the unit that summons the group
    GROUP_BIT_INHERIT_TAG = 32,
    GROUP_BIT_INHERIT_OFFSET = 64,
};

// A group of units of one type. Waves consist of groups; summoners, dying units and projectiles can spawn one.
struct GroupLevelData {
    static constexpr std::int32_t MAX_NUMBER = 1000;  // more units can only be a mistake

    Allegiance allegiance = Allegiance::ENEMY;
    std::string pathKey;  // "0_4"; empty for none
    std::string bestiaryUnitTypeKey;
    std::int32_t number = 0;
    // The units march in rows of `formationFiles`. Within a row they start at different times, in a pattern that
    // repeats after `formationSteps` units.
    std::int32_t formationFiles = 1;
    std::int32_t formationSteps = 1;
    float formationWidth = 0;
    bool formationIrregular = false;
    float time = 0;                      // seconds until the first row starts
    float delay = 0, delayRandom = 0;    // seconds between rows
    float offset = 0, offsetRandom = 0;  // sideways distance from the middle of the path
    std::int32_t tag = 0;
    std::int32_t flags = 0;

    // Reads a row such as "group enemy 0_4 orc/grunt 6 0 0 1.5 0.3 0 30 0 0". The first token can be any word.
    void Parse(RowParams row);
    bool HasFlag(GroupFlag flag) const { return flags & static_cast<std::int32_t>(flag); }
    // Takes over flip, tag and offset from the unit that summons the group, if the flags say so.
    void ModifyFromUnit(bool isUnitFlipped, std::int32_t unitTag, float unitOffset);
    // Multiplies the number of units. They still need the same time to enter.
    void ApplyFactor(float factor);
};

}  // namespace Qarn
