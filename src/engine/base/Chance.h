#pragma once

#include <cstdint>

#include "engine/base/Random.h"
#include "engine/base/Vectors.h"

namespace Engine {

// The engine's one source of chance for looks: sparks, idle poses, the place of a puddle. Main thread only.
class Chance {
public:
    // For tests, which want the same every time.
    static void Seed(std::int32_t seed);

    // From 0 to 1.
    static float Unit() { return Generator().Unit(); }
    // From a to below b.
    static float Range(float a, float b) { return Generator().Range(a, b); }
    static std::int32_t Range(std::int32_t a, std::int32_t b) { return Generator().Range(a, b); }
    static Vec2 InUnitCircle() { return Generator().InUnitCircle(); }

    // What all of these draw from, for functions that take a generator.
    static Random& Generator();
};

}  // namespace Engine
