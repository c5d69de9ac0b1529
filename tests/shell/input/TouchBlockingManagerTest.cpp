/*
 * Presses three fixed points of a small scene and compares the names of the objects that receive
 * the touches while TouchBlockingManager blocks or unblocks single layers. The fixture writes the
 * same scene under three names, because the manager treats a freshly loaded scene differently
 * depending on its name. Scenes are loaded additively, so several can exist at once and the
 * manager has to know whose layers it controls.
 */
#include "shell/input/TouchBlockingManager.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/input/Gestures.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using namespace Engine;

// A scene with a card on the left and a tower on the right. All other touches hit the battlefield.
constexpr const char* SCREEN = R"(<scene>
  <node name="Root"><SceneObjectsHolder uiStandardLayer="UI" spriteStandardLayer="World" fullScreenLayer="World"/></node>
  <node name="UI"><Camera size="50" layers="1"/><TouchLayer/></node>
  <node name="World"><Camera size="50" layers="0"/><TouchLayer/><FullScreenTouchLayer/><PressGesture/></node>
  <node name="Canvas" layer="1"><Canvas/><node name="Card" layer="1" rect="20 at -30 0"><Image/></node></node>
  <node name="Battlefield"><Canvas/><node name="Tower" rect="20 at 30 0"><Image/></node></node>
</scene>)";

class TouchBlockingManagerTest : public testing::Test {
protected:
    TouchBlockingManagerTest() {
        for (const char* name : {"Lobby", "Battle", "Reload"}) {
            content_.Write(std::string("scenes/") + name + ".xml", SCREEN);
        }
        Engine::Screen::Set(100, 100);
    }

    Scene& Load(const char* name) { return *Await(app_, Scenes::Load(name, LoadMode::Additive)); }

    // Touches the card, the tower and the field, and returns the names of the touched objects.
    std::string Touched() {
        std::string touched;
        // On a screen of 100 by 100 a pixel is one unit here and the centre is (50, 50), so x = 20
        // hits the card at -30 and x = 80 the tower at 30.
        for (const Vec2& point : {Vec2(20, 50), Vec2(80, 50), Vec2(50, 90)}) {
            Touches::Press(0, point);
            // Kept in a variable because the same delegate has to be given to Remove after the
            // frame.
            const Delegate<void(Touch&)> handler(
                [&](Touch& touch) { touched += touch.Object() ? touch.Object()->Name() + ' ' : "- "; });
            Touches::Pressed().Add(handler);
            app_.Step(0.01f);
            Touches::Pressed().Remove(handler);
            Touches::Release(0);
            // Lets the release take effect before the next point is pressed with the same finger.
            app_.Step(0.01f);
        }
        return touched;
    }

    TemporaryFolder content_;
    App app_{{.contentFolder = content_.Path()}};
    TouchBlockingManager manager_;
};

TEST_F(TouchBlockingManagerTest, BlocksEachLayer) {
    Load("Battle");
    EXPECT_EQ(Touched(), "- - - ") << "the loading screen is still there";
    manager_.UnblockTouch();
    EXPECT_EQ(Touched(), "Card Tower World ");
    manager_.BlockWorldSpaceUITouch();
    // The touch of the blocked card isn't lost: it falls through to the full-screen layer, whose
    // object is World.
    EXPECT_EQ(Touched(), "World Tower World ");
    manager_.BlockSpriteTouch();
    manager_.UnblockWorldSpaceUITouch();
    EXPECT_EQ(Touched(), "Card World World ");
    manager_.BlockFullScreenTouch();
    // Sprites are still blocked here, so neither the tower nor the full-screen layer behind it
    // takes the touch.
    EXPECT_EQ(Touched(), "Card - - ");
    manager_.UnblockSpriteTouch();
    manager_.UnblockFullScreenTouch();
    EXPECT_EQ(Touched(), "Card Tower World ");
}

TEST_F(TouchBlockingManagerTest, UsesTheLayersOfTheLastLoadedScene) {
    Load("Reload");
    // Unlike Battle in the test above, Reload accepts touches without a call to UnblockTouch.
    EXPECT_EQ(Touched(), "Card Tower World ");
    Scene& lobby = Load("Lobby");
    manager_.UnblockTouch();
    Scene& battle = Load("Battle");
    Await(app_, Scenes::Unload(lobby));
    Await(app_, Scenes::Unload(*Scenes::Find("Reload")));
    // Only Battle is left, so these touches must go through its own layers, although UnblockTouch
    // was last called before it was loaded.
    EXPECT_EQ(Touched(), "Card Tower World ");
    Await(app_, Scenes::Unload(battle));
    manager_.BlockTouch();  // does nothing: the layers are destroyed
}

}  // namespace
}  // namespace Qarn
