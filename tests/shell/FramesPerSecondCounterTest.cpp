/*
 * Runs the frame rate counter in a small template with an image, a gesture and a label, and checks
 * its text, its colours, its averaging and its dragging. Each frame is stepped by hand with a
 * chosen length, so the expected rate is exact.
 */
#include "shell/FramesPerSecondCounter.h"

#include <gtest/gtest.h>

#include "engine/text/Label.h"
#include "support/UiTest.h"

namespace Qarn {
namespace {

using namespace Engine;

class FramesPerSecondCounterTest : public UiTest {
protected:
    SceneObject& MakeCounter(std::string_view fields) {
        return Make(fmt::format(R"(<template rect="300 100"><Image/><TransformGesture/>
            <FramesPerSecondCounter label="Text" {}/><node name="Text"><Label/></node></template>)",
                                fields));
    }
};

TEST_F(FramesPerSecondCounterTest, ColoursTheFrameRate) {
    struct Case {
        float frame;
        const char* fields;
        const char* text;
        Color color;
    };
    const Color green{0, 1, 0, 1}, red{1, 0, 0, 1}, yellow{1, 0.9215686f, 0.01568628f, 1};
    for (const auto& [frame, fields, text, color] : {
             // The number of decimals is kept between 0 and 10: -3 gives "16" and 12 gives ten
             // zeros.
             Case{1 / 32.0f, "", "32.0 FPS", green},
             Case{1 / 16.0f, "nbDecimal='-3'", "16 FPS", red},
             Case{1 / 8.0f, "nbDecimal='12'", "8.0000000000 FPS", yellow},
             Case{1 / 8.0f, "updateColor='false'", "8.0 FPS", Color()},
         }) {
        SceneObject& counter = MakeCounter(fields);
        // A frame without length must not count, or the rate would be a division by zero.
        Step(0);  // the app is paused
        Step(frame);
        const Label& label = *counter.GetInChildren<Label>();
        EXPECT_EQ(label.Text(), text);
        EXPECT_EQ(label.GetColor(), color) << text;
        DestroyNow(counter);
    }
}

TEST_F(FramesPerSecondCounterTest, ShowsAMovingAverage) {
    const SceneObject& counter = MakeCounter("updateSlugginessFactor='0.75'");
    Step(1 / 32.0f);
    Step(1 / 16.0f);
    // The first frame sets the average to 32, the second makes it 0.75 * 32 + 0.25 * 16 = 28.
    EXPECT_EQ(counter.GetInChildren<Label>()->Text(), "28.0 FPS");
}

TEST_F(FramesPerSecondCounterTest, CanBeDragged) {
    for (const auto& [fields, end] : {std::pair("", Vec2(200, 300)), {"allowDrag='false'", Vec2(0, 0)}}) {
        SceneObject& counter = MakeCounter(fields);
        Press({0, 0});
        MoveTo({200, 300});
        Release();
        EXPECT_EQ(CenterOf(counter), end);
        // Otherwise the counter of the first round would still be there to catch the next press.
        DestroyNow(counter);
    }
}

}  // namespace
}  // namespace Qarn
