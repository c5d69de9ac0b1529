/*
 * Checks the animator, which plays clips on an object and its children, calls operations of
 * components at given times and moves between states. The fixture writes clips and a template into
 * a temporary folder, makes the object from them and advances time with app_.Step. Two helper
 * components let a test run its own code in the middle of a step, when a clip calls an operation
 * or hides an object. The last test needs no object: it runs the content check over faulty files
 * and compares the messages.
 */
#include "engine/clips/Animator.h"

#include <gmock/gmock.h>

#include <cmath>
#include <functional>
#include <limits>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/ContentCheck.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// Records its position when a clip calls it.
struct Bell : Component {
    // Clips find the operations under these names, as in call="Bell.Ring".
    void Fields(FieldReader& f) override { f.Operation("Ring", &Bell::Ring).Operation("Toll", &Bell::Toll); }
    void Ring() { Hear("ring"); }
    void Toll() { Hear("toll"); }
    void Hear(const std::string& sound) {
        // Rounded to whole numbers, so that small errors of the float position do not matter to
        // the tests.
        heard.push_back(sound + " at " + std::to_string(std::lround(Object().LocalPosition().x)));
        // Comes last, after the call has been recorded, because the function may stop the animator
        // or destroy this object.
        if (then) then();
    }
    std::vector<std::string> heard;
    std::function<void()> then;
};
ENGINE_COMPONENT(Bell);

// Runs a function as soon as its object is hidden, which a clip can do while it is still setting
// other properties.
struct Tripwire : Component {
    void OnDisable() override {
        if (then) then();
    }
    std::function<void()> then;
};
ENGINE_COMPONENT(Tripwire);

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        // The clip moves 10 units in 0.1 s. Its events are written in the wrong order on purpose,
        // as they have to be called by time.
        WriteClip("walk", R"(
            <clip loop="true">
              <node position="0: 0 0, 0.1: 10 0" ease="Linear"/>
              <event time="0.1" call="Bell.Toll"/>
              <event time="0.05" call="Bell.Ring"/>
            </clip>)");
        // Starts at 50, which walk never reaches, so x tells which of the two is playing.
        WriteClip("jump", R"(<clip><node position="0: 50 0, 1: 60 0" ease="Linear"/></clip>)");
        // Changes only the scale, so it can run next to a clip that moves the object.
        WriteClip("grow", R"(<clip><node scale="0: 1, 1: 2" ease="Linear"/></clip>)");
    }

    void WriteClip(const std::string& name, const std::string& text) const {
        content_.Write("clips/" + name + ".xml", text);
    }
    Animator& Make(const std::string& text) const {
        content_.Write("templates/Thing.xml", text);
        return Instantiate(Template::Require("Thing")).Require<Animator>();
    }

    // Has to stay before the app, which takes its path from it and has to be gone before the
    // folder is removed.
    TemporaryFolder content_;
    App app_{{.contentFolder = content_.Path()}};
};

TEST_F(AnimatorTest, AnimatesAllProperties) {
    content_.Write("coins.txt", R"(page coins.texture 20 10
        back 0 0 10 10 10 10 0 0 0.5 0.5 1 0 0 0 0
        face 10 0 10 10 10 10 0 0 0.5 0.5 1 0 0 0 0)");
    // Box appears twice because one object may be animated by several nodes. Star uses the long
    // form of alpha, in which a key can have an ease of its own.
    WriteClip("all", R"(
        <clip>
          <node position="0: 0 0, 1: 10 20" rotation="0: 0, 1: 720" ease="Linear"/>
          <node name="Box" scale="0: 1, 1: 2 3" alpha="0: 1, 1: 0" ease="Linear"/>
          <node name="Box" anchoredPosition="0: 0 0, 1: 4 0" size="0: 5 5, 1: 7 9" ease="Linear"/>
          <node name="Box/Light" active="0: true, 0.5: false, 1: true"/>
          <node name="Box/Picture" color="0: #000000, 1: #FF0000" ease="Linear"/>
          <node name="Star" sprite="0: coins/back, 0.5: coins/face">
            <alpha for="0" value="0"/>
            <alpha for="0.5" value="1" ease="InQuad"/>
          </node>
        </clip>)");
    SceneObject& object = Make(R"(
        <template position="7 7 3">
          <Animator states="All: all"/>
          <node name="Box">
            <CanvasGroup/>
            <RectTransform anchorMin="0 0" anchorMax="0 0"/>
            <node name="Light"/>
            <node name="Picture"><Image/></node>
          </node>
          <node name="Star"><SpriteRenderer color="#00FF00"/></node>
        </template>)")
                              .Object();
    const SceneObject& box = *object.Find("Box");
    const SceneObject& light = *object.Find("Box/Light");

    object.Require<Animator>().Play("All");
    // Play applies the first keys at once, before any step. The clip gives only x and y, so the z
    // of 3 from the template stays.
    EXPECT_EQ(object.LocalPosition(), Vec3(0, 0, 3));
    app_.Step(0.25f);
    EXPECT_EQ(object.LocalPosition(), Vec3(2.5f, 5, 3));
    // A quarter of 720 degrees. The sign is dropped, as 180 and -180 are the same rotation.
    EXPECT_NEAR(std::abs(DegreesOf(object.LocalRotation())), 180, 0.01f);
    // The single 1 of the first key stands for both axes, which go to 2 and 3. The depth stays 1.
    EXPECT_EQ(box.LocalScale(), Vec3(1.25f, 1.5f, 1));
    EXPECT_EQ(box.Require<CanvasGroup>().Alpha(), 0.75f);
    EXPECT_EQ(box.GetRectTransform().AnchoredPosition(), Vec2(1, 0));
    EXPECT_EQ(box.GetRectTransform().Size(), Vec2(5.5f, 6));
    EXPECT_TRUE(light.IsActive());
    EXPECT_EQ(box.Part<Image>("Picture").GetColor(), (Color{0.25f, 0, 0, 1}));
    const SpriteRenderer& star = object.Part<SpriteRenderer>("Star");
    // Half of the way to the key at 0.5 s, squared by InQuad, gives 0.25. Only alpha changes, and
    // the green of the template remains.
    EXPECT_EQ(star.GetColor(), (Color{0, 1, 0, 0.25f}));
    EXPECT_EQ(star.GetSprite()->name, "back");
    // Now at 0.55 s. Visibility and sprites are not blended but switch at their key at 0.5 s.
    app_.Step(0.3f);
    EXPECT_FALSE(light.IsActive());
    EXPECT_EQ(star.GetSprite()->name, "face");
    app_.Step(0.3f);
    // Goes past the end at 1 s, where the last keys still have to be applied and then hold.
    app_.Step(0.3f);
    EXPECT_TRUE(light.IsActive());
    EXPECT_EQ(object.LocalPosition(), Vec3(10, 20, 3));
}

