/*
 * Checks how SCML projects are read and how a pose is sampled from them at a given time. The
 * helpers build a small project as text, pass it through the binary form and sample the first
 * animation of the first entity, so a test needs to state only the keys and the expected result.
 * Times are in milliseconds. The last tests feed in wrong references and damaged bytes, which have
 * to end in an exception or in a project that can be sampled.
 */
#include "engine/animation/ScmlPose.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/animation/ScmlBinary.h"
#include "engine/base/Random.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// The ids have gaps on purpose. A loaded project refers to files by their index, so head.png is 0,
// angry.png with id 4 is 1, and the sound is 2. Mixing up ids and indices would therefore show.
constexpr const char* Files = R"(
    <folder id="3">
      <file id="0" name="head.png" width="10" height="20" pivot_x="0.5" pivot_y="0"/>
      <file id="4" name="angry.png" width="12" height="20" pivot_x="0.25" pivot_y="0"/>
      <file id="5" name="crack.ogg" type="sound"/>
    </folder>)";

std::string Xml(const std::string& entities) {
    return fmt::format("<any scml_version='1.0'>{}{}</any>", Files, entities);
}

// Reads the project from XML, and then from its binary form, which has to have the same content.
ScmlProject Project(const std::string& entities) {
    // Parse takes both forms, so an error in either reader or in the binary writer shows up in the
    // tests that use this helper.
    return ScmlProject::Parse(ToBinaryScml(ScmlProject::Parse(Xml(entities))));
}

// An animation of 200 ms with one sprite, which has keys at 0 and 100 ms.
ScmlProject TwoKeys(const std::string& first, const std::string& second, const std::string& keyAttributes = "",
                    const std::string& animationAttributes = "") {
    // The numbers follow the order of the arguments, not of the text: {3} goes to the animation,
    // {2} to the first key, where spin and curve type govern the way to the second key, and {0}
    // and {1} to the two objects.
    return Project(fmt::format(R"(
        <entity name="e"><animation name="a" length="200" {3}>
          <mainline><key><object_ref timeline="0" key="0"/></key>
                    <key time="100"><object_ref timeline="0" key="1"/></key></mainline>
          <timeline><key {2}><object folder="3" file="0" {0}/></key>
                    <key time="100"><object folder="3" file="0" {1}/></key></timeline>
        </animation></entity>)",
                               first, second, keyAttributes, animationAttributes));
}

// With no shown files given, each object keeps the file of its own key.
ScmlPose PoseAt(const ScmlProject& project, float time, ScmlPose::ShownFiles shown = {}) {
    ScmlPose pose;
    pose.Sample(project, project.entities[0].animations[0], time, shown);
    return pose;
}

TEST(ScmlPoseTest, RotatesInTheDirectionOfTheSpin) {
    const struct {
        const char* spin;
        // The angles are not wrapped: with spin 1, 350 to 10 runs on to 370 and is 360 half way.
        // With spin -1, 10 to 350 runs down to -10 and is 0 half way. Spin 0 keeps the first angle
        // until the next key.
        float from, to, atHalf;
    } cases[] = {{"1", 350, 10, 360}, {"-1", 10, 350, 0}, {"1", 10, 350, 180}, {"-1", 350, 10, 180}, {"0", 30, 90, 30}};
    for (const auto& [spin, from, to, atHalf] : cases) {
        const auto project =
            TwoKeys(fmt::format("angle='{}'", from), fmt::format("angle='{}'", to), fmt::format("spin='{}'", spin));
        EXPECT_EQ(PoseAt(project, 50).sprites.at(0).transform.angle, atHalf) << spin << ' ' << from << ' ' << to;
    }
}

