/*
 * Pins down conversions between numbers and text, and from floating point to integers, at their
 * edges: values out of range, exact halves, digits a float can't hold and malformed text.
 */
#include "engine/base/Numbers.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Engine {
namespace {

TEST(Numbers, RoundTowardZeroAndClamp) {
    // Written as a subtraction because 2147483648 alone doesn't fit an int.
    constexpr std::int32_t Least = -2147483647 - 1, Most = 2147483647;
    // A plain cast of a value out of range is undefined in C++, so ToInt must clamp first; NAN
    // becomes 0.
    for (auto [value, whole] : {std::pair(2.9, 2),
                                {-2.9, -2},
                                {-0.5, 0},
                                {2147483646.9, Most - 1},
                                {3e9, Most},
                                {-3e9, Least},
                                {INFINITY, Most},
                                {-INFINITY, Least},
                                {NAN, 0}}) {
        EXPECT_EQ(ToInt(value), whole) << value;
    }
    EXPECT_EQ(ToInt64(9.3e18), INT64_MAX);
    // 2^53 + 1 doesn't fit a double, so the literal is already rounded to ...992 before the call.
    EXPECT_EQ(ToInt64(-9007199254740993.0), -9007199254740992);
}

TEST(Numbers, RoundHalvesAsNamed) {
    // The two differ only on exact halves: -2.5 goes to its even neighbour -2 or away from zero to
    // -3.
    for (auto [value, even, away] :
         {std::tuple(0.5, 0, 1), {1.5, 2, 2}, {-2.5, -2, -3}, {127.5, 128, 128}, {2.4, 2, 2}}) {
        EXPECT_EQ(RoundToEven(value), even) << value;
        EXPECT_EQ(RoundAway(value), away) << value;
    }
}

// An empty value means that the text must be refused.
template <class T>
struct ParseCase {
    const char* text;
    std::optional<T> value;
};

TEST(Numbers, ReadWholeNumbers) {
    // Blanks are allowed around a number but not after its sign, and commas not at all.
    for (const auto& [text, value] : std::initializer_list<ParseCase<std::int32_t>>{
             {"12", 12},
             {" +5\t", 5},
             {"-2147483648", -2147483647 - 1},
             {"2147483648", {}},
             {"+-5", {}},
             {"- 5", {}},
             {"1.0", {}},
             {"1,000", {}},
             {"5x", {}},
             {"0x10", {}},
             {"-", {}},
             {"", {}},
         }) {
        EXPECT_EQ(ParseNumber<std::int32_t>(text), value) << text;
    }
    EXPECT_EQ(RequireNumber<std::int64_t>("9223372036854775807"), INT64_MAX);
    EXPECT_THROW(RequireNumber<std::int64_t>("9223372036854775808"), std::invalid_argument);
}

TEST(Numbers, ReadFloats) {
    // Unlike whole numbers, floats may have commas between digits, but not in front or after the
    // point. 16777217 is 2^24 + 1 and rounds to the nearest float; 1e99 is refused instead of
    // becoming infinite.
    for (const auto& [text, value] : std::initializer_list<ParseCase<float>>{
             {"0.1", 0.1f},
             {" -.5 ", -0.5f},
             {"5.", 5.0f},
             {"1e3", 1000.0f},
             {"+1.5E-2", 0.015f},
             {"1,000", 1000.0f},
             {"-12,345.5", -12345.5f},
             {"16777217", 16777216.0f},
             {",5", {}},
             {"1.5,0", {}},
             {"1.5f", {}},
             {"1e", {}},
             {".", {}},
             {"1e99", {}},
             {"inf", {}},
             {"nan", {}},
         }) {
        EXPECT_EQ(ParseNumber<float>(text), value) << text;
    }
}

TEST(Numbers, WriteFloats) {
    for (float value : {0.1f, 1.0f / 3, 16777216.0f, 1e-30f, -3.4028235e38f}) {
        // Whatever the text looks like, reading it must return exactly the same float.
        EXPECT_EQ(ParseNumber<float>(ToText(value)), value) << ToText(value);
    }
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(0.1), "0.1");
    // Seven significant digits turn 16777216 into 1.677722E+07, while 90000 stays without an
    // exponent.
    for (auto [value, text] : {std::pair(90000.0f, "90000"),
                               {0.5f, "0.5"},
                               {1.0f / 3, "0.3333333"},
                               {8.64e7f, "8.64E+07"},
                               {16777216.0f, "1.677722E+07"},
                               {0.00001f, "1E-05"}}) {
        EXPECT_EQ(ToText(value, 7), text);
    }
}

}  // namespace
}  // namespace Engine