TEST_F(AnimatorTest, CallsOperationsInTheOrderOfTheirTimes) {
    Animator& animator = Make(R"(<template><Animator states="Walk: walk"/><Bell/></template>)");
    animator.Play("Walk");
    app_.Step(0.26f);
    // One step covers two and a half rounds. Each operation sees the position at its own time and
    // not that at the end of the step, and the one at 0.1 s still sees 10 and not the start of the
    // next round.
    EXPECT_THAT(animator.Object().Require<Bell>().heard,
                ElementsAre("ring at 5", "toll at 10", "ring at 5", "toll at 10", "ring at 5"));
    // 0.26 s is 0.06 s into the third round.
    EXPECT_NEAR(animator.Object().LocalPosition().x, 6, 0.01f);
    animator.SetSpeed(std::numeric_limits<float>::infinity());
    app_.Step(0.1f);  // must not loop forever
}

TEST_F(AnimatorTest, CanBeStoppedByAnOperation) {
    Animator& animator = Make(R"(<template><Animator states="Walk: walk, Jump: jump"/><Bell/></template>)");
    SceneObject& object = animator.Object();
    Bell& bell = object.Require<Bell>();
    const struct {
        std::function<void()> then;
        float x;
    } cases[] = {
        {[&] { animator.Play("Jump"); }, 50},
        {[&] { animator.SetEnabled(false); }, 5},
        {[&] { object.SetActive(false); }, 5},
        {[&] { DestroyNow(object); }, 5},
    };
    for (const auto& [then, x] : cases) {
        // Undoes what the case before has switched off.
        animator.SetEnabled(true);
        object.SetActive(true);
        int calls = 0;
        float stoppedAt = 0;
        bell.then = [&, &then = then] {
            ++calls;
            then();
            stoppedAt = object.LocalPosition().x;
        };
        animator.Play("Walk");
        app_.Step(0.3f);
        // The step is long enough for six calls, so a single one shows that the rest of the step
        // was dropped.
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(stoppedAt, x);
    }
}

TEST_F(AnimatorTest, CanPlayAnotherStateWhenItHidesAnObject) {
    // Wire comes first, so the change of state happens while scale and position of this clip are
    // still to be set.
    WriteClip("vanish", R"(
        <clip>
          <node name="Wire" active="0: true, 0.1: false"/>
          <node scale="0: 1, 0.1: 2" position="0: 0 0, 0.1: 10 0"/>
        </clip>)");
    Animator& animator = Make(R"(
        <template>
          <Animator states="Vanish: vanish, Jump: jump"/>
          <node name="Wire"><Tripwire/></node>
        </template>)");
    animator.Part<Tripwire>("Wire").then = [&] { animator.Play("Jump"); };
    animator.Play("Vanish");
    app_.Step(0.3f);
    // Shows the start of Jump: neither the position of the old clip, which would be 10, nor the
    // rest of the step has been applied to it.
    EXPECT_EQ(animator.Object().LocalPosition().x, 50);
    app_.Step(0.1f);
    EXPECT_NEAR(animator.Object().LocalPosition().x, 51, 0.01f);
}

