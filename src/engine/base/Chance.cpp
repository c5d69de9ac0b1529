#include "engine/base/Chance.h"

#include <glm/geometric.hpp>

#include "engine/base/Numbers.h"

namespace Engine {

Random& Chance::Generator() {
    static Random generator;
    return generator;
}

void Chance::Seed(std::int32_t seed) { Generator() = Random(seed); }

float Chance::Unit() { return static_cast<float>(Generator().Fraction()); }

float Chance::Range(float a, float b) {
    const auto value = static_cast<float>(a + (double(b) - a) * Generator().Fraction());
    return value == b ? a : value;  // rounding reaches b now and then
}

std::int32_t Chance::Range(std::int32_t a, std::int32_t b) {
    return ToInt(a + ToInt64((double(b) - a) * Generator().Fraction()));
}

Vec2 Chance::InUnitCircle() {
    while (true) {
        const Vec2 point(Range(-1.0f, 1.0f), Range(-1.0f, 1.0f));
        if (glm::dot(point, point) <= 1) return point;
    }
}

}  // namespace Engine
