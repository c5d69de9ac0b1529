/*
 * Measures a pathway with a leg of 10 units and one of 20: the nearest point on it, the point at a
 * given distance, its curves and its loop. Distances along the pathway count back from its end, so
 * the start is at 30.
 */
#include "levels/geometry/Pathway.h"

#include <gmock/gmock.h>

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::FloatEq;

void ExpectNear(const Vec2& point, const Vec2& expected) {
    EXPECT_NEAR(point.x, expected.x, 0.001f);
    EXPECT_NEAR(point.y, expected.y, 0.001f);
}

// From (0, 0) 10 to the right, then 20 up.
const Pathway CORNER({{.point = {0, 0}}, {.point = {10, 0}}, {.index = 7, .point = {10, 20}}});

TEST(Pathway, FindsTheNearestPoint) {
    const struct {
        Vec2 point;
        std::int32_t index;
        Vec2 nearest;
        float distance, distanceToEnd;
    } cases[] = {
        {{3, 2}, 0, {3, 0}, 2, 27},   {{-3, -4}, 0, {0, 0}, 5, 30},
        {{8, 2}, 0, {8, 0}, 2, 22},  // the first segment counts if both are as near
        {{13, 5}, 1, {10, 5}, 3, 15}, {{10, 90}, 1, {10, 20}, 70, 0},
    };
    for (const auto& c : cases) {
        // The index is the place of the leg, not the index given to a node, which
        // GetEndPathNodeIndex returns. From (3, 2) the way to the end is 7 + 20 = 27.
        EXPECT_EQ(CORNER.GetNearestIndex(c.point), c.index);
        EXPECT_EQ(CORNER.GetDistance(c.point).index, c.index);
        EXPECT_FLOAT_EQ(CORNER.GetDistance(c.point).distance, c.distance);
        EXPECT_FLOAT_EQ(CORNER.PointTest(c.point).sqDistanceFromPath, c.distance * c.distance);
        EXPECT_FLOAT_EQ(CORNER.DistanceAtPoint(c.point), c.distanceToEnd);
        ExpectNear(CORNER.GetNearestVector(c.point).point, c.nearest);
        // The vector runs from the end of the leg back to its start and isn't normalized.
        ExpectNear(CORNER.GetNearestVector(c.point).vector, c.index == 0 ? Vec2(-10, 0) : Vec2(0, -20));
    }
    EXPECT_EQ(CORNER.GetEndPathNodeIndex(), 7);
}

TEST(Pathway, FindsThePointAtADistanceFromTheEnd) {
    const struct {
        float distance;
        Vec2 point;
        std::int32_t index;
        float coefficient;
    } cases[] = {
        {-5, {10, 20}, 1, 1}, {0, {10, 20}, 1, 1},   {5, {10, 15}, 1, 0.75f},
        {20, {10, 0}, 1, 0},  {24, {6, 0}, 0, 0.6f}, {99, {0, 0}, 0, 0},
    };
    // Distances below 0 and above 30 stop at the ends. Of 24 units, 20 are on the second leg and 4
    // on the first, whose point is then 6 / 10 = 0.6 along. The corner itself belongs to the
    // second leg.
    for (const auto& c : cases) {
        ExpectNear(CORNER.PointAtDistance(c.distance), c.point);
        EXPECT_EQ(CORNER.GetPathNodeCoefficientAtDistance(c.distance).index, c.index) << c.distance;
        EXPECT_FLOAT_EQ(CORNER.GetPathNodeCoefficientAtDistance(c.distance).coefficient, c.coefficient) << c.distance;
    }
    EXPECT_EQ(CORNER.TotalLength(), 30);
}

TEST(Pathway, CurvesLeaveAndEnterNodesAlongTheirDirection) {
    const auto& nodes = CORNER.PathNodes();
    ExpectNear(nodes[0].uv, {1, 0});
    // The inner node takes the direction from the node before it to the one after it, (10, 20)
    // here. The control points lie a third of the leg's length from its nodes along these
    // directions.
    ExpectNear(nodes[1].uv, Vec2(1, 2) / std::sqrt(5.0f));
    ExpectNear(nodes[2].uv, {0, 1});
    const BezierConfig& curve = nodes[0].bezierConfig;
    ExpectNear(curve.BezierEval(0), {0, 0});
    ExpectNear(curve.BezierEval(1), {10, 0});
    ExpectNear(curve.c1, {10 / 3.0f, 0});
    ExpectNear(curve.c2, Vec2(10, 0) - nodes[1].uv * (10 / 3.0f));
    EXPECT_GT(curve.BezierLen(10), 10);
}

TEST(Pathway, LoopsFromItsEndToItsLoopNode) {
    // The last node lies on the loop node, so the leg that closes the loop has no length and its
    // curve must stay at that point.
    const Pathway loop({{.point = {0, 0}}, {.point = {10, 0}}, {.point = {10, 10}}, {.point = {10, 0}}}, "", 1);
    EXPECT_TRUE(loop.Loops());
    EXPECT_FALSE(CORNER.Loops());
    EXPECT_EQ(loop.TotalLength(), 30);
    const PathNode& last = loop.PathNodes().back();
    EXPECT_EQ(last.length, 0);
    EXPECT_EQ(last.bezierConfig.BezierEval(0.5f), last.point);
    EXPECT_THROW(Pathway({{.point = {0, 0}}}), std::invalid_argument);
}

}  // namespace
}  // namespace Qarn
