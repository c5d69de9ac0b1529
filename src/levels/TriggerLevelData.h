#pragma once

#include <cstdint>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

ENGINE_ENUM(TriggerType, std::int32_t, TAP, HERO_ON, HERO_OFF, UNIT_ON, UNIT_OFF, DEAD, END_PATH)

enum class TriggerMask : std::int32_t {
    ENABLED = 1,      // waits for its condition from the start of the fight
    KEEP = 2,         // can fire more than once
    ALL_UNITS = 4,    // all units have to meet the condition, not just one
    ALL_MARKERS = 8,  // the same for markers
    RESPECTIVE = 16,  // each unit belongs to the markers with its own tag
};

// Runs actions of the level's script when the player taps something, or when units reach a marker, leave it, die or
// get through.
struct TriggerLevelData {
    TriggerType type = TriggerType::TAP;
    std::int32_t tag = 0;        // by which actions switch the trigger on and off
    std::int32_t actionTag = 0;  // of the actions that run; 0 for none
    std::int32_t masks = 0;
    Engine::OrderedSet<std::int32_t> unitTags, markerTags;  // what the trigger watches

    // "trigger unit_on 3 12 5 7 8 ; 2 ;". False for an unknown type.
    bool Parse(RowReader& row);
    bool HasMask(TriggerMask mask) const { return masks & static_cast<std::int32_t>(mask); }
};

}  // namespace Qarn
