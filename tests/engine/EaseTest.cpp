/*
 * Compares the easing curves with a table of expected values at two inner points, and checks that
 * each one starts at 0 and ends at 1.
 */
#include "engine/tween/Ease.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Ease, FollowsTheStandardCurves) {
    struct Case {
        Ease ease;
        float early, late;  // at 0.3 and 0.8 of the duration
    };
    // One point lies in each half, so both branches of the InOut curves are covered. For
    // InOutQuad, 0.3 gives 2 * 0.3² = 0.18 and 0.8 gives 1 - 2 * 0.2² = 0.92. Elastic and Back
    // curves may leave the range from 0 to 1.
    const Case cases[] = {
        {Ease::Linear, 0.3f, 0.8f},
        {Ease::InSine, 0.1090f, 0.6910f},
        {Ease::OutSine, 0.4540f, 0.9511f},
        {Ease::InOutSine, 0.2061f, 0.9045f},
        {Ease::InQuad, 0.0900f, 0.6400f},
        {Ease::OutQuad, 0.5100f, 0.9600f},
        {Ease::InOutQuad, 0.1800f, 0.9200f},
        {Ease::InCubic, 0.0270f, 0.5120f},
        {Ease::OutCubic, 0.6570f, 0.9920f},
        {Ease::InOutCubic, 0.1080f, 0.9680f},
        {Ease::InQuart, 0.0081f, 0.4096f},
        {Ease::OutQuart, 0.7599f, 0.9984f},
        {Ease::InOutQuart, 0.0648f, 0.9872f},
        {Ease::InQuint, 0.0024f, 0.3277f},
        {Ease::OutQuint, 0.8319f, 0.9997f},
        {Ease::InOutQuint, 0.0389f, 0.9949f},
        {Ease::InExpo, 0.0078f, 0.2500f},
        {Ease::OutExpo, 0.8750f, 0.9961f},
        {Ease::InOutExpo, 0.0312f, 0.9922f},
        {Ease::InCirc, 0.0461f, 0.4000f},
        {Ease::OutCirc, 0.7141f, 0.9798f},
        {Ease::InOutCirc, 0.1000f, 0.9583f},
        {Ease::InElastic, -0.0039f, -0.1250f},
        {Ease::OutElastic, 0.8750f, 1.0020f},
        {Ease::InOutElastic, 0.0239f, 1.0039f},
        {Ease::InBack, -0.0802f, 0.2942f},
        {Ease::OutBack, 0.9071f, 1.0465f},
        {Ease::InOutBack, -0.0788f, 1.0926f},
        {Ease::InBounce, 0.0694f, 0.6975f},
        {Ease::OutBounce, 0.6806f, 0.9400f},
        {Ease::InOutBounce, 0.0450f, 0.8862f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(Enum::Name(c.ease));
        // Both ends must be exact. The plain formula of InExpo, 2^(10t - 10), would give about
        // 0.001 here.
        EXPECT_EQ(Eased(c.ease, 0), 0);
        EXPECT_NEAR(Eased(c.ease, 0.3f), c.early, 0.0001f);
        EXPECT_NEAR(Eased(c.ease, 0.8f), c.late, 0.0001f);
        EXPECT_EQ(Eased(c.ease, 1), 1);
    }
}

}  // namespace
}  // namespace Engine
