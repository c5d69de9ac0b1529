#pragma once

#include <numbers>

namespace Brimwick::Mathematics {

// Conversion between degrees and radians.
class Angles {
public:
    static constexpr double DegreesToRadians(double angle) { return angle * std::numbers::pi / 180; }
    static constexpr double RadiansToDegrees(double angle) { return angle * 57.29577951308232; }
};

}  // namespace Brimwick::Mathematics
