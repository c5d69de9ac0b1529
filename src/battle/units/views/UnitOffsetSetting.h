#pragma once

namespace Qarn {

// What part of a figure is at the origin of its view.
enum class UnitOffsetSetting {
    BASIC,     // the point where the unit stands
    COMPACT,   // the point that its type names for small pictures
    CENTERED,  // the middle of the body
};

}  // namespace Qarn
