/*
 * Plays sequences of touches on a card inside a horizontal list and checks which gestures report
 * what, and in which order. The handlers append words to events_; a case presses the card, runs
 * its own finger movements, releases and compares the collected string. The cases share one card
 * and one list, so the loop restores the scroll position before each of them.
 */
#include <fmt/format.h>

#include <functional>

#include "engine/input/Gestures.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

class TouchTest : public UiTest {
protected:
    // Reading also empties the string, so events don't leak into the next case.
    std::string TakeEvents() { return std::exchange(events_, {}); }
    std::string events_;
};

// A card in a horizontal list, with all kinds of gestures.
TEST_F(TouchTest, DistinguishesGestures) {
    SceneObject& list = Make(R"(
        <template rect="600 200">
          <ScrollView content="Row" vertical="false"/>
          <node name="Row" rect="left 1800" pivot="0 0.5">
            <node name="Card" rect="left 100">
              <Image/><TapGesture/><LongPressGesture/><TransformGesture/><PressGesture/><ReleaseGesture/>
            </node>
          </node>
        </template>)");
    SceneObject& card = *list.Find("Row/Card");
    card.Require<TapGesture>().Tapped.Add([&](Gesture&) { events_ += "tap "; });
    card.Require<LongPressGesture>().LongPressed.Add([&](Gesture&) { events_ += "long "; });
    card.Require<PressGesture>().Pressed.Add([&](Gesture&) { events_ += "press "; });
    card.Require<ReleaseGesture>().Released.Add([&](Gesture&) { events_ += "release "; });
    card.Require<ReleaseGesture>().Cancelled.Add([&](Gesture&) { events_ += "lost "; });
    card.Require<TransformGesture>().Transformed.Add([&](TransformGesture& gesture) {
        // The text holds the movement and the scale of one report, so "5,80x1" is a drag without
        // zoom.
        const Vec2 delta = gesture.DeltaPosition();
        events_ += fmt::format("{:g},{:g}x{:g} ", delta.x, delta.y, gesture.DeltaScale());
    });
    card.Require<TransformGesture>().Completed.Add([&](TransformGesture&) { events_ += "completed "; });
    card.Require<TransformGesture>().Cancelled.Add([&](TransformGesture&) { events_ += "cancelled "; });
    list.Require<ScrollView>().Scrolled.Add([&] { events_ += "scroll "; });

    // This is computed once, so the card has to be back in this place whenever a case begins.
    const Vec2 start = CenterOf(card);
    struct Case {
        std::function<void()> fingers;
        const char* events;
    };
    // Moving by 8 and 8 still counts as a tap, whereas 80 is a drag. With two fingers the centre
    // goes from 20 to 40 and the distance from 40 to 80, hence "0,20x2". A long press blocks the
    // drag until AddFriend allows both; that case comes last because the friendship stays on the
    // shared card.
    for (const Case& c : {
             Case{[&] {}, "press tap release "},
             Case{[&] { MoveTo(start + Vec2(8, 8)); }, "press tap release "},
             Case{[&] { Press(start); }, "press lost press tap release "},  // the release was never reported
             Case{[&] { MoveTo(start + Vec2(5, 80)); }, "press 5,80x1 completed release "},
             Case{[&] { Touches::Move(0, OnScreen(start + Vec2(0, 60))), MoveTo(start + Vec2(5, 80)); },
                  "press 5,80x1 completed release "},
             Case{[&] { MoveTo(start + Vec2(5, 80)), MoveTo(start); }, "press 5,80x1 -5,-80x1 completed release "},
             Case{[&] { MoveTo(start + Vec2(-80, 5)), MoveTo(start + Vec2(-90, 5)); },
                  "press -80,5x1 scroll -10,0x1 scroll completed release scroll "},
             Case{[&] { MoveTo(start + Vec2(5, 80)), app_.SetPaused(true), app_.SetPaused(false); },
                  "press 5,80x1 cancelled lost "},
             Case{[&] { MoveTo(start + Vec2(5, 80)), card.SetActive(false), card.SetActive(true); },
                  "press 5,80x1 cancelled "},
             Case{[&] { Wait(0.6f), MoveTo(start + Vec2(-80, 5)); }, "press long release "},
             Case{[&] { Press(start + Vec2(0, 40), 1), MoveTo(start + Vec2(0, 80), 1), Release(1); },
                  "press 0,20x2 completed release "},
             Case{[&] {
                      card.Require<LongPressGesture>().AddFriend(card.Require<TransformGesture>());
                      Wait(0.6f), MoveTo(start + Vec2(-80, 5));
                  },
                  "press long -80,5x1 completed release "},
         }) {
        list.Require<ScrollView>().SetPosition({0, 1});
        Step();
        // Moving the list back can itself report scrolling, so such events are dropped before the
        // finger goes down.
        TakeEvents();
        Press(start);
        c.fingers();
        Release();
        EXPECT_EQ(TakeEvents(), c.events);
    }
}

}  // namespace
}  // namespace Engine
