/*
 * Checks a figure component from its template to its vertices: which animations it plays and when
 * they end, what it draws, and what it reports about wrong names. The fixture writes a sprite
 * sheet and an SCML project into a temporary folder, and the tests make their figures from a
 * template in the same folder. Time passes only through app.Step, so each ending can be computed
 * from the lengths in the project. A test that needs other content writes it before it calls Make.
 */
#include <gmock/gmock.h>

#include <functional>
#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

class FigureTest : public testing::Test {
protected:
    FigureTest() {
        // The sheet lists angry before body and the project lists them the other way round, so
        // sprites have to be matched by name and not by position.
        content.Write("unit/slime.txt", R"(page slime.texture 40 20
            angry 20 0 20 20 20 20 0 0 0.5 0.5 2 0 0 0 0
            body 2 4 16 10 20 20 2 4 0.5 0.5 2 0 0 0 0)");
        content.Write("unit/slime.scml", R"(
            <any scml_version="1.0">
              <folder id="0"><file id="0" name="body.png" width="20" height="20" pivot_x="0.5" pivot_y="0"/>
                             <file id="1" name="angry.png" width="20" height="20" pivot_x="0.5" pivot_y="0"/></folder>
              <entity name="big"><character_map name="mad"><map folder="0" file="0" target_folder="0" target_file="1"/></character_map>
                <animation name="hop" length="100"><mainline><key><object_ref timeline="0" key="0"/></key></mainline>
                  <timeline><key><object folder="0" file="0" x="100" a="0.5"/></key></timeline></animation>
                <animation name="die" length="250" looping="false"><mainline><key/></mainline></animation>
                <animation name="rest" length="1000"><mainline><key/></mainline></animation>
              </entity>
            </any>)");
    }

    FigureRenderer& Make(const std::string& attributes) const {
        content.Write("templates/Thing.xml", R"(<template><FigureRenderer )" + attributes + "/></template>");
        return Instantiate(Template::Require("Thing")).Require<FigureRenderer>();
    }
    FigureRenderer& Make() const { return Make("data='unit/slime.scml/slime_big_SkeletonData'"); }
    // The animations that end within so many seconds.
    std::vector<std::string> EndsIn(Figure& figure, float seconds) {
        std::vector<std::string> ends;
        // The handler holds a reference to the local list, so it has to be removed before this
        // method returns.
        figure.State().Completed.Add(&figure, [&](const std::string& name) { ends.push_back(name); });
        app.Step(seconds);
        figure.State().Completed.Clear();
        return ends;
    }

    // Declared before the app, which needs its path: members are constructed in this order and
    // destroyed in reverse, so the folder outlives the app.
    TemporaryFolder content;
    App app{{.contentFolder = content.Path()}};
};

TEST_F(FigureTest, RaisesCompletedAndPlaysTheQueue) {
    FigureRenderer& slime = Make();
    EXPECT_TRUE(slime.Play("hop"));
    // A wrong name leaves the current animation alone: hop still ends at 100 and 200 ms below.
    EXPECT_FALSE(slime.Play("fly"));
    EXPECT_THAT(EndsIn(slime, 0.2f), ElementsAre("hop", "hop"));
    slime.State().Add(*slime.Data()->Entity().FindAnimation("die"), false);
    EXPECT_THAT(EndsIn(slime, 0.04f), IsEmpty());
    // 40 ms of the third round of hop have passed, so it ends after 60 ms more. The queued die
    // takes 250 ms and ends at 310 of these 320 ms.
    EXPECT_THAT(EndsIn(slime, 0.32f), ElementsAre("hop", "die"));
    EXPECT_THAT(EndsIn(slime, 0.3f), IsEmpty());
    // Nothing is left to wait for, as die has ended and does not loop. So rest starts at once and
    // is at 100 ms after the next step.
    slime.State().Add(*slime.Data()->Entity().FindAnimation("rest"), true);
    EXPECT_THAT(EndsIn(slime, 0.1f), IsEmpty());
    EXPECT_EQ(slime.State().Current()->animation->name, "rest");
    EXPECT_NEAR(slime.State().Time(), 100, 0.01f);
    slime.SetTimeScale(std::numeric_limits<float>::infinity());
    app.Step(0.1f);  // must not loop forever
}