TEST(ScmlPoseTest, GoesBackToTheFirstKeyOnlyInALoop) {
    // 150 ms is half way from the key at 100 to the end at 200, where a loop is back at the first
    // key, so x is half way from 40 to 0. Without a loop the last key holds.
    EXPECT_EQ(PoseAt(TwoKeys("x='0'", "x='40'"), 150).sprites.at(0).transform.position.x, 20);
    EXPECT_EQ(PoseAt(TwoKeys("x='0'", "x='40'", "", "looping='false'"), 150).sprites.at(0).transform.position.x, 40);
    // At the start it is still between the last key and the first.
    const auto late = Project(R"(
        <entity name="e"><animation name="a" length="200">
          <mainline><key><object_ref timeline="0" key="1"/></key></mainline>
          <timeline><key time="50"><object folder="3" file="0" x="0"/></key>
                    <key time="150"><object folder="3" file="0" x="40"/></key></timeline>
        </animation></entity>)");
    // The way from the last key to the first takes 100 ms, from 150 to 250, which is 50 in the
    // next round. Time 0 counts as 200 and lies in the middle.
    EXPECT_EQ(PoseAt(late, 0).sprites.at(0).transform.position.x, 20);
}

TEST(ScmlPoseTest, FollowsEachKindOfCurve) {
    const struct {
        const char* curve;
        // x after a quarter of the way from 0 to 100. With all control values at 0, a curve of
        // degree n gives 100 * 0.25^n, such as 6.25 for the quadratic one. The bezier curve has to
        // be solved for its parameter first: its x is 0.25 at about 0.202, where its y is about
        // 0.106.
        float atQuarter;
    } cases[] = {{"curve_type='instant'", 0},
                 {"curve_type='linear'", 25},
                 {"curve_type='quadratic' c1='0'", 6.25f},
                 {"curve_type='cubic' c1='0' c2='0'", 1.5625f},
                 {"curve_type='quartic' c1='0' c2='0' c3='0'", 0.390625f},
                 {"curve_type='quintic' c1='0' c2='0' c3='0' c4='0'", 0.09765625f},
                 {"curve_type='bezier' c1='0.5' c2='0' c3='0.5' c4='1'", 10.6f}};
    for (const auto& [curve, atQuarter] : cases) {
        EXPECT_NEAR(PoseAt(TwoKeys("x='0'", "x='100'", curve), 25).sprites.at(0).transform.position.x, atQuarter, 0.1f)
            << curve;
    }
}

TEST(ScmlPoseTest, AttachesObjectsToBonesInDrawingOrder) {
    // The references and the timelines list head before back, but their z_index turns them round.
    // The point and the box are placed in the same way as sprites, yet go into lists of their own.
    const auto project = Project(R"(
        <entity name="e"><obj_info name="hit" type="box" w="8" h="6" pivot_x="0.5"/><animation name="a" length="100">
          <mainline>
            <key><bone_ref timeline="0" key="0"/><bone_ref parent="0" timeline="1" key="0"/>
              <object_ref parent="1" timeline="2" key="0" z_index="1"/><object_ref timeline="3" key="0" z_index="0"/>
              <object_ref parent="0" timeline="4" key="0" z_index="2"/><object_ref timeline="5" key="0" z_index="3"/></key>
            <key time="50" curve_type="instant"><object_ref timeline="3" key="0"/></key>
          </mainline>
          <timeline object_type="bone"><key><bone x="100" angle="90" scale_x="2" a="0.5"/></key></timeline>
          <timeline object_type="bone"><key><bone x="10" y="5" scale_y="-1"/></key></timeline>
          <timeline name="head"><key><object folder="3" file="0" x="1" angle="30" a="0.5"/></key></timeline>
          <timeline name="back"><key><object folder="3" file="4" pivot_x="1" pivot_y="0.5"/></key></timeline>
          <timeline name="muzzle" object_type="point"><key><object x="3"/></key></timeline>
          <timeline name="hit" object_type="box"><key><object x="7"/></key></timeline>
        </animation></entity>)");
    const ScmlPose pose = PoseAt(project, 0);
    ASSERT_EQ(pose.sprites.size(), 2);
    // The key of back sets its own pivot, which wins over the 0.25 and 0 of its file. The key of
    // head sets none and gets the pivot of the file.
    EXPECT_EQ(pose.sprites[0].pivot, Vec2(1, 0.5f));
    const ScmlSprite& head = pose.sprites[1];
    EXPECT_EQ(head.pivot, Vec2(0.5f, 0));
    // The first bone scales (10, 5) to (20, 5) and turns it by 90 degrees to (-5, 20), which puts
    // the second bone at (95, 20). The x of head is doubled and turned to (0, 2) in the same way,
    // so head is at (95, 22).
    EXPECT_NEAR(head.transform.position.x, 95, 0.001f);
    EXPECT_NEAR(head.transform.position.y, 22, 0.001f);
    EXPECT_EQ(head.transform.angle, 60);  // a mirrored bone reverses the rotation
    EXPECT_EQ(head.transform.scale, Vec2(2, -1));
    // Alpha is multiplied along the chain: 0.5 of the first bone, 1 of the second and 0.5 of the
    // key.
    EXPECT_EQ(head.transform.alpha, 0.25f);
    EXPECT_EQ(pose.points.at(0).timeline->name, "muzzle");
    // The 3 is doubled by the first bone and turned upwards.
    EXPECT_NEAR(pose.points.at(0).transform.position.y, 6, 0.001f);
    // The box takes its pivot and size from obj_info, as its key has neither.
    EXPECT_EQ(pose.boxes.at(0).pivot, Vec2(0.5f, 0));
    EXPECT_EQ(project.entities[0].objects.at(pose.boxes.at(0).timeline->objectInfo).size, Vec2(8, 6));
    // From 50 ms on the second mainline key applies, and it refers only to back.
    EXPECT_EQ(PoseAt(project, 60).sprites.size(), 1);
}

