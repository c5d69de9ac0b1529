#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "engine/base/Numbers.h"
#include "engine/base/Vectors.h"
#include "framework/Logging.h"

namespace Qarn {

// Mathematical functions that the engine and the standard library don't have.
class MathUtils {
    using Vec2 = Engine::Vec2;

public:
    // Swaps the limits if min is greater than max.
    template <class T>
    static T LegacyClamp(T value, T min, T max) {
        Brimwick::Logging::Assert(min <= max, "Trying to clamp with min greater than max");
        if (min > max) std::swap(min, max);
        return std::clamp(value, min, max);
    }
    template <class T>
    static bool IsWithin(T value, T minimum, T maximum) {
        return minimum <= value && value <= maximum;
    }

    // Interpolates between integers, and rounds toward a.
    static std::int32_t Lerp(std::int32_t a, std::int32_t b, float t) {
        return LerpUnclamped(a, b, std::clamp(t, 0.0f, 1.0f));
    }
    static std::int32_t LerpUnclamped(std::int32_t a, std::int32_t b, float t) {
        return a + Engine::ToInt(t * static_cast<float>(b - a));
    }

    // Only the low five bits of the position count: 32 is the same as 0.
    static bool IsBitSet(std::int32_t value, int position) { return value >> (position & 31) & 1; }

    // Rounds both coordinates with `round`, which is Engine::RoundToEven or RoundAway. RoundfVector and Roundf round
    // halves away from zero.
    static Vec2 RoundVector(const Vec2& vector, double (*round)(double)) { return {round(vector.x), round(vector.y)}; }
    static Vec2 RoundfVector(const Vec2& vector) { return RoundVector(vector, Engine::RoundAway); }
    static float Roundf(float value) { return std::round(value); }

    // Returns the direction from `to` to `from` in degrees.
    static float GetAngleBetween(const Vec2& from, const Vec2& to) {
        return glm::degrees(std::atan2(from.y - to.y, from.x - to.x));
    }
};

}  // namespace Qarn
