/*
 * Computes sorting orders, points and directions on Bezier curves, distances, and intersections of
 * lines and circles, without any state. ADist, AsqDist and AlcIntersection work in map distances,
 * with y stretched by MAP_FACTOR; the Lp and Bezier functions and LineLineIntersection use plain
 * screen coordinates. Don't mix results of the two kinds.
 */
#include "shell/utils/Geometrics.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

#include "engine/base/Numbers.h"

namespace Qarn {

using Engine::Vec2;

namespace {

constexpr float LAYER_DEPTH = 1024;
constexpr float MAP_FACTOR = 4 / 3.0f;
constexpr float TANGENT_STEP = 0.01f;

// Returns the vector between two points of the curve right before and after t, which has the curve's direction.
Vec2 Chord(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t) {
    // Near the curve's ends this evaluates slightly outside 0 to 1, which works because the
    // polynomial is defined there too.
    return Geometrics::BezierEval(start, control1, control2, end, t + TANGENT_STEP) -
           Geometrics::BezierEval(start, control1, control2, end, t - TANGENT_STEP);
}

float Cross(const Vec2& a, const Vec2& b) { return a.x * b.y - a.y * b.x; }
// The dot product in map distances.
float MapDot(const Vec2& a, const Vec2& b) { return a.x * b.x + MAP_FACTOR * MAP_FACTOR * a.y * b.y; }

}  // namespace

std::int32_t Geometrics::CalcZ(std::int32_t layer, float y) {
    // A higher y gives a lower order: layer 2 at y 100.5 gives floor(2048 - 100.5) = 1947. Layers
    // stay apart only while the y values span less than LAYER_DEPTH.
    return Engine::ToInt(std::floor(static_cast<float>(layer) * LAYER_DEPTH - y));
}

Vec2 Geometrics::BezierEval(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t) {
    const float rest = 1 - t;
    return rest * rest * rest * start + 3 * rest * rest * t * control1 + 3 * rest * t * t * control2 + t * t * t * end;
}

float Geometrics::BezierAng(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t) {
    const Vec2 chord = Chord(start, control1, control2, end, t);
    return glm::degrees(std::atan2(chord.y, chord.x));
}

Vec2 Geometrics::BezierTan(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t) {
    const Vec2 chord = Chord(start, control1, control2, end, t);
    const float length = glm::length(chord);
    // A chord of almost no length has no usable direction, and dividing by it would give huge or
    // invalid numbers.
    return length > 0.00001f ? chord / length : Vec2(0, 0);
}

float Geometrics::BezierLen(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, int steps) {
    float length = 0, t = 0;
    Vec2 previous = start;
    // With 0 steps the loop doesn't run, and the length is 0.
    for (int step = 0; step < steps; ++step) {
        t += 1 / static_cast<float>(steps);
        const Vec2 point = BezierEval(start, control1, control2, end, t);
        length += glm::distance(previous, point);
        previous = point;
    }
    return length;
}

float Geometrics::AsqDist(const Vec2& a, const Vec2& b) {
    // For offsets of 3 in both directions, y becomes 4, so the square is 25 and ADist returns 5.
    const Vec2 offset = (a - b) * Vec2(1, MAP_FACTOR);
    return glm::dot(offset, offset);
}

float Geometrics::ADist(const Vec2& a, const Vec2& b) { return std::sqrt(AsqDist(a, b)); }

float Geometrics::LpCoefficient(const Vec2& a, const Vec2& b, const Vec2& p) {
    // Avoids a division by zero. LpSquareDistance then measures the distance to a.
    if (a == b) return 0;
    const Vec2 line = b - a;
    return glm::dot(line, p - a) / glm::dot(line, line);
}

float Geometrics::LpSquareDistance(const Vec2& a, const Vec2& b, const Vec2& p) {
    // Clamping makes points beyond an end count from that end: for a (0, 0), b (10, 0) and p (13,
    // 4), 1.3 becomes 1, and the result is 9 + 16 = 25.
    const float nearest = std::clamp(LpCoefficient(a, b, p), 0.0f, 1.0f);
    const Vec2 offset = p - AlcResultCalcPointFromCoefficient(a, b, nearest);
    return glm::dot(offset, offset);
}

bool Geometrics::LineLineIntersection(const Vec2& a, const Vec2& b, const Vec2& c, const Vec2& d) {
    const float determinant = Cross(d - c, b - a);
    if (determinant == 0) return false;
    const auto isInSegment = [](float coefficient) { return 0 <= coefficient && coefficient <= 1; };
    // The first quotient is the position of the crossing along c-d, the second along a-b. Both
    // limits are included, so segments that only touch intersect.
    return isInSegment(Cross(b - a, c - a) / determinant) && isInSegment(Cross(a - c, d - c) / determinant);
}

Geometrics::AlcResult Geometrics::AlcIntersection(const Vec2& a, const Vec2& b, const Vec2& center, float radius) {
    // The coefficients k solve e * k^2 + f * k + g = 0.
    const Vec2 fromCenter = a - center, line = b - a;
    const float e = MapDot(line, line), f = 2 * MapDot(fromCenter, line),
                g = MapDot(fromCenter, fromCenter) - radius * radius;

    const auto one = [&](float coefficient) {
        return AlcResult{
            .count = 1, .point0 = AlcResultCalcPointFromCoefficient(a, b, coefficient), .coefficient0 = coefficient};
    };
    // If a and b are the same point, e and f are both 0, and there is no result, even if that
    // point is on the circle.
    if (e == 0) return f == 0 ? AlcResult() : one(-g / f);
    const float discriminant = f * f - 4 * e * g;
    if (discriminant < 0) return {};
    if (discriminant == 0) return one(-f / (2 * e));
    // For a (0, 0), b (10, 0), center (5, 0) and radius 3: e = 100, f = -100, g = 16, the root is
    // 60, and the coefficients are 0.8 and 0.2.
    const float root = std::sqrt(discriminant), far = (root - f) / (2 * e), near = (-f - root) / (2 * e);
    // The crossing farther along from a to b comes first. Coefficients outside 0 to 1 lie beyond
    // the two points.
    return {.count = 2,
            .point0 = AlcResultCalcPointFromCoefficient(a, b, far),
            .point1 = AlcResultCalcPointFromCoefficient(a, b, near),
            .coefficient0 = far,
            .coefficient1 = near};
}

}  // namespace Qarn
