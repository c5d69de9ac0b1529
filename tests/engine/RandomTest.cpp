/*
 * Pins the numbers that given seeds must yield, so that any change of the algorithm shows, and
 * checks random ranges at their extremes.
 */
#include "engine/base/Random.h"

#include <gmock/gmock.h>

#include <numeric>

#include "engine/base/Chance.h"

namespace Engine {
namespace {

using testing::ElementsAre;

TEST(Random, DrawsTheSameOnEveryDevice) {
    Random zero(0), large(2000000000), negative(-2000000000);
    EXPECT_THAT((std::vector{zero.Next(), zero.Next(), zero.Next()}), ElementsAre(1559595546, 1755192844, 1649316166));
    EXPECT_THAT((std::vector{large.Next(), large.Next()}), ElementsAre(224431583, 2141996799));
    EXPECT_EQ(negative.Next(), 224431583);
    // The lowest int has no positive counterpart, so it has to share the sequence of the highest
    // one.
    EXPECT_EQ(Random(-2147483647 - 1).Next(), Random(2147483647).Next());
}

TEST(Random, ShufflesTheSameOnEveryDevice) {
    std::vector<int> list(10);
    std::iota(list.begin(), list.end(), 0);
    Random random(7);
    // Each pass swaps a random element below n into place n - 1; n = 1 would change nothing.
    for (int n = 10; n > 1; --n) std::swap(list[random.Next(n)], list[n - 1]);
    EXPECT_THAT(list, ElementsAre(4, 1, 8, 6, 9, 2, 0, 5, 7, 3));
    EXPECT_THROW(random.Next(-1), std::invalid_argument);
}

TEST(Chance, StaysWithinItsRanges) {
    Chance::Seed(1);
    for (int i = 0; i < 1000; ++i) {
        // The upper bound is the very next float after 1, so rounding up to it would leave the
        // range.
        const float narrow = Chance::Range(1.0f, 1.0000001f);
        EXPECT_EQ(narrow, 1.0f);
        const int whole = Chance::Range(-1, 2);
        EXPECT_TRUE(whole >= -1 && whole < 2) << whole;
        EXPECT_LE(glm::length(Chance::InUnitCircle()), 1.000001f);
    }
    EXPECT_EQ(Chance::Range(5, 5), 5);
    // The width of this range, 4294967295, doesn't fit an int.
    EXPECT_LT(Chance::Range(INT32_MIN, INT32_MAX), INT32_MAX);

    Chance::Seed(3);
    const float first = Chance::Float();
    Chance::Seed(3);
    EXPECT_EQ(Chance::Float(), first);
}

}  // namespace
}  // namespace Engine