TEST_F(FigureTest, CanPlayAnotherAnimationWhenOneEnds) {
    FigureRenderer& slime = Make();
    slime.Play("hop");
    app.Step(0.01f);
    slime.State().Completed.Add(&slime, [&](const std::string&) { slime.Play("rest"); });
    // The step passes the end of hop with 210 ms left over. They are not given to the animation
    // that the handler starts, so its time is still 0.
    app.Step(0.3f);
    EXPECT_EQ(slime.State().Current()->animation->name, "rest");
    EXPECT_EQ(slime.State().Time(), 0);
}

TEST_F(FigureTest, DrawsAllPartsInOneBatch) {
    FigureRenderer& slime =
        Make("data='unit/slime/slime_big_SkeletonData' animation='hop' scale='-1 1' color='#FF0000'");
    slime.Object().SetLocalPosition({5, 0, 0});
    Painter painter;
    slime.Draw(painter);
    ASSERT_EQ(painter.Vertices().size(), 4);
    const Vertex& corner =
        painter.Vertices()[0];  // the lower left corner without transparent border: (2, 4), with the pivot at (10, 0)
    // The corner is 8 pixels left of the pivot and 4 above it. The key's x of 100 moves it to 92,
    // the scale mirrors it to -92, and 100 pixels make one unit.
    EXPECT_NEAR(corner.position.x, 5 - 0.92f, 0.0001f);
    EXPECT_NEAR(corner.position.y, 0.04f, 0.0001f);
    // The region starts at (2, 4) on a page of 40 by 20 pixels: 2 / 40 and 4 / 20.
    EXPECT_EQ(corner.uv, Vec2(0.05f, 0.2f));
    EXPECT_EQ(corner.color, (Color32{255, 0, 0, 128}));

    slime.ApplySkin(slime.Data()->Entity().characterMaps.at(0));
    painter.Clear();
    slime.Draw(painter);
    // The map shows angry instead of body, and that region starts at (20, 0).
    EXPECT_EQ(painter.Vertices()[0].uv, Vec2(0.5f, 0));
}

TEST_F(FigureTest, FlashesOnceUnderConstantFire) {
    content.Write("shaders/flash.glsl", "vec4 Shade(vec4 color) { return color; }");
    FigureRenderer& slime = Make("data='unit/slime.scml/slime_big_SkeletonData' animation='hop'");
    std::string frames;
    for (int frame = 0; frame < 12; ++frame) {
        // Calls during a flash or in the pause after it neither prolong nor restart it: the frames
        // at 0, 30 and 60 ms flash, and the next flash comes at 270 ms.
        slime.Flash();
        Painter painter;
        slime.Draw(painter);
        frames += painter.Batches()[0].material ? 'X' : '.';
        app.Step(0.03f);
    }
    EXPECT_EQ(frames, "XXX......XXX");
}

TEST_F(FigureTest, ShowsNothingWithoutData) {
    FigureRenderer& slime = Make("data='unit/slime.scml/slime_big_SkeletonData' animation='hop'");
    // The result is not needed. The call makes the figure use its data once before the data is
    // taken away.
    slime.Bounds();
    slime.SetData(nullptr);
    Painter painter;
    slime.Draw(painter);
    EXPECT_TRUE(painter.Vertices().empty());
}

TEST_F(FigureTest, PlaysWithoutMissingSprites) {
    // Replaces the fixture's sheet with one that has a page but no sprites.
    content.Write("unit/slime.txt", "page slime.texture 40 20");
    CapturedLog log;
    FigureRenderer& slime = Make("data='unit/slime.scml/slime_big_SkeletonData' animation='hop'");
    EXPECT_EQ(log.Take(), "Unhandled: the sheet unit/slime lacks body.png, angry.png\n");
    // The length comes from the project, so the animation ends on time even with nothing to draw.
    EXPECT_THAT(EndsIn(slime, 0.1f), ElementsAre("hop"));
    Painter painter;
    slime.Draw(painter);
    EXPECT_TRUE(painter.Vertices().empty());
}

TEST_F(FigureTest, ReportsWrongNamesInTemplates) {
    EXPECT_THAT([&] { Make("data='unit/slime.scml/slime_small_SkeletonData'"); },
                ThrowsMessage<std::exception>(HasSubstr("there is no figure")));
    CapturedLog log;
    // A wrong animation is only logged and the figure is still made, whereas a wrong figure name
    // throws.
    Make("data='unit/slime.scml/slime_big_SkeletonData' animation='hup'");
    EXPECT_EQ(log.Take(), "Unhandled: there is no animation 'hup'; nearest: hop, die, rest\n");
}

}  // namespace
}  // namespace Engine
