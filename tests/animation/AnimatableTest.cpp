/*
 * Tests Animatable on a small wolf that the fixture writes to a temporary content folder as an
 * atlas list and an SCML file. Make builds the figure below a parent object, and the tests then
 * play, pause, mirror, fade or clear it while they step the app. Tests of AnimatableTest run for
 * both kinds of figure, those of SkeletonTest for the skeleton alone. The expected counts follow
 * from the animation length of half a second, divided by the speed.
 */
#include "animation/Animatable.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "animation/scml/ScmlBehaviour.h"
#include "engine/App.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "shell/utils/TweenHelper.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

// A wolf with character maps for a red head and a helmet.
constexpr const char* Wolf = R"(
    <any scml_version="1.0">
      <folder id="0"><file id="0" name="head.png" width="20" height="20"/><file id="1" name="red.png" width="20" height="20"/>
                     <file id="2" name="tail.png" width="20" height="20"/><file id="3" name="helmet.png" width="20" height="20"/></folder>
      <entity name="wolf">
        <character_map name="default_generated_tail"><map folder="0" file="2"/></character_map>
        <character_map name="red"><map folder="0" file="0" target_folder="0" target_file="1"/></character_map>
        <character_map name="helmet"><map folder="0" file="0" target_folder="0" target_file="3"/></character_map>
        {}
      </entity>
    </any>)";

// An animation of 500 ms in which nothing moves: the head stands at x 100, the tail at the origin.
// Since the head is off the origin, mirroring changes the bounds.
std::string Animation(const std::string& name) {
    return fmt::format(R"(<animation name="{}" length="500"><mainline><key>
        <object_ref timeline="0" key="0"/><object_ref timeline="1" key="0"/></key></mainline>
        <timeline><key><object folder="0" file="0" x="100"/></key></timeline>
        <timeline><key><object folder="0" file="2"/></key></timeline></animation>)",
                       name);
}

// The parameter is true for a figure made of scene objects and false for a skeleton.
class AnimatableTest : public testing::TestWithParam<bool> {
protected:
    AnimatableTest() {
        std::string list = "page wolf.texture 80 20\n";
        // Places the four 20 by 20 images side by side on the 80 by 20 page, at x 0, 20, 40 and
        // 60.
        for (int i = 0; const char* name : {"head", "helmet", "red", "tail"}) {
            list += fmt::format("{} {} 0 20 20 20 20 0 0 0.5 0.5 2 0 0 0 0\n", name, 20 * i++);
        }
        content.Write("unit/wolf.txt", list);
        // Idle comes last, so a test that finds it playing shows that it was chosen by name and
        // not by position.
        Write(Animation("attack") + Animation("walk") + Animation("idle"));
        Animatable::usesSpriteAnimation = GetParam();
    }
    // The flag is static, so without the reset it would carry over into tests outside this
    // fixture.
    ~AnimatableTest() override { Animatable::usesSpriteAnimation = false; }

    void Write(const std::string& animations) const {
        content.Write("unit/wolf.scml", fmt::format(fmt::runtime(Wolf), animations));
    }
    Animatable& Make(bool playIdle = true) {
        animatable.Init2D(parent, "unit/wolf.scml/wolf", "unit/wolf.scml/wolf_wolf_SkeletonData", playIdle);
        return animatable;
    }

    // The order matters: the app takes the path of the folder, so the folder must be created
    // before it and outlive it. The figure comes last and is destroyed first.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::SceneObject& parent = Engine::SceneObject::Create("parent");
    Engine::CapturedLog log;
    Animatable animatable;
};

// Runs each test with a skeleton and with parts that are scene objects.
INSTANTIATE_TEST_SUITE_P(Kinds, AnimatableTest, testing::Bool());

// At speed 2 the attack takes 0.25 s, so it ends within the step of 0.3 s and the queued walk
// takes over. The file has no "howl", and asking for it must leave the attack running. The
// duration is reported as 0.5 s, whatever the current speed.
TEST_P(AnimatableTest, PlaysAndQueuesAnimationsAndReportsTheirEnds) {
    Make();
    std::vector<std::string> finished;
    animatable.AnimationFinished.Add([&](const std::string& name) { finished.push_back(name); });
    animatable.PlayAnimation("attack", 2, false);
    animatable.PlayAnimation("howl", true);
    animatable.QueueAnimation("walk", true);
    EXPECT_FALSE(animatable.IsAnimationQueueEmpty());
    EXPECT_EQ(animatable.GetCurrentAnimationName(), "attack");
    EXPECT_FALSE(animatable.IsCurrentAnimationLooping());
    EXPECT_EQ(animatable.GetAnimationDuration("walk"), 0.5f);
    app.Step(0.3f);
    EXPECT_THAT(finished, ElementsAre("attack"));
    EXPECT_EQ(animatable.GetCurrentAnimationName(), "walk");
    EXPECT_TRUE(animatable.IsAnimationQueueEmpty());
}

