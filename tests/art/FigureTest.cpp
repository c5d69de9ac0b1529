/*
 * Reads figures written as XML and checks the poses, drawings and messages that come out. The
 * fixture writes a palette, two stick drawings and a rig with one leg; Read puts a test's figure
 * beside them and returns a FigureProject. Many tests then let Poses work out an animation and
 * look at parts of a pose by index, 0 to 3 for the rig's and from 4 on for those they add.
 * ReadBack goes through binary SCML instead, to compare what the game shows with the figure.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include "art/figures/FigureProject.h"
#include "art/figures/Motion.h"
#include "art/figures/Scml.h"
#include "engine/animation/ScmlBinary.h"
#include "engine/animation/ScmlPose.h"
#include "support/TemporaryFolder.h"

namespace Art {
namespace {

class FigureTest : public testing::Test {
protected:
    FigureTest() {
        folder_.Write("art/palette",
                      "ink #000000 #000000 #000000\nred #FF0000 #FF0000 #FF0000\nblue #0000FF #0000FF #0000FF\n");
        Draw("stick", 4, 8);
        Draw("stick_red", 4, 8);
        // The leg is 5 + 4 = 9 long and the hip at 5 + 4 - 1 = 8, so the knee has to bend even at
        // time 0, when the target 2 0 is about 8.25 away. At 0.5 the hip has come to 4 5, only
        // about 5.4 away.
        folder_.Write("art/figures/rigs/leg.xml", R"(<figure>
            <measures thigh="5" shin="thigh-1"/>
            <part name="hip" at="0 thigh+shin-1" drawing="none"/>
            <part name="thigh" in="hip"/>
            <part name="shin" in="thigh" at="0 -thigh"/>
            <part name="foot" in="shin" at="0 -shin" reach="2 0" bend="ahead"/>
            <animation name="bow" length="1" loop="true">
                <pose time="0" hip="x 0 y 0 turn 0"/>
                <pose time="0.5" hip="x 4 y -3 turn 40"/>
            </animation>
        </figure>)");
    }

    // The pivot is in the middle of the top edge. Without a fill the rectangle is black, which is
    // the palette's ink.
    void Draw(const std::string& name, int width, int height) {
        folder_.Write("art/figures/unit/it/" + name + ".svg",
                      fmt::format(R"(<svg viewBox="0 0 {0} {1}" pivot="{2} 0"><rect width="{0}" height="{1}"/></svg>)",
                                  width, height, width / 2));
    }
    // Replaces it.xml and the reader. As a member, the reader still exists while a test uses the
    // returned project.
    FigureProject Read(const std::string& figure) {
        folder_.Write("art/figures/unit/it/it.xml", figure);
        reader_.emplace(Settings(folder_.Path() + "/art/figures"));
        return FigureProject(folder_.Path() + "/art/figures/unit/it", *reader_);
    }

    // The project as the game reads it from the file.
    static Engine::ScmlProject ReadBack(const FigureProject& project) {
        return Engine::ScmlProject::Parse(Engine::ToBinaryScml(ToScml(project.figures, project.drawings)));
    }

    Engine::TemporaryFolder folder_;
    std::optional<SvgReader> reader_;
};

TEST_F(FigureTest, KeepsFeetOnTheirTargets) {
    const Figure figure = Read(R"(<figure extends="rigs/leg"/>)").figures[0];
    enum { Hip, Thigh, Shin, Foot };
    for (const Pose& pose : Poses(figure, figure.animations[0])) {
        const Placement foot = WholePlacement(figure, pose, Foot);
        EXPECT_LT(std::abs(foot.at - Point(2, 0)), 1e-3);
        // remainder brings the angle to within 180 of 0, so a whole turn counts as none.
        EXPECT_NEAR(std::remainder(foot.turn, 360), 0, 1e-3);
        // The knee is ahead of the line from hip to foot.
        const Point hip = WholePlacement(figure, pose, Hip).at, knee = WholePlacement(figure, pose, Shin).at;
        // Points are complex numbers, and dividing them subtracts their angles: a negative result
        // puts the knee clockwise of the line. The shin begins where the thigh ends, so its place
        // is the knee.
        EXPECT_LT(std::arg((knee - hip) / (foot.at - hip)), 0);
    }
}

TEST_F(FigureTest, StretchesALegTowardATargetOutOfReach) {
    // The stance moves the target from 2 0 to -18 0, almost 20 from the hip at 0 8. The leg of 9
    // can't get there, so it has to be straight and point that way.
    const Figure figure = Read(R"(<figure extends="rigs/leg"><stance foot="x -20"/></figure>)").figures[0];
    const Pose pose = Poses(figure, figure.animations[0])[0];
    const Point hip = WholePlacement(figure, pose, 0).at, foot = WholePlacement(figure, pose, 3).at;
    EXPECT_NEAR(std::abs(foot - hip), 9, 1e-3);
    EXPECT_NEAR(std::arg(foot - hip), std::arg(Point(-18, 0) - hip), 1e-3);
}

TEST_F(FigureTest, SpringsLoopSmoothly) {
    const Figure figure = Read(R"(<figure extends="rigs/leg">
        <part name="stick" in="hip" lag="0.15"/> <part name="stiff" in="hip" drawing="stick"/>
    </figure>)")
                              .figures[0];
    const std::vector<Pose> poses = Poses(figure, figure.animations[0]);
    std::vector<double> turns, steps;
    // These turns are relative to the hip, so they show how far the stick trails: negative while
    // the hip turns from 0 to 40, positive on its way back. The stiff part has no lag and stays at
    // 0.
    for (const Pose& pose : poses) turns.push_back(pose[4].transform.turn);
    for (std::size_t i = 1; i < turns.size(); ++i) steps.push_back(std::abs(turns[i] - turns[i - 1]));
    EXPECT_NEAR(turns.front(), turns.back(), 0.01);
    // The last step leads to where the loop begins again; a jump there would stand out against the
    // largest step elsewhere.
    EXPECT_LT(steps.back(), 1.5 * *std::max_element(steps.begin(), steps.end() - 1));
    EXPECT_LT(turns[poses.size() / 4], -5);     // the hip turns one way
    EXPECT_GT(turns[poses.size() * 3 / 4], 5);  // and back
    EXPECT_EQ(poses[5][5].transform.turn, 0);
}

TEST_F(FigureTest, OverridesItsRig) {
    const Figure figure = Read(R"(<figure extends="rigs/leg">
        <measures thigh="7"/>
        <part name="stick" in="hip"/>
        <animation name="bow" tempo="2" strength="0.5"><pose time="0" stick="10"/></animation>
        <animation name="nod" from="bow"><pose time="0" hip="turn 9"/></animation>
        <map name="red" stick="stick_red"/>
    </figure>)")
                              .figures[0];
    // The rig's shin follows the new thigh, 7 - 1 = 6, which puts the hip at 7 + 6 - 1 = 12.
    EXPECT_EQ(figure.parts[0].at, Point(0, 12));
    // Poses are 1/30 of a second apart, so number 8 is just past the middle of the half second,
    // where the hip's 40 at strength 0.5 comes close to 20.
    const Pose half = Poses(figure, figure.animations[0])[8], nod = Poses(figure, figure.animations[1])[8];
    EXPECT_EQ(figure.animations[0].length, 0.5);
    EXPECT_NEAR(half[0].transform.turn, 20, 0.5);
    // strength scales the rig's movement but not the pose given in the same element, so 10 stays
    // 10.
    EXPECT_EQ(half[4].transform.turn, 10);
    EXPECT_EQ(nod[0].transform.turn, 9);
    // The turn given in nod replaces the hip's whole movement from bow, so x and y are back at
    // rest. The stick isn't mentioned there and keeps its 10.
    EXPECT_EQ(nod[0].transform.at, Point(0, 12));
    EXPECT_EQ(nod[4].transform.turn, 10);
}

TEST_F(FigureTest, ReplacesPartsOfAnotherFigure) {
    folder_.Write("art/figures/unit/it/it.xml",
                  R"(<figure extends="rigs/leg"><part name="stick" in="hip" at="1 2"/></figure>)");
    folder_.Write("art/figures/wardrobe/hats/cap.svg",
                  R"(<svg viewBox="0 0 4 2" pivot="2 2" stroke="none"><rect width="4" height="2" fill="$red"/></svg>)");
    folder_.Write("art/figures/rigs/hat.xml",
                  R"(<figure><part name="cap" in="stick" at="0 8"/><stance cap="x 1"/></figure>)");
    folder_.Write("art/figures/unit/big/big.xml", R"(<figure extends="unit/it rigs/hat" size="2" colors="red: blue">
        <part name="stick" colors="ink: red"/> <part name="cap" size="1.5"/></figure>)");
    reader_.emplace(Settings(folder_.Path() + "/art/figures"));
    const FigureProject project(folder_.Path() + "/art/figures/unit/big", *reader_);

    const Figure& figure = project.figures[0];
    const Pose pose = Poses(figure, figure.animations[0])[0];
    enum { Foot = 3, Stick, Cap };
    EXPECT_LT(std::abs(WholePlacement(figure, pose, Foot).at - Point(4, 0)), 1e-3);
    // Size 2 applies to places too: 1 2 becomes 2 4, and the cap's 0 8 with the stance's x 1
    // becomes 2 16. The cap's own 1.5 changes its drawing, 2 * 2 * 1.5 = 6 high, but not its
    // place.
    EXPECT_EQ(pose[Stick].transform.at, Point(2, 4));
    EXPECT_EQ(pose[Cap].transform.at, Point(2, 16));

    const std::vector<Drawing> drawings = project.drawings.Draw(1);
    ASSERT_EQ(drawings.size(), 2);
    EXPECT_EQ(drawings[0].height, 16);
    // The stick's own colours turn its ink red, and the figure's don't then turn that blue, as
    // they do with the cap's red.
    EXPECT_EQ(drawings[0].picture.At(0, 0), (Engine::Color32{255, 0, 0, 255}));
    EXPECT_EQ(drawings[1].height, 6);
    EXPECT_EQ(drawings[1].picture.At(0, 0), (Engine::Color32{0, 0, 255, 255}));
}

TEST_F(FigureTest, HasAliases) {
    const FigureProject project = Read(R"(<figure extends="rigs/leg">
        <part name="stick" in="hip"/>
        <animation name="jump" length="1"><pose time="0" hip="y 0"/><pose time="1" hip="y 9"/></animation>
        <alias names="leap hop" of="fly jump"/>
        <alias names="land jump" of="jump" backwards="true"/>
    </figure>)");
    const Engine::ScmlProject scml = ReadBack(project);
    const Engine::ScmlEntity& entity = scml.entities.at(0);
    const auto height = [&](const char* animation, float time) {
        Engine::ScmlPose pose;
        pose.Sample(scml, *entity.FindAnimation(animation), time);
        return pose.sprites.at(0).transform.position.y;
    };
    // These are bow, jump, leap, hop and land. As fly doesn't exist, its alias takes the next
    // name, jump; and the backwards alias leaves the existing jump alone, which the last check
    // confirms.
    EXPECT_EQ(entity.animations.size(), 5);
    EXPECT_NEAR(height("hop", 200), height("jump", 200), 0.01);
    EXPECT_NEAR(height("land", 200), height("jump", 800), 0.01);
    EXPECT_GT(height("jump", 800), height("jump", 200));
}

TEST_F(FigureTest, RepeatsMovements) {
    const Figure figure = Read(R"(<figure extends="rigs/leg">
        <part name="stick" in="hip"/>
        <animation name="flap" length="1">
            <pose time="0" stick="0"/>
            <pose time="0.1" stick="20"/>
            <repeat of="stick" every="0.2"/>
        </animation>
    </figure>)")
                              .figures[0];
    const std::vector<Pose> poses = Poses(figure, figure.animations[1]);
    // 0.2 seconds are 6 poses, and the stick reaches 20 degrees after 3 of them. Beat 4 starts at
    // 0.8, the last that fits into the second.
    for (const int beat : {0, 1, 4}) {
        EXPECT_NEAR(poses[6 * beat][4].transform.turn, 0, 0.01) << beat;
        EXPECT_NEAR(poses[6 * beat + 3][4].transform.turn, 20, 0.01) << beat;
    }
}

TEST_F(FigureTest, LooksTheSameInTheGame) {
    const FigureProject project = Read(R"(<figure extends="rigs/leg">
        <part name="stick" in="hip" at="1 2" lag="0.1"/>
        <part name="club" in="stick" drawing="stick" depth="-1" at="0 8"/>
        <point name="tip" in="club" at="0 8"/>
        <animation name="twirl" from="bow">
            <pose time="0" hip="0" club="stick depth 0 alpha 1" ease="Linear"/>
            <pose time="0.5" hip="turn 360 high 0.5" club="stick_red depth 5 alpha 0.5" ease="Linear"/>
            <pose time="0.8" club="none"/>
            <pose time="1" hip="turn 720 high 1" ease="Linear"/>
        </animation>
        <map name="red" stick="stick_red"/>
    </figure>)");
    const Engine::ScmlProject scml = ReadBack(project);
    const Figure& figure = project.figures[0];
    const Engine::ScmlEntity& entity = scml.entities.at(0);
    EXPECT_EQ(entity.name, "it");
    EXPECT_THAT(entity.characterMaps.at(0).files, testing::ElementsAre(testing::Pair(0, 1)));
    enum { Stick = 4, Club, Tip };
    for (std::size_t a = 0; a < figure.animations.size(); ++a) {
        const std::vector<Pose> poses = Poses(figure, figure.animations[a]);
        Engine::ScmlPose shown;
        for (std::size_t i = 0; i + 1 < poses.size(); ++i) {
            SCOPED_TRACE(fmt::format("{} {}", figure.animations[a].name, i));
            shown.Sample(scml, entity.animations.at(a), 1000.f * i / (poses.size() - 1));
            // The parts expected as sprites, in their order in the list: a club without a drawing
            // is missing, and one with a negative depth comes before the stick.
            std::vector<std::size_t> parts{Stick};
            if (poses[i][Club].drawing != NoDrawing) parts.push_back(Club);
            if (parts.size() == 2 && poses[i][Club].depth < 0) std::swap(parts[0], parts[1]);
            ASSERT_EQ(shown.sprites.size(), parts.size());
            for (std::size_t s = 0; s < parts.size(); ++s) {
                const Engine::ScmlSprite& sprite = shown.sprites[s];
                const Placement transform = WholePlacement(figure, poses[i], parts[s]);
                EXPECT_EQ(sprite.file, poses[i][parts[s]].drawing);
                // Lengths in the SCML are twice those of the figure.
                EXPECT_NEAR(sprite.transform.position.x, 2 * transform.at.real(), 1);
                EXPECT_NEAR(sprite.transform.position.y, 2 * transform.at.imag(), 1);
                // twirl turns the hip by 720 in all, so the two angles may differ by whole turns.
                EXPECT_NEAR(std::remainder(sprite.transform.angle - transform.turn, 360), 0, 3);
                EXPECT_NEAR(sprite.transform.scale.y, transform.high, 0.02);
                EXPECT_NEAR(sprite.transform.alpha, poses[i][parts[s]].alpha, 0.02);
            }
            EXPECT_NEAR(shown.points.at(0).transform.position.x, 2 * WholePlacement(figure, poses[i], Tip).at.real(),
                        1.5);
        }
    }
}

TEST_F(FigureTest, ErrorsNameFileAndLine) {
    // Each element is put in a figure that has the rig's parts and bow, but no part called stick,
    // only a drawing. The repeat of hip fails although the rig's bow moves it, so that movement
    // doesn't count; and hip can't hang on foot, which hangs on it by way of shin and thigh.
    const struct {
        std::string element, message;
    } cases[] = {
        {R"(<animation name="bow"><echo of="stick" in="foot" after="0"/></animation>)", "there is no part 'stick'"},
        {R"(<animation name="bow"><repeat of="hip" every="0.1"/></animation>)", "'hip' doesn't move yet"},
        {R"(<animation name="bow"><repeat of="hip" every="0"/></animation>)", "'every' has to be more than 0"},
        {R"(<prat name="a"/>)", "there is no element 'prat'; nearest: part"},
        {R"(<part name="stick" im="hip"/>)", "there is no attribute 'im'; nearest: in"},
        {R"(<part name="stick" in="hop"/>)", "there is no part 'hop'; nearest: hip"},
        {R"(<part name="stick" at="1 shim"/>)", "there is no measure 'shim'; nearest: shin"},
        {R"(<part name="stick" at="1"/>)", "'1' has to be \"X Y\""},
        {R"(<part name="hip" in="foot"/>)", "what it hangs on has to come before it"},
        {R"(<measures arm="arm"/> <part name="stick" at="0 arm"/>)", "depends on itself"},
        {R"(<animation name="bow"><pose time="0" hip="trun 4"/></animation>)",
         "there is no movement or drawing 'trun'; nearest: turn"},
        {R"(<animation name="bow"><pose time="2" hip="4"/></animation>)", "the animation goes from 0 to 1"},
        {R"(<animation name="bow"><pose time="0" hip="4" ease="OutBak"/></animation>)", "nearest: OutBack"},
        {R"(<animation name="bow"><pose time="0" hip="4" hip="5"/></animation>)", "'hip' is given twice"},
        {R"(<part name="stick" colors="ink red"/>)", "colours are exchanged by"},
        {R"(<part name="stick" colors="ink: rad"/>)", "there is no colour 'rad'; nearest: red"},
        {R"(<alias names="dive" of="fly"/>)", "there is no animation 'fly'"},
        {R"(<map name="red" stick="stick_rde"/>)", "there is no drawing 'stick_rde'; nearest: stick_red"},
    };
    for (const auto& [element, message] : cases) {
        SCOPED_TRACE(element);
        EXPECT_THAT([&] { Read("<figure extends=\"rigs/leg\">\n\n" + element + "</figure>"); },
                    testing::ThrowsMessage<std::runtime_error>(
                        testing::AllOf(testing::HasSubstr("unit/it/it.xml:3: "), testing::HasSubstr(message))));
    }
    EXPECT_THAT([&] { Read("\n<figure extends=\"rigs/lge\"/>"); },
                testing::ThrowsMessage<std::runtime_error>(
                    testing::HasSubstr("unit/it/it.xml:2: there is no figure 'rigs/lge'")));
}

}  // namespace
}  // namespace Art
