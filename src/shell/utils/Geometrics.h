#pragma once

#include <cstdint>

#include "engine/base/Vectors.h"

namespace Qarn {

// The geometry of the battlefield. It is seen at a slant: on the map, what lies above or below is 4/3 times as far away
// as it looks. Curves are cubic, from `start` by way of two control points to `end`.
class Geometrics {
    using Vec2 = Engine::Vec2;

public:
    // The sorting order of what stands at a height on a layer: what is lower on the screen stands in front.
    static std::int32_t CalcZ(std::int32_t layer, float y);

    static Vec2 BezierEval(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    // The curve's direction, in degrees, and as a vector of length 1; (0, 0) where the curve stands still.
    static float BezierAng(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    static Vec2 BezierTan(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    // Measured along so many straight pieces.
    static float BezierLen(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, int steps);

    // Distance on the map, and its square, which is what ranges are compared with.
    static float ADist(const Vec2& a, const Vec2& b);
    static float AsqDist(const Vec2& a, const Vec2& b);

    // Where on the line through a and b the point is nearest: 0 at a, 1 at b.
    static float LpCoefficient(const Vec2& a, const Vec2& b, const Vec2& p);
    // From the point to the piece between a and b.
    static float LpSquareDistance(const Vec2& a, const Vec2& b, const Vec2& p);

    // Whether the pieces a-b and c-d meet. Parallel ones never do.
    static bool LineLineIntersection(const Vec2& a, const Vec2& b, const Vec2& c, const Vec2& d);

    struct AlcResult {
        int count = 0;
        Vec2 point0{0, 0}, point1{0, 0};
        float coefficient0 = 0, coefficient1 = 0;  // 0 at the line's first point, 1 at its second
    };
    // Where the line through two points, which goes on beyond them, crosses the edge of a range on the map.
    static AlcResult AlcIntersection(const Vec2& a, const Vec2& b, const Vec2& center, float radius);
    static Vec2 AlcResultCalcPointFromCoefficient(const Vec2& a, const Vec2& b, float coefficient) {
        return a + coefficient * (b - a);
    }
};

}  // namespace Qarn
