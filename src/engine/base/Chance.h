#pragma once

#include <cstdint>

#include "engine/base/Random.h"
#include "engine/base/Vectors.h"

namespace Engine {

// Random numbers for what only has to look random: sparks, idle poses, where a puddle appears. Main thread only. What
// must repeat from a seed uses a Random of its own.
class Chance {
public:
    // Makes a test repeatable.
    static void Seed(std::int32_t seed);

    // From 0 to 1.
    static float Float() { return Generator().Float(); }
    // From a to b, without b.
    static float Range(float a, float b) { return Generator().Range(a, b); }
    static std::int32_t Range(std::int32_t a, std::int32_t b) { return Generator().Range(a, b); }
    static Vec2 InUnitCircle() { return Generator().InUnitCircle(); }

    // The generator behind all of these, for functions that take a Random.
    static Random& Generator();
};

}  // namespace Engine
