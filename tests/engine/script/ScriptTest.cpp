/*
 * Plays scripts of text commands against small UI trees and checks what the simulated fingers and
 * keys cause. Play reads the lines, steps the app until the script's promise settles and returns
 * the error, so an empty text means success. Places in a script are pixels counted from the top
 * left, or names of objects, with a parent in front where needed, as in Shop/Buy. Commands wait a
 * while for what they need before they fail, which is why some tests change the scene by a Tween
 * while a script runs.
 */
#include "engine/script/Script.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <string>

#include "engine/base/Errors.h"
#include "engine/draw/Picture.h"
#include "engine/input/Gestures.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/script/PlayerInput.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

// Plays scripts on a screen where eight UI units are one pixel.
class ScriptTest : public UiTest {
protected:
    // Plays a script and returns its error.
    std::string Play(std::string_view lines) {
        // Lines that can't be read throw invalid_argument, while a command that fails during play
        // rejects the promise. Both end up as the returned text.
        try {
            const Script script("play.txt", lines);
            const Promise<> end = script.Play(window_);
            while (!end.IsSettled()) Step();
            return end.IsRejected() ? MessageOf(end.TakeError()) : "";
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
    }

    // At eight units a pixel this is 2048 x 1536 units. A rect of 400 covers 50 pixels, so in the
    // top left corner its centre is at 25 25.
    Window window_{{.width = 256, .height = 192, .offScreen = true}};
};

TEST_F(ScriptTest, SimulatesThePlayer) {
    SceneObject& shop = Make(R"(
        <template>
          <node name="Card" rect="top left 400"><Image/><TapGesture/><LongPressGesture/><TransformGesture/></node>
          <node name="Offers">
            <node name="Buy" rect="right 200 at 1000 0"><Button/></node>
            <node name="Buy" rect="bottom right 200"><Button/></node>
          </node>
          <node name="Name" rect="top right 400"><TextInput label="Text"/><node name="Text" active="false"><Label/></node></node>
        </template>)");
    shop.SetName("Shop");

    std::string events;
    Vec2 distance{0, 0};
    float scale = 1;
    shop.GetInChildren<TapGesture>()->Tapped.Add([&](Gesture&) { events += "tap"; });
    shop.GetInChildren<LongPressGesture>()->LongPressed.Add([&](Gesture&) { events += "long press"; });
    auto& transform = *shop.GetInChildren<TransformGesture>();
    transform.Transformed.Add([&](TransformGesture& gesture) {
        distance += gesture.DeltaPosition();
        scale *= gesture.DeltaScale();
    });
    transform.Completed.Add(
        [&](TransformGesture&) { events += fmt::format("{:g},{:g} x{:g}", distance.x, distance.y, scale); });
    shop.GetInChildren<TextInput>()->EditEnded.Add([&](const std::string& text, bool) { events += text; });
    // This Buy is moved out of the screen, so the path Shop/Buy, which fits both, has to lead to
    // the second one.
    shop.Find("Offers")->Children()[0]->Require<Button>().Clicked.Add([&] { events += "bought unseen"; });
    shop.Find("Offers")->Children()[1]->Require<Button>().Clicked.Add([&] { events += "bought"; });

    struct Case {
        const char* lines;
        const char* events;
    };
    // Notes, empty lines and indentation are skipped, and type keeps both spaces. The drag from y
    // 25 to 35 gives -10, as gestures count y upwards, and the pinch from 10 to 30 gives a scale
    // of 30 / 10 = 3. With hold the finger stays down while another one taps, so the drag
    // completes after the purchase.
    for (const Case& c : {
             Case{"tap 25 25", "tap"},
             Case{"# A note\n\n  hold Card", "long press"},
             Case{"drag 25 25 125 35 in 0.5", "100,-10 x1"},
             Case{"pinch Card 10 30", "0,0 x3"},
             Case{"tap Name\ntype Hello  you\nkey enter", "Hello  you"},
             Case{"tap Shop/Buy", "bought"},
             Case{"drag 25 25 35 25 hold\ntap Shop/Buy\nrelease", "bought10,0 x1"},
             Case{"repeat 3\ntap Shop/Buy\nend\ntap 25 25", "boughtboughtboughttap"},
         }) {
        // The listeners add up over the whole test, so each case has to start from nothing.
        events.clear();
        distance = {0, 0};
        scale = 1;
        EXPECT_EQ(Play(c.lines), "") << c.lines;
        EXPECT_EQ(events, c.events) << c.lines;
    }
}

TEST_F(ScriptTest, WaitsUntilAnObjectCanBeTouched) {
    SceneObject& button = Make(R"(<template rect="200"><Button/></template>)");
    SceneObject& curtain = Make("<template><Image/></template>");
    button.SetName("Yes");
    curtain.SetName("Curtain");
    bool clicked = false;
    button.Require<Button>().Clicked.Add([&] { clicked = true; });

    // The curtain was made later and lies over the button, so the tap fails and names what is in
    // the way.
    EXPECT_EQ(Play("tap Yes"), "play.txt:1: a finger on 'Yes' would touch 'Curtain'");
    EXPECT_FALSE(clicked);
    // The script starts while the curtain is still there and has to be waiting when it goes.
    Tween::Call(1, &curtain, [&] { Destroy(curtain); });
    EXPECT_EQ(Play("tap Yes"), "");
    EXPECT_TRUE(clicked);
}

TEST_F(ScriptTest, ListsControlsThatCanBeTouched) {
    Make(R"(
        <template>
          <node name="Yes" rect="top left 400"><Button/><Image/><node name="Text"><Label/></node></node>
          <node name="Shop"><node name="Buy" rect="top right 400"><Button/><Image/></node></node>
          <node name="Inn"><node name="Buy" rect="bottom right 400"><Button/><Image/></node></node>
          <node name="Covered" rect="bottom left 400"><Button/><Image/></node>
          <node name="Cover" rect="bottom left 400"><Image/></node>
        </template>)")
        .GetInChildren<Label>()
        ->SetText("Yes!");
    // A line holds the name, the centre in pixels and the label's text, which is empty for both
    // Buy buttons. These share a name and so get their parent's in front. Covered is left out
    // because Cover lies over it. On the right x is 256 - 25 = 231, and at the bottom y is 192 -
    // 25 = 167.
    EXPECT_EQ(PlayerInput::ListControls(), "Yes (25 25) Yes!\nShop/Buy (231 25) \nInn/Buy (231 167) \n");
}

TEST_F(ScriptTest, DoesWhatIsPossible) {
    SceneObject& door = Make(R"(<template rect="200"><Button/></template>)");
    door.SetName("Door");
    int taps = 0;
    door.Require<Button>().Clicked.Add([&] {
        if (++taps == 3) Make(R"(<template rect="top 200"><Image/></template>)").SetName("Garden");
    });
    // There is no object called Window, so the first line does nothing instead of failing. The
    // loop ends as soon as Garden exists, which the third tap brings about.
    EXPECT_EQ(Play("when Window tap Window\nrepeat until Garden\nwhen Door tap Door\nend"), "");
    EXPECT_EQ(taps, 3);
}

TEST_F(ScriptTest, RemovesWhatComesBetween) {
    SceneObject& button = Make(R"(<template rect="200"><Button/></template>)");
    button.SetName("Yes");
    int news = 0;
    // Puts a News over everything that goes away when clicked. As each click on Yes calls this
    // again, the script meets a new one before its second tap.
    const auto cover = [&] {
        SceneObject& covering = Make("<template><Button/><Image/></template>");
        covering.SetName("News");
        covering.Require<Button>().Clicked.Add([&] {
            ++news;
            Destroy(covering);
        });
    };
    button.Require<Button>().Clicked.Add(cover);
    cover();
    EXPECT_EQ(Play("whenever News tap News\ntap Yes\ntap Yes"), "");
    // The third News comes with the last click on Yes, when no command is left that it could
    // hinder.
    EXPECT_EQ(news, 2);
}

TEST_F(ScriptTest, ReadsTexts) {
    SceneObject& price = Make("<template><Label/></template>");
    price.SetName("Price");
    price.Require<Label>().SetText("15");
    EXPECT_EQ(Play("expect Price 20"), "play.txt:1: 'Price' shows '15', not '20'");
    // The text to expect is the whole rest of the line, spaces included, and the script waits
    // until the label shows it.
    Tween::Call(1, &price, [&] { price.Require<Label>().SetText("20 gold"); });
    EXPECT_EQ(Play("expect Price 20 gold"), "");
}

TEST_F(ScriptTest, UsesTheCameraThatShowsTheObject) {
    canvas_.SetLayer(5);
    // Has to come before the world camera is made, so that this can't find that one.
    Scenes::FindComponent<Camera>()->SetLayers(LayerMask::Only(5));
    auto& world = SceneObject::Create("world").Add<Camera>();
    // The canvas is on layer 5, so a tap aimed through this camera would miss the button.
    world.SetLayers(LayerMask::Only(0));
    world.SetOrder(1);
    Button& button = Make(R"(<template rect="top left 200"><Button/></template>)").Require<Button>();
    button.Object().SetName("Back");
    bool clicked = false;
    button.Clicked.Add([&] { clicked = true; });
    EXPECT_EQ(Play("tap Back"), "");
    EXPECT_TRUE(clicked);
}

TEST_F(ScriptTest, ResizesTheWindow) {
    Make(R"(<template rect="bottom right 50%"><Image color="#FF0000"/></template>)");
    const std::string file = content_.Path() + "/shots/small.png";
    EXPECT_EQ(Play("resize 100 60\nshot " + file), "");
    const auto picture = Picture::FromPng(content_.Read("shots/small.png"));
    ASSERT_TRUE(picture);
    EXPECT_EQ(Vec2(picture->width, picture->height), Vec2(100, 60));
    // Row 0 of a picture is the lowest one. The red quarter is 50 x 30 pixels, so it reaches row 0
    // but not row 40.
    EXPECT_EQ(picture->At(99, 0).r, 255);
    EXPECT_EQ(picture->At(99, 40).r, 0);
}

TEST_F(ScriptTest, RejectsWrongLinesBeforePlaying) {
    bool touched = false;
    Touches::Pressed().Add([&](Touch&) { touched = true; });
    struct Case {
        const char* line;
        const char* error;
    };
    // A missing 'end' is reported for the line of its repeat, not for the end of the script.
    for (const Case& c : {
             Case{"tab 1 2", "there is no command 'tab'"},
             Case{"tap", "the place is missing"},
             Case{"type ", "the text is missing"},
             Case{"tap 5", "the place's y is missing"},
             Case{"drag 1 2 Card in", "the time is missing"},
             Case{"tap 1 2 3", "'3' is too much: tap TARGET"},
             Case{"wait soon", "the time has to be a number, not 'soon'"},
             Case{"pinch Card 0 10", "the distance has to be more than 0"},
             Case{"key F1", "there is no key 'F1'"},
             Case{"repeat 2\ntap 1 1", "its 'end' is missing"},
         }) {
        // The wrong line follows a tap that would work, so touched would show if anything were
        // played before all lines are read.
        EXPECT_THAT(Play(std::string("tap 1 1\n") + c.line),
                    testing::StartsWith(std::string("play.txt:2: ") + c.error));
    }
    EXPECT_EQ(Play("repeat 2\nrepeat 2"), "play.txt:2: a repetition can't contain another one");
    EXPECT_FALSE(touched);
}

}  // namespace
}  // namespace Engine
