#pragma once

#include <cstdint>

#include "engine/base/Chance.h"

namespace Qarn {

class RandomUtils {
public:
    static bool RandomBool() { return Engine::Chance::Unit() > 0.5f; }
    // Below max; 0 if there is nothing below it.
    static std::int32_t RandomNonNegativeInt(std::int32_t max) { return max < 1 ? 0 : Engine::Chance::Range(0, max); }
    // The seed that follows this one, where draws have to be the same each time.
    static std::int32_t PermuteRandomSeed(std::int32_t seed) { return seed + 1; }
};

}  // namespace Qarn
