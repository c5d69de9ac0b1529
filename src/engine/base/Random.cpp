/*
 * Produces a repeatable sequence of numbers from a seed. The constructor fills and mixes the
 * state, and Next advances it by one step. All other methods draw through Next, so an added or
 * dropped call shifts every later result for that seed.
 */
#include "engine/base/Random.h"

#include <glm/geometric.hpp>

#include <cstdlib>
#include <limits>
#include <random>
#include <stdexcept>
#include <string>

#include "engine/base/Numbers.h"

namespace Engine {

namespace {

constexpr std::int32_t Max = std::numeric_limits<std::int32_t>::max();

std::int32_t Difference(std::int32_t a, std::int32_t b) {
    const std::int32_t difference = a - b;
    return difference < 0 ? difference + Max : difference;
}

}  // namespace

Random::Random() : Random(static_cast<std::int32_t>(std::random_device()())) {}

// Knuth's subtractive generator. Its first differences overflow for large seeds, and the numbers depend on that.
Random::Random(std::int32_t seed) {
    // The lowest seed has no positive counterpart, so Max stands in for it. Seeds 5 and -5 give
    // the same numbers.
    std::int32_t previous = 161803398 - (seed == -Max - 1 ? Max : std::abs(seed)), next = 1;
    state_[55] = previous;
    for (int i = 1; i <= 54; ++i) {
        // 21 and 55 have no common divisor, so this reaches each index from 1 to 54 once: 21, 42,
        // 8 and so on.
        std::int32_t& entry = state_[21 * i % 55];
        entry = next;
        next = Difference(previous, next);
        previous = entry;
    }
    for (int pass = 0; pass < 4; ++pass) {
        // Works in place: from i = 25 on, the second operand is an entry that this pass has
        // already changed.
        for (int i = 1; i <= 55; ++i) state_[i] = Difference(state_[i], state_[1 + (i + 30) % 55]);
    }
}

std::int32_t Random::Next() {
    first_ = first_ % 55 + 1;
    second_ = second_ % 55 + 1;
    std::int32_t number = state_[first_] - state_[second_];
    // Max itself would make Fraction return 1.
    if (number == Max) --number;
    if (number < 0) number += Max;
    return state_[first_] = number;
}

double Random::Fraction() { return static_cast<double>(Next()) / Max; }

std::int32_t Random::Next(std::int32_t limit) {
    if (limit < 0) throw std::invalid_argument("a random number below " + std::to_string(limit) + " was asked for");
    return ToInt(Fraction() * limit);
}

float Random::Range(float a, float b) {
    const auto value = static_cast<float>(a + (double(b) - a) * Fraction());
    return value == b ? a : value;  // rounding reaches b now and then
}

// The subtraction is done in double because the distance may not fit 32 bits. The offset is cut to
// a whole number before `a` is added; cutting the sum instead would round negative results up and
// make 0 too frequent in a range from -3 to 3.
std::int32_t Random::Range(std::int32_t a, std::int32_t b) { return ToInt(a + ToInt64((double(b) - a) * Fraction())); }

// Draws points in a square until one lies in the circle, which spreads them evenly. The number of
// draws therefore varies.
Vec2 Random::InUnitCircle() {
    while (true) {
        const Vec2 point(Range(-1.0f, 1.0f), Range(-1.0f, 1.0f));
        if (glm::dot(point, point) <= 1) return point;
    }
}

}  // namespace Engine
