#pragma once

#include <cstdint>

#include "engine/base/Vectors.h"

namespace Qarn {

// Geometry of the battlefield. Because it is seen at an angle, map distances count vertical distances on the screen 4/3
// times. Curves are cubic Bezier curves.
class Geometrics {
    using Vec2 = Engine::Vec2;

public:
    // Returns the sorting order of an object. Within a layer, objects lower on the screen are in front.
    static std::int32_t CalcZ(std::int32_t layer, float y);

    static Vec2 BezierEval(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    // These return the curve's direction: in degrees, and as a vector of length 1, or (0, 0) if the curve has none at
    // t.
    static float BezierAng(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    static Vec2 BezierTan(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, float t);
    // Returns the approximate length of the curve, measured along `steps` straight segments.
    static float BezierLen(const Vec2& start, const Vec2& control1, const Vec2& control2, const Vec2& end, int steps);

    // The map distance, and its square, which is faster for comparisons with ranges.
    static float ADist(const Vec2& a, const Vec2& b);
    static float AsqDist(const Vec2& a, const Vec2& b);

    // Returns where the line through a and b is nearest to the point: 0 at a, 1 at b.
    static float LpCoefficient(const Vec2& a, const Vec2& b, const Vec2& p);
    // Returns the squared distance from the point to the segment between a and b.
    static float LpSquareDistance(const Vec2& a, const Vec2& b, const Vec2& p);

    // Returns whether the segments a-b and c-d intersect. Parallel ones never do.
    static bool LineLineIntersection(const Vec2& a, const Vec2& b, const Vec2& c, const Vec2& d);

    // The intersections of a line and a circle.
    struct AlcResult {
        int count = 0;
        Vec2 point0{0, 0}, point1{0, 0};
        float coefficient0 = 0, coefficient1 = 0;  // 0 at the line's first point, 1 at its second
    };
    // Intersects the infinite line through a and b with a circle whose radius is a map distance.
    static AlcResult AlcIntersection(const Vec2& a, const Vec2& b, const Vec2& center, float radius);
    static Vec2 AlcResultCalcPointFromCoefficient(const Vec2& a, const Vec2& b, float coefficient) {
        return a + coefficient * (b - a);
    }
};

}  // namespace Qarn
