#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Vectors.h"

namespace Engine {

// The game's own generator: the same seed gives the same draws on every device, so that all players of a week meet the
// same levels. For what only has to look random, use Chance.
class Random {
public:
    // With a seed that differs from run to run.
    Random();
    explicit Random(std::int32_t seed);

    // From 0 to 2147483646.
    std::int32_t Next();
    // From 0 to below 1.
    double Fraction();
    // From 0 to below the limit. Throws for a negative one.
    std::int32_t Next(std::int32_t limit);

    // From 0 to 1.
    float Unit() { return static_cast<float>(Fraction()); }
    // From a to below b.
    float Range(float a, float b);
    std::int32_t Range(std::int32_t a, std::int32_t b);
    Vec2 InUnitCircle();

private:
    std::array<std::int32_t, 56> entries_{};  // the first one is never used
    int first_ = 0, second_ = 21;
};

}  // namespace Engine