TEST_F(AnimatorTest, GoesFromStateToState) {
    WriteClip("hop", R"(<clip><node position="0: 0 0, 0.1: 10 0" ease="Linear"/></clip>)");
    Animator& animator = Make(R"(
        <template>
          <Animator>
            <states for="Idle" clip="grow" layer="1" starts="true"/>
            <states for="Hop" clip="hop" speed="0.5" next="Jump"/>
            <states for="Jump" clip="jump" speed="2" when="open"/>
            <states for="Land" clip="hop" when="!open"/>
          </Animator>
        </template>)");
    const SceneObject& object = animator.Object();
    // The clip takes 0.1 s, and at half speed 0.2 s. The prototype knows this without having
    // played anything.
    EXPECT_EQ(Template::Require("Thing").Prototype().Require<Animator>().States().At("Hop").Length(), 0.2f);
    const auto step = [&](float seconds) {
        app_.Step(seconds);
        return object.LocalPosition().x;
    };

    animator.Play("Hop");
    // Hop takes 0.2 s, and the remaining 0.1 s goes to Jump, which moves 20 units per second at
    // double speed: 50 + 2.
    EXPECT_NEAR(step(0.3f), 52, 0.01f);
    // Idle started by itself and runs on its own layer, untouched by Play.
    EXPECT_NEAR(object.LocalScale().x, 1.3f, 0.001f);

    animator.SetBool("open", false);
    animator.SetBool("open", true);
    // The change to true starts Jump again from 50. Had it gone on, x would be 54.
    EXPECT_NEAR(step(0.1f), 52, 0.01f);
    animator.SetBool("open", true);
    // Setting the value it already has changes nothing, so Jump goes on.
    EXPECT_NEAR(step(0.1f), 54, 0.01f);
    animator.SetSpeed(0);
    EXPECT_NEAR(step(0.1f), 54, 0.01f);
    animator.SetSpeed(0.5f);
    // The speed of the animator multiplies that of the state: 0.1 s * 0.5 * 2 is 0.1 s of the
    // clip, or 1 unit.
    EXPECT_NEAR(step(0.1f), 55, 0.01f);
    animator.SetBool("open", false);
    // Land plays the clip of Hop at its normal speed, halved by the animator: 0.05 s, or 5 units.
    EXPECT_NEAR(step(0.1f), 5, 0.01f);

    animator.Object().SetActive(false);
    animator.Object().SetActive(true);
    // Hiding and showing the object restarts the state marked with starts, while Land goes on from
    // 5 to 10.
    EXPECT_EQ(object.LocalScale().x, 1);
    EXPECT_NEAR(step(0.1f), 10, 0.01f);
}

TEST_F(AnimatorTest, ReportsErrorsWithFileAndLine) {
    // No template uses this clip, yet its errors are found, since they can be seen in the clip
    // alone.
    WriteClip("wrong", R"(<clip>
        <node siz="0: 1"/>
        <node scale="0: big"/>
        <node scale="0: 1, 0.2: 2, 0.1: 1"/>
        <node scale="0: 1" ease="OutBak"/>
        <event at="1" call="Bell.Ring"/>
      </clip>)");
    // These names can be checked only against the object of a template that plays the clip, so
    // their messages give the line in the template and then the line in the clip.
    WriteClip("lost", R"(<clip>
        <node name="Boxx" scale="0: 1"/>
        <node name="Box" alpha="0: 1"/>
        <event time="1" call="Bell.Rin"/>
      </clip>)");
    content_.Write("templates/Thing.xml", R"(<template>
        <Animator states="Lost: lost"/><Bell/><node name="Box"/>
      </template>)");
    content_.Write("templates/Other.xml", R"(<template>
        <Animator><states for="Walk" clip="jump" next="Jum"/></Animator>
      </template>)");
    // The Animator is on the second line of the template, as the raw string begins with the
    // template tag.
    const std::string thing = "content/templates/Thing.xml:2: content/clips/lost.xml:";
    EXPECT_THAT(
        ContentCheck().Run(),
        ElementsAre(StartsWith("content/clips/wrong.xml:2: siz: there is no property 'siz'; nearest: size"),
                    StartsWith("content/clips/wrong.xml:3: scale: "),
                    "content/clips/wrong.xml:4: scale: the times must start at 0 or later and increase",
                    StartsWith("content/clips/wrong.xml:5: scale: there is no value 'OutBak'; nearest: OutBack"),
                    StartsWith("content/clips/wrong.xml:6: event has no field 'at'"),
                    "content/templates/Other.xml:2: Animator.states: there is no state 'Jum'; nearest: Walk",
                    thing + "2: there is no object 'Boxx'; nearest: Box",
                    StartsWith(thing + "3: 'Box' has no 'alpha'; it has active"),
                    thing + "4: 'Thing' has no operation 'Bell.Rin'"));
}

}  // namespace
}  // namespace Engine
