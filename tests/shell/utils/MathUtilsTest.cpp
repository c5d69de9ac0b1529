/*
 * Pins down how integer interpolation, rounding, clamping, bit tests and random draws behave at
 * their edges, such as halves, negative numbers and limits of zero or less.
 */
#include "shell/utils/MathUtils.h"

#include <gmock/gmock.h>

#include <limits>
#include <vector>

#include "shell/utils/RandomUtils.h"

namespace Qarn {
namespace {

using Engine::Vec2;

TEST(MathUtils, InterpolatesIntegers) {
    struct Case {
        int a, b;
        float t;
        int clamped, unclamped;
    };
    // The fraction is cut from the distance travelled, not from the result: from 10 to 0 it is 10
    // - 5 = 5, although 4.5 cut down would be 4.
    for (const auto& [a, b, t, clamped, unclamped] : {
             Case{0, 10, 0.55f, 5, 5},
             Case{10, 0, 0.55f, 5, 5},
             Case{0, 10, 2, 10, 20},
             Case{0, 10, -0.55f, 0, -5},
         }) {
        EXPECT_EQ(MathUtils::Lerp(a, b, t), clamped) << a << " " << b << " " << t;
        EXPECT_EQ(MathUtils::LerpUnclamped(a, b, t), unclamped) << a << " " << b << " " << t;
    }
}

TEST(MathUtils, RoundsAndClamps) {
    // Halves go away from zero here, but to the even neighbour in the next line.
    EXPECT_EQ(MathUtils::RoundfVector({2.5f, -2.5f}), Vec2(3, -3));
    EXPECT_EQ(MathUtils::RoundVector({2.5f, -3.5f}, Engine::RoundToEven), Vec2(2, -4));
    // The upper limit comes before the lower one.
    EXPECT_EQ(MathUtils::LegacyClamp(5, 10, 0), 5);
    EXPECT_EQ(MathUtils::LegacyClamp(12, 10, 0), 10);
    // The index wraps around at 32: 33 means bit 1, and -1 below means bit 31, the sign.
    EXPECT_TRUE(MathUtils::IsBitSet(2, 33));
    EXPECT_FALSE(MathUtils::IsBitSet(2, 32));
    EXPECT_TRUE(MathUtils::IsBitSet(std::numeric_limits<int>::min(), -1));
    // Measures the direction from the second point to the first, here (0, 2), straight up.
    EXPECT_FLOAT_EQ(MathUtils::GetAngleBetween({1, 3}, {1, 1}), 90);
}

TEST(RandomUtils, StaysBelowItsLimit) {
    EXPECT_EQ(RandomUtils::RandomNonNegativeInt(-3), 0);
    EXPECT_EQ(RandomUtils::RandomNonNegativeInt(0), 0);
    std::vector<int> draws;
    for (int i = 0; i < 100; ++i) draws.push_back(RandomUtils::RandomNonNegativeInt(3));
    // If the draws are even, 100 of them miss 0 or 2 with a chance far below one in a billion.
    EXPECT_THAT(draws, testing::AllOf(testing::Contains(0), testing::Contains(2), testing::Each(testing::Lt(3))));
}

}  // namespace
}  // namespace Qarn