TEST_P(AnimatableTest, RepeatedPausesKeepTheSpeed) {
    Make();
    animatable.PlayAnimation("walk", 1, true);
    animatable.Pause();
    animatable.Pause();
    int loops = 0;
    animatable.AnimationFinished.Add([&](const std::string&) { ++loops; });
    app.Step(0.3f);
    app.Step(0.3f);
    EXPECT_EQ(loops, 0);
    animatable.UnPause();
    animatable.UnPause();
    app.Step(0.3f);
    app.Step(0.3f);
    EXPECT_EQ(loops, 1);
}

// Starting an animation or setting a speed must not end the pause, yet the new speed has to hold
// afterwards. At speed 4 a loop takes 0.125 s, so 0.3 s contain two ends; at speed 2 there would
// be just one.
TEST_P(AnimatableTest, StaysPausedWhenAnimationOrSpeedChange) {
    Make().Pause();
    int loops = 0;
    animatable.AnimationFinished.Add([&](const std::string&) { ++loops; });
    animatable.PlayAnimation("walk", 2, true);
    animatable.SetAnimationSpeed(4);
    app.Step(0.3f);
    app.Step(0.3f);
    EXPECT_EQ(loops, 0);
    animatable.UnPause();
    app.Step(0.3f);
    EXPECT_EQ(loops, 2);
}

// This happens when a unit dies at the end of an animation and its pooled object is reused at once.
TEST_P(AnimatableTest, CanBeRecreatedWhenAnAnimationEnds) {
    Make().PlayAnimation("attack", 4, true);
    app.Step(0.01f);
    std::vector<std::string> finished;
    // The handler replaces the figure while its end is still being reported. A loop at speed 4
    // takes 0.125 s, so the old figure would end twice within the step. One report and one child
    // show that it is gone and that the new one has taken its place.
    animatable.AnimationFinished.Add([&](const std::string& name) {
        finished.push_back(name);
        animatable.Clear();
        Make();
    });
    app.Step(0.3f);
    EXPECT_THAT(finished, ElementsAre("attack"));
    EXPECT_EQ(parent.Children().size(), 1);
}

// The loops would add up to 0.8 s and pass the end at 0.5 s. With the restart after 0.4 s, neither
// half gets that far.
TEST_P(AnimatableTest, RestartsTheAnimation) {
    Make().PlayAnimation("walk", true);
    int loops = 0;
    animatable.AnimationFinished.Add([&](const std::string&) { ++loops; });
    for (int i = 0; i < 4; ++i) app.Step(0.1f);
    animatable.ResetProgress();
    for (int i = 0; i < 4; ++i) app.Step(0.1f);
    EXPECT_EQ(loops, 0);
}

// Mirroring at the origin swaps the edges and their signs: edges at 90 and 110, for instance,
// become -110 and -90. Flipping back must restore the old right edge.
TEST_P(AnimatableTest, IsMirroredAtItsPosition) {
    Make();
    const float leftEdge = animatable.Bounds().min.x, rightEdge = animatable.Bounds().max.x;
    animatable.SetFlipX(true);
    app.Step(0.01f);
    EXPECT_NEAR(animatable.Bounds().min.x, -rightEdge, 0.01f);
    EXPECT_NEAR(animatable.Bounds().max.x, -leftEdge, 0.01f);
    animatable.SetFlipX(false);
    app.Step(0.01f);
    EXPECT_NEAR(animatable.Bounds().max.x, rightEdge, 0.01f);
}

