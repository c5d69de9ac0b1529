/*
 * Checks integer vectors at the limits of their range and a point-in-polygon test on its borders.
 * Both are about cases where plain arithmetic or a naive comparison would fail or count twice.
 */
#include <gtest/gtest.h>

#include <limits>
#include <vector>

#include "framework/mathematics/Geometry2D.h"
#include "framework/mathematics/IntegerGeometry.h"

namespace Brimwick::Mathematics {
namespace {

// Has no positive counterpart in 32 bits, so negating it cannot give a larger number.
constexpr auto Smallest = std::numeric_limits<std::int32_t>::min();

TEST(IntegerGeometry, NeverFailsToDivide) {
    // Division truncates towards zero, gives 0 for a divisor of 0, and leaves Smallest unchanged
    // when divided by -1.
    EXPECT_EQ((Point2I{7, -7} / 2), (Point2I{3, -3}));
    EXPECT_EQ((Point3I{7, -7, 1} / 0), Point3I());
    EXPECT_EQ((Size2I{Smallest, 5} / -1), (Size2I{Smallest, -5}));
    EXPECT_EQ((Size2I{Smallest, -5}).Absolute(), (Size2I{Smallest, 5}));
}

TEST(IntegerGeometry, OrdersPointsByXFirst) {
    EXPECT_LT((Point2I{1, 5}), (Point2I{2, 0}));
    EXPECT_LT((Point3I{1, 2, 9}), (Point3I{1, 3, 0}));
    EXPECT_LT((Point3I{1, 2, 3}), (Point3I{1, 2, 4}));
    // The constant has x 1 and the rest 0, so 1 - 2 = -1 in x alone.
    EXPECT_EQ(ToText(Point3I{1, -2, 3} - Point3I::pzz() * 2), "-1, -2, 3");
}

TEST(Geometry2D, GivesAPointOnAnEdgeToOnePolygon) {
    const std::vector<Engine::Vec2> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    struct Case {
        Engine::Vec2 point;
        bool inside;
    };
    // Points on the left and lower edges are inside, those on the right and upper edges outside.
    // Squares laid side by side thus claim a shared edge point once.
    for (const auto& [point, inside] : {
             Case{{0.5f, 0.5f}, true},
             Case{{1.5f, 0.5f}, false},
             Case{{-0.5f, 0.5f}, false},
             Case{{0.5f, 0}, true},
             Case{{0.5f, 1}, false},
             Case{{0, 0.5f}, true},
             Case{{1, 0.5f}, false},
         }) {
        EXPECT_EQ(Geometry2D::IsPointInPolygon(point, square), inside) << point.x << ", " << point.y;
    }
    EXPECT_FALSE(Geometry2D::IsPointInPolygon({0, 0}, {}));

    // Two of its corners have the same y as the points below.
    const std::vector<Engine::Vec2> arrow{{0, 1}, {4, 0}, {2, 1}, {4, 2}};
    // At y 1 the arrow covers x from 0 to 2; beyond that lies its notch, so 3 is outside.
    EXPECT_TRUE(Geometry2D::IsPointInPolygon({1, 1}, arrow));
    EXPECT_FALSE(Geometry2D::IsPointInPolygon({3, 1}, arrow));
    EXPECT_FALSE(Geometry2D::IsPointInPolygon({-1, 1}, arrow));
}

}  // namespace
}  // namespace Brimwick::Mathematics
