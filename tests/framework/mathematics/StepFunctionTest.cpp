/*
 * Samples a step function at and between its steps, with the steps given out of order.
 */
#include <gtest/gtest.h>

#include <string>

#include "framework/mathematics/DirectionalContinuousStepFunction.h"

namespace Brimwick::Mathematics {
namespace {

using Steps = DirectionalContinuousStepFunction<int, std::string>;

std::string ValuesOf(const Steps& steps) {
    std::string values;
    for (int arg : {5, 10, 15, 20, 25, 30, 35}) values += steps.CalcValue(arg);
    return values;
}

TEST(DirectionalContinuousStepFunction, IsContinuousOnTheGivenSide) {
    const std::vector<Steps::Step> steps{{20, "B"}, {30, "C"}, {10, "A"}};
    // With true a step holds from its argument upwards, so 20 gives B and 5 lies before the first
    // step. With false it holds up to its argument, so 15 gives B and 35 lies past the last.
    EXPECT_EQ(ValuesOf({steps, true, "-"}), "-AABBCC");
    EXPECT_EQ(ValuesOf({steps, false, "-"}), "AABBCC-");
    EXPECT_EQ(ValuesOf({{}, true, "-"}), "-------");
    EXPECT_EQ(Steps(steps, true).CalcValue(5), "");
}

}  // namespace
}  // namespace Brimwick::Mathematics