TEST_P(AnimatableTest, FadesAndCanBeCleared) {
    Make();
    // Reads the alpha from the kind of figure that exists: the parts if there are some, otherwise
    // the skeleton.
    const auto alpha = [&] {
        auto* parts = animatable.MaybeGetSpriter();
        return parts ? parts->Alpha() : animatable.MaybeGetSpine2D()->GetColor().a;
    };
    EXPECT_TRUE(TweenHelper::FadeTo(animatable, 0.5f, 0, 0.2f, 0));
    app.Step(0.1f);
    // After 0.1 s the parts are still below 0.5 and the skeleton isn't. Later both must rest at
    // exactly 0.5.
    EXPECT_EQ(alpha() < 0.5f, GetParam()) << "only figures of scene objects begin with another alpha";
    for (int i = 0; i < 3; ++i) app.Step(0.1f);
    EXPECT_EQ(alpha(), 0.5f);
    animatable.Clear();
    app.Step(0.01f);
    EXPECT_THAT(parent.Children(), testing::IsEmpty());
    // A cleared Animatable can still be called: it gives no tween, a placeholder name and an empty
    // animation name.
    EXPECT_FALSE(TweenHelper::FadeOut(animatable).has_value());
    EXPECT_EQ(animatable.Name(), "<unknown>");
    EXPECT_EQ(animatable.GetCurrentAnimationName(), "");
}

using SkeletonTest = AnimatableTest;
// The alias gives these tests a suite name of their own, so they run with false alone. Several of
// them use MaybeGetSpine2D without a check, and so need a skeleton.
INSTANTIATE_TEST_SUITE_P(Kinds, SkeletonTest, testing::Values(false));

TEST_P(SkeletonTest, LaterCharacterMapsTakePrecedence) {
    Make();
    // Lists the file names of the sprites in the current pose, which refers to files by index.
    const auto shown = [&] {
        std::vector<std::string> files;
        for (const auto& sprite : animatable.MaybeGetSpine2D()->Pose().sprites) {
            files.push_back(animatable.MaybeGetSpine2D()->Data()->Project().files[sprite.file].name);
        }
        return files;
    };
    EXPECT_THAT(shown(), ElementsAre("head.png"));  // the default character map hides its tail
    // "red" and "helmet" both replace the head, and the later one wins. The file has no "crown",
    // which is ignored, and the tail stays hidden although the list doesn't name the default map.
    animatable.ApplyCharacterMapsInstantly({"red", "helmet", "crown"});
    EXPECT_THAT(shown(), ElementsAre("helmet.png"));
}

// Pooled units and closed popups are inactive while they are set up.
TEST_P(SkeletonTest, KeepsChangesThatWereMadeWhileInactive) {
    // Becoming active must neither bring back the idle animation that Make has started nor forget
    // the character map that hides the tail.
    parent.SetActive(false);
    Make().PlayAnimation("attack", false);
    parent.SetActive(true);
    EXPECT_EQ(animatable.GetCurrentAnimationName(), "attack");
    EXPECT_EQ(animatable.MaybeGetSpine2D()->Pose().sprites.size(), 1);  // the tail is still hidden
}

TEST_P(SkeletonTest, ChoosesAnIdleAnimation) {
    EXPECT_EQ(Make().GetCurrentAnimationName(), "idle");
    animatable.Clear();

    // The cases are one animation, which is used without a warning; two without an idle one, where
    // the first is taken with a warning; and none, which gives a warning and the name "argh".
    const struct {
        std::string animations, idle, log;
    } cases[] = {
        {Animation("attack"), "attack", "Using animation attack\n"},
        {Animation("attack") + Animation("die"), "attack",
         "Idle animation is not found, fallback using first animation in skeletonData,consider adding animation name "
         "to supported animation list\nUsing animation attack\n"},
        {"", "argh",
         "Idle animation is not found, fallback using first animation in skeletonData,consider adding animation name "
         "to supported animation list\n"},
    };
    for (const auto& [animations, idle, logged] : cases) {
        // Parsed straight from the text, so the cases need no files and no figure.
        const auto project = Engine::ScmlProject::Parse(fmt::format(fmt::runtime(Wolf), animations));
        EXPECT_EQ(Animatable::GetSuitableIdleAnimationName(project.entities[0]), idle);
        // Each case is compared with its own messages, so Take has to empty the log every time.
        EXPECT_EQ(log.Take(), logged);
    }
}

// In the UI the figure is set up below a canvas with InitUi. It plays idle as elsewhere, but a
// call that needs a material or world bounds throws a logic_error.
TEST_P(SkeletonTest, HasNoMaterialInTheUi) {
    parent.Add<Engine::Canvas>();
    animatable.InitUi(parent, "", "", "unit/wolf.scml/wolf_wolf_SkeletonData");
    EXPECT_EQ(animatable.GetCurrentAnimationName(), "idle");
    EXPECT_THROW(animatable.SetMaterial(Engine::Material::Create("sprite")), std::logic_error);
    EXPECT_THROW(animatable.Bounds(), std::logic_error);
}

}  // namespace
}  // namespace Qarn
