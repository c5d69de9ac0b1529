/*
 * Checks the difference of two VIP levels, which subtracts numbers and compares flags.
 */
#include "config/LibVIPData.h"

#include <gtest/gtest.h>

namespace Qarn::GameConfigs {
namespace {

TEST(LibVIP, SubtractsALevelFromAnother) {
    LibVIP low, high;
    low.points = 10;
    low.smartFill = true;
    high.points = 50;
    high.merchantSlots = 2;
    high.smartFill = true;
    high.allowFastForward4x = true;
    const LibVIP gain = high - low;
    EXPECT_EQ(gain.points, 40);
    EXPECT_EQ(gain.merchantSlots, 2);
    // Both levels have this flag, so it isn't part of the difference. A flag that just one of them
    // has is, whichever level comes first.
    EXPECT_FALSE(gain.smartFill);
    EXPECT_TRUE(gain.allowFastForward4x);
    EXPECT_TRUE((low - high).allowFastForward4x);
}

}  // namespace
}  // namespace Qarn::GameConfigs
