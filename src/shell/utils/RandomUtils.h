#pragma once

#include <cstdint>

#include "engine/base/Chance.h"

namespace Qarn {

// Random values from the game's shared generator.
class RandomUtils {
public:
    static bool RandomBool() { return Engine::Chance::Float() > 0.5f; }
    // Returns a number from 0 up to, but not including, max; 0 if max is less than 1.
    static std::int32_t RandomNonNegativeInt(std::int32_t max) { return max < 1 ? 0 : Engine::Chance::Range(0, max); }
    // Returns the next seed in a sequence of reproducible draws.
    static std::int32_t PermuteRandomSeed(std::int32_t seed) { return seed + 1; }
};

}  // namespace Qarn