TEST(ScmlPoseTest, AppliesCharacterMaps) {
    const auto project = TwoKeys("", "");
    // One entry for each file of the project, by index: the file to show in its place, or -1 for
    // none.
    const int angry[] = {1, 1, 2}, headless[] = {-1, 1, 2};
    EXPECT_EQ(PoseAt(project, 0, angry).sprites.at(0).file, 1);
    // The pivot is that of the file shown, not of the one named in the key.
    EXPECT_EQ(PoseAt(project, 0, angry).sprites.at(0).pivot, Vec2(0.25f, 0));
    EXPECT_TRUE(PoseAt(project, 0, headless).sprites.empty());
}

TEST(ScmlPoseTest, EntitiesMayContainEachOther) {
    // Each entity holds one sprite at x 1 and the other entity at x 10, so following the
    // references alone would never end.
    const std::string both = R"(
        <entity name="{0}"><animation name="a" length="100">
          <mainline><key><object_ref timeline="0" key="0"/><object_ref timeline="1" key="0"/></key></mainline>
          <timeline><key><object folder="3" file="{1}" x="1"/></key></timeline>
          <timeline object_type="entity"><key><object entity="{2}" animation="0" x="10" t="0.5"/></key></timeline>
        </animation></entity>)";
    const auto project =
        Project(fmt::format(fmt::runtime(both), "rider", 0, 1) + fmt::format(fmt::runtime(both), "horse", 4, 0));
    const ScmlPose pose = PoseAt(project, 0);
    // At least three, because the depth at which the nesting is cut off is not part of this test.
    ASSERT_GE(pose.sprites.size(), 3);
    EXPECT_EQ(pose.sprites[1].file, 1);
    // Each level adds 10: the sprites are at 1, 10 + 1 and 20 + 1.
    EXPECT_EQ(pose.sprites[1].transform.position.x, 11);
    EXPECT_EQ(pose.sprites[2].transform.position.x, 21);
}

TEST(ScmlPoseTest, ReadsSoundsEventsAndTags) {
    const auto project = Project(R"(
        <tag_list><i id="0" name="burning"/></tag_list>
        <entity name="e"><animation name="a" length="100">
          <mainline><key/></mainline>
          <eventline name="hit"><key time="60"/><key time="20"/></eventline>
          <soundline name="s"><key time="40"><object folder="3" file="5" volume="0.5" panning="-1"/></key></soundline>
          <meta><tagline><key time="30"><tag t="0"/></key><key time="50"/></tagline></meta>
        </animation></entity>)");
    const ScmlAnimation& animation = project.entities[0].animations[0];
    std::vector<std::string> cues;
    for (const ScmlCue& cue : animation.cues) cues.push_back(fmt::format("{} {} {}", cue.name, cue.time, cue.volume));
    // Events and sounds share one list, sorted by time even where the keys of a line are not. An
    // event has the volume 1.
    EXPECT_THAT(cues, ElementsAre("hit 20 1", "s 40 0.5", "hit 60 1"));
    // Before the first key of the tagline there is no list at all, so callers have to check for
    // null. A key without tags, as the one at 50, gives an empty list instead.
    EXPECT_EQ(animation.TagsAt(10), nullptr);
    EXPECT_THAT(*animation.TagsAt(30), ElementsAre("burning"));
    EXPECT_THAT(*animation.TagsAt(99), ElementsAre());
}

