/*
 * Lets an object play in six ways at several time scales and compares how much time each of them
 * has seen. Objects below a Canvas follow real time and the others game time, which Time::SetScale
 * stretches or stops. The animations are laid out so that their value equals the seconds passed,
 * so one expected number fits them all.
 */
#include "engine/Time.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

// Counts the seconds that have passed for it, in each way in which objects can play.
struct Clocks : Component {
    // From 0 to 100 in 100 seconds without easing: both the tween and the x position read as
    // seconds.
    void OnCreate() override {
        StartRoutine(Count(routine));
        Tween::To(*this, &Clocks::Tweened, &Clocks::SetTweened, 100, 100).SetEase(Ease::Linear);
        Sequence().Append(MoveTo(Object(), {100, 0, 0}, 100).SetEase(Ease::Linear));
    }
    void OnUpdate(float dt) override { updates += dt; }
    // The count rises only after each wait, so it lags behind by up to 0.1. That is why the test
    // allows 0.11 for it.
    static Routine Count(float& seconds) {
        for (;; seconds += 0.1f) co_await Seconds(0.1);
    }
    float Tweened() const { return tween; }
    void SetTweened(float seconds) { tween = seconds; }

    float updates = 0, routine = 0, tween = 0;
};
ENGINE_COMPONENT(Clocks);

TEST(Time, UiFollowsRealTimeAndAllElseGameTime) {
    TemporaryFolder content;
    content.Write("clips/Grow.xml", R"(<clip><node name="Bar" scale="0: 0, 100: 100" ease="Linear"/></clip>)");
    content.Write("unit/slime.txt", "page slime.texture 1 1\nbody 0 0 1 1 1 1 0 0 0.5 0.5 1 0 0 0 0");
    // The length is in milliseconds, so these 100 seconds don't run out during the test.
    content.Write("unit/slime.scml", R"(<any scml_version="1.0"><entity name="big">
        <animation name="hop" length="100000"><mainline><key/></mainline></animation></entity></any>)");
    content.Write("templates/Thing.xml", R"(
        <template>
          <Clocks/><Animator><states for="Grow" clip="Grow" starts="true"/></Animator>
          <FigureRenderer data="unit/slime.scml/slime_big_SkeletonData" animation="hop"/>
          <node name="Bar"/>
        </template>)");
    // The 30 frames of 1/30 second below make one real second: at scale 4 that is 4 seconds of
    // game time, but still 1 below a canvas.
    struct {
        float scale;
        float seconds;  // of game time
    } const cases[] = {{1, 1}, {4, 4}, {0, 0}};
    for (const auto& [scale, seconds] : cases) {
        for (const bool isUi : {false, true}) {
            SCOPED_TRACE(testing::Message() << "scale " << scale << (isUi ? " below a canvas" : " in the world"));
            App app({.contentFolder = content.Path()});
            Time::SetStep(1 / 60.0f);
            SceneObject& parent = SceneObject::Create();
            if (isUi) parent.Add<Canvas>();
            // Menu stands in between, so the canvas must be found beyond the direct parent.
            const SceneObject& thing = Instantiate(Template::Require("Thing"), &SceneObject::Create("Menu", &parent));
            // This frame runs before the scale is set; its 1/60 second, about 0.017, fits into the
            // tolerance of 0.03.
            app.Step(1 / 60.0f);
            Time::SetScale(scale);
            for (int frame = 0; frame < 30; ++frame) app.Step(1 / 30.0f);

            const float expected = isUi ? 1 : seconds;
            const auto& clocks = thing.Require<Clocks>();
            EXPECT_NEAR(clocks.updates, expected, 0.03f);
            EXPECT_NEAR(clocks.routine, expected, 0.11f);
            EXPECT_NEAR(clocks.tween, expected, 0.03f);
            EXPECT_NEAR(thing.LocalPosition().x, expected, 0.03f) << "a part of a sequence";
            EXPECT_NEAR(thing.Find("Bar")->LocalScale().x, expected, 0.03f) << "a clip";
            EXPECT_NEAR(thing.Require<FigureRenderer>().State().Time(), expected * 1000, 30) << "a figure";
        }
    }
}

TEST(Time, AnObjectFollowsTheTimeOfItsPlace) {
    App app;
    SceneObject &menu = SceneObject::Create(), &window = SceneObject::Create("Window", &menu);
    const SceneObject& button = SceneObject::Create("Button", &window);
    EXPECT_FALSE(button.FollowsRealTime());
    // The button exists before the canvas does, and later only its parent moves. Its answer must
    // follow both changes, so it can't be settled when the object is made.
    menu.Add<Canvas>();
    EXPECT_TRUE(button.FollowsRealTime());
    window.SetParent(nullptr);
    EXPECT_FALSE(button.FollowsRealTime());
    window.SetParent(&menu);
    EXPECT_TRUE(button.FollowsRealTime());
}

TEST(Time, APauseByTheFingerTakesEffectAtOnce) {
    App app;
    const Clocks& clocks = SceneObject::Create().Add<Clocks>();
    app.Step(0.25f);
    // The scale set here has to count for the very next step; otherwise the clocks would read 0.5.
    Touches::Pressed().Add([](Touch&) { Time::SetScale(0); });
    Touches::Press(0, {1, 1});
    app.Step(0.25f);
    EXPECT_EQ(clocks.updates, 0.25f);
    EXPECT_EQ(clocks.tween, 0.25f);
    EXPECT_EQ(Time::Now(), 0.25);
}

}  // namespace
}  // namespace Engine
