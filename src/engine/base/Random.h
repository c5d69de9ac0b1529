#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Vectors.h"

namespace Engine {

// Random number generator that gives the same numbers for a seed on every device, so that all players get the same
// levels. For what only has to look random, use Chance.
class Random {
public:
    // Seeded by the system.
    Random();
    explicit Random(std::int32_t seed);

    // From 0 to 2147483646.
    std::int32_t Next();
    // From 0 to 1, without 1.
    double Fraction();
    // From 0 to limit - 1. Throws std::invalid_argument for a negative limit.
    std::int32_t Next(std::int32_t limit);

    // From 0 to 1.
    float Float() { return static_cast<float>(Fraction()); }
    // From a to b, without b.
    float Range(float a, float b);
    std::int32_t Range(std::int32_t a, std::int32_t b);
    Vec2 InUnitCircle();

private:
    std::array<std::int32_t, 56> state_{};  // index 0 is unused
    int first_ = 0, second_ = 21;           // indices into state_
};

}  // namespace Engine
