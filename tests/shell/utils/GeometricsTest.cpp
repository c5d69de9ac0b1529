/*
 * Compares the geometry helpers with values worked out by hand: depths for sorting, distances,
 * cubic curves, and lines that meet points, segments or ranges. Vertical distances count 4/3 of
 * their length, which turns a range into an ellipse that is 0.75 times as high as it is wide.
 */
#include "shell/utils/Geometrics.h"

#include <gtest/gtest.h>

namespace Qarn {
namespace {

using Engine::Vec2;

void ExpectNear(const Vec2& point, const Vec2& expected) {
    EXPECT_NEAR(point.x, expected.x, 0.0001f);
    EXPECT_NEAR(point.y, expected.y, 0.0001f);
}

TEST(Geometrics, SortsByLayerAndY) {
    struct Case {
        int layer;
        float y;
        int z;
    };
    // The depth is 1024 * layer - y, rounded down: 2048 - 100.5 gives 1947, and -0.5 gives -1
    // rather than 0.
    for (const auto& [layer, y, z] :
         {Case{2, 100.5f, 1947}, Case{0, -128, 128}, Case{0, 0.5f, -1}, Case{-1, 0, -1024}}) {
        EXPECT_EQ(Geometrics::CalcZ(layer, y), z) << layer << " " << y;
    }
}

TEST(Geometrics, VerticalDistancesAreLongerOnTheMap) {
    // The height of 3 counts as 3 / 0.75 = 4, and its square is 16. In the next line, 3 across and
    // 4 down make 5.
    EXPECT_FLOAT_EQ(Geometrics::AsqDist({1, 1}, {1, 4}), 16);
    EXPECT_FLOAT_EQ(Geometrics::ADist({4, 0}, {1, 4 * 0.75f}), 5);
}

TEST(Geometrics, EvaluatesCurves) {
    const Vec2 start{0, 0}, control1{0, 40}, control2{40, 40}, end{40, 0};
    ExpectNear(Geometrics::BezierEval(start, control1, control2, end, 0), start);
    // In the middle the four points weigh 1, 3, 3 and 1 eighths: x = (3 * 40 + 40) / 8 = 20 and y
    // = (3 * 40 + 3 * 40) / 8 = 30.
    ExpectNear(Geometrics::BezierEval(start, control1, control2, end, 0.5f), {20, 30});
    ExpectNear(Geometrics::BezierTan(start, control1, control2, end, 0.5f), {1, 0});
    // The curve ends going straight down from control2, so the angle is in degrees and about -90.
    EXPECT_NEAR(Geometrics::BezierAng(start, control1, control2, end, 1), -90, 1);
    // Four equal points have no direction, and the result must be zero rather than a division by
    // zero.
    ExpectNear(Geometrics::BezierTan(start, start, start, start, 0.5f), {0, 0});

    struct Case {
        int steps;
        float length;
    };
    // The length is the sum of straight pieces: one step gives the distance of the ends, 40, and
    // two steps give 2 * sqrt(20² + 30²) = 72.111. More steps approach 80, and fewer than one give
    // 0.
    for (const auto& [steps, length] : {Case{-1, 0}, Case{0, 0}, Case{1, 40}, Case{2, 72.1110f}, Case{1000, 80}}) {
        EXPECT_NEAR(Geometrics::BezierLen(start, control1, control2, end, steps), length, 0.01f) << steps;
    }
}

TEST(Geometrics, FindsTheNearestPointOfALine) {
    struct Case {
        Vec2 a, b, p;
        float coefficient, squareDistance;
    };
    // The coefficient isn't limited to the range from 0 to 1, but the distance is measured to the
    // nearest point between the ends: for (20, 1) they are 2 and 10² + 1² = 101. If both ends are
    // equal, the coefficient is 0.
    for (const auto& [a, b, p, coefficient, squareDistance] : {
             Case{{0, 0}, {10, 0}, {5, 3}, 0.5f, 9},
             Case{{0, 0}, {10, 0}, {-5, 0}, -0.5f, 25},
             Case{{0, 0}, {10, 0}, {20, 1}, 2, 101},
             Case{{1, 1}, {1, 1}, {1, 3}, 0, 4},
         }) {
        EXPECT_FLOAT_EQ(Geometrics::LpCoefficient(a, b, p), coefficient);
        EXPECT_FLOAT_EQ(Geometrics::LpSquareDistance(a, b, p), squareDistance);
    }
}

TEST(Geometrics, FindsIntersectingSegments) {
    struct Case {
        const char* what;
        Vec2 a, b, c, d;
        bool intersect;
    };
    // A shared end counts as an intersection, but parallel segments and single points don't, even
    // if they lie on the other segment.
    for (const auto& [what, a, b, c, d, intersect] : {
             Case{"a cross", {0, 0}, {2, 2}, {0, 2}, {2, 0}, true},
             Case{"a common end", {0, 0}, {2, 2}, {2, 2}, {4, 0}, true},
             Case{"the first ends before", {0, 0}, {0.9f, 0.9f}, {0, 2}, {2, 0}, false},
             Case{"the second ends before", {0, 0}, {2, 2}, {0, 2}, {0.9f, 1.1f}, false},
             Case{"one on the other", {0, 0}, {2, 2}, {1, 1}, {3, 3}, false},
             Case{"a point", {1, 1}, {1, 1}, {0, 2}, {2, 0}, false},
         }) {
        EXPECT_EQ(Geometrics::LineLineIntersection(a, b, c, d), intersect) << what;
        // The answer must not depend on which segment comes first.
        EXPECT_EQ(Geometrics::LineLineIntersection(c, d, a, b), intersect) << what;
    }
}

TEST(Geometrics, IntersectsALineWithARange) {
    struct Case {
        Vec2 a, b;
        float radius;
        Geometrics::AlcResult expected;
    };
    // The line goes on beyond a and b, so coefficients may lie outside 0 to 1, and point0 is the
    // hit further along from a to b. A radius of 4 reaches only 3 upwards, and there the
    // coefficient is (3 + 10) / 20 = 0.65. A line that only touches gives one hit, and equal
    // points give none.
    for (const auto& [a, b, radius, expected] : {
             Case{{-10, 0}, {10, 0}, 5, {2, {5, 0}, {-5, 0}, 0.75f, 0.25f}},
             Case{{0, -10}, {0, 10}, 4, {2, {0, 3}, {0, -3}, 0.65f, 0.35f}},
             Case{{10, 0}, {20, 0}, 5, {2, {5, 0}, {-5, 0}, -0.5f, -1.5f}},
             Case{{5, 0}, {5, 3}, 5, {1, {5, 0}, {0, 0}, 0, 0}},
             Case{{-10, 8}, {10, 8}, 5, {}},
             Case{{1, 0}, {1, 0}, 5, {}},
         }) {
        const auto result = Geometrics::AlcIntersection(a, b, {0, 0}, radius);
        EXPECT_EQ(result.count, expected.count);
        ExpectNear(result.point0, expected.point0);
        ExpectNear(result.point1, expected.point1);
        ExpectNear({result.coefficient0, result.coefficient1}, {expected.coefficient0, expected.coefficient1});
    }
}

}  // namespace
}  // namespace Qarn