TEST(ScmlPoseTest, RejectsWrongReferences) {
    // The animation has a single bone timeline with a single key, so timeline 0 and key 0 exist
    // and other numbers are wrong.
    const auto key = [](const std::string& references) {
        return fmt::format(R"(<entity name="e"><animation name="a" length="1"><mainline><key>{}</key></mainline>
            <timeline object_type="bone"><key><bone/></key></timeline></animation></entity>)",
                           references);
    };
    const std::pair<std::string, const char*> cases[] = {
        {key("<object_ref timeline='7' key='0'/>"), "there is no timeline 7"},
        {key("<object_ref timeline='0' key='2'/>"), "timeline 0 has no key 2"},
        {key("<bone_ref timeline='0' key='0' parent='0'/>"), "there is no bone 0 yet"},
        {"<entity name='e'><character_map name='m'><map folder='3' file='9'/></character_map></entity>",
         "folder 3 has no file 9"},
        {"<entity name='e'><animation name='a'/></entity>", "e, a: the mainline is empty"},
        {"<entity name='e'><animation name='a' length='nan'><mainline><key/></mainline></animation></entity>", "nan"},
        {R"(<entity name="e"><animation name="a"><mainline><key/></mainline><timeline object_type="entity"><key>
            <object entity="-1"/></key></timeline></animation></entity>)",
         "there is no entity -1"},
    };
    for (const auto& [text, message] : cases) {
        EXPECT_THAT([&] { Project(text); }, ThrowsMessage<std::exception>(HasSubstr(message)));
    }
}

// Damaged files are rejected, or give projects with other numbers that can be played.
TEST(ScmlPoseTest, NeverReadsOutsideOfADamagedProject) {
    // Has bones, sprites, a sound, a character map and an entity that contains itself, so that a
    // changed byte can hit many kinds of reference.
    const std::string intact = ToBinaryScml(ScmlProject::Parse(Xml(R"(
        <entity name="e"><obj_info name="hit" type="box"/>
          <character_map name="m"><map folder="3" file="0" target_folder="3" target_file="4"/></character_map>
          <animation name="a" length="100">
            <mainline><key><bone_ref timeline="0" key="0"/><object_ref parent="0" timeline="1" key="1"/>
              <object_ref timeline="2" key="0"/></key></mainline>
            <timeline object_type="bone"><key><bone x="1.5"/></key></timeline>
            <timeline><key><object folder="3" file="0"/></key><key time="50"><object folder="3" file="4"/></key></timeline>
            <timeline object_type="entity"><key><object entity="0" animation="0"/></key></timeline>
            <soundline name="s"><key><object folder="3" file="5"/></key></soundline>
          </animation></entity>)")));
    // A fixed seed, so that a failure can be repeated.
    Random random(1);
    int readable = 0;
    for (int i = 0; i < 20000; ++i) {
        std::string file = intact;
        file[random.Next(static_cast<int>(file.size()))] = static_cast<char>(random.Next(256));
        // Every fourth file is also cut off at a random length.
        if (i % 4 == 0) file.resize(random.Next(static_cast<int>(file.size())));
        try {
            const ScmlProject project = ScmlProject::Parse(file);
            ++readable;
            for (const ScmlEntity& entity : project.entities) {
                ScmlSkins skins;
                for (const ScmlCharacterMap& map : entity.characterMaps) skins.Apply(project, map);
                for (const ScmlAnimation& animation : entity.animations) {
                    // Sampling is what follows the references, so a wrong index that Parse let
                    // through would be used here.
                    ScmlPose().Sample(project, animation, animation.length / 2, skins.Shown());
                }
            }
        } catch (const std::exception&) {
        }
    }
    // If nearly all files were rejected, the sampling above would hardly be tested.
    EXPECT_GT(readable, 100);
}

}  // namespace
}  // namespace Engine
