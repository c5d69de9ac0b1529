/*
 * Simulates drags, flicks and wheel turns on scroll views and page views and checks where their
 * content ends up. Content is placed by a position from 0 to 1, where y = 1 is the top, and the
 * tests compare that position or the content's coordinates after enough frames for its motion to
 * settle. Nested cases decide who owns a drag: a button or a list, a list or its pages, a list or
 * a card pulled out of it. Drag leaves the finger down, so a test can look at the held state
 * before it calls Release.
 */
#include <fmt/format.h>

#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PageView.h"
#include "engine/ui/controls/Toggle.h"
#include "support/CapturedLog.h"
#include "support/UiTest.h"

namespace Engine {
namespace {

// A list that stops scrolling while a card is dragged out of it.
struct Hand : ScrollView {
    // Once the card is pulled out, the next drag event ends the scrolling instead of moving the
    // content, although the finger is still down.
    void OnDrag(Touch& touch) override { pulled ? EndDrag() : ScrollView::OnDrag(touch); }
    bool pulled = false;
};
ENGINE_COMPONENT(Hand);

class ScrollTest : public UiTest {
protected:
    // The distance is split into equal moves, so more steps make a slower drag of the same length.
    // The last step lands exactly on from + distance. The finger stays down.
    void Drag(const Vec2& from, const Vec2& distance, int steps = 10) {
        Press(from);
        for (int i = 1; i <= steps; ++i) MoveTo(from + distance * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    // The view is 200 high and its content 800, so it scrolls by 600. At the top the middle of the
    // content is at 100 - 400 = -300.
    ScrollView& MakeList() {
        return Make(R"(
            <template rect="600 200">
              <ScrollView content="Content"/>
              <node name="Content" rect="top left 600 800"><node name="Item" rect="top 100"><Button/></node></node>
            </template>)")
            .Require<ScrollView>();
    }
};

TEST_F(ScrollTest, ContentFollowsTheFingerAndSlowsDown) {
    ScrollView& list = MakeList();
    Button& button = *list.Object().GetInChildren<Button>();
    int clicks = 0, scrolled = 0;
    button.Clicked.Add([&] { ++clicks; });
    list.Scrolled.Add([&] { ++scrolled; });
    EXPECT_EQ(list.Position(), Vec2(0, 1));

    Drag({0, 50}, {30, 300});
    const float dragged = list.Position().y;
    // 300 of the 600 units that can be scrolled are half the way. The tolerance leaves room for
    // the distance a finger moves before a drag begins.
    EXPECT_NEAR(dragged, 0.5f, 0.06f);
    Release();
    Wait(0.2f);
    // After the release the content glides on by at least 0.02 * 600 = 12 units.
    EXPECT_LT(list.Position().y, dragged - 0.02f);
    Wait(4);
    // By now the content rests, and a resting list must not go on reporting scrolling.
    scrolled = 0;
    Wait(0.1f);
    EXPECT_EQ(scrolled, 0);

    list.SetPosition({0, 1});
    EXPECT_EQ(list.Content().Object().LocalPosition().y, -300);
    // Pulls the content down although it is already at its top. It follows with resistance, by 10
    // to 60 of the 100 units, and springs back after the release.
    Drag({0, 50}, {0, -100});
    const float beyond = -300 - list.Content().Object().LocalPosition().y;
    EXPECT_GT(beyond, 10);
    EXPECT_LT(beyond, 60);
    Release();
    Wait(1);
    EXPECT_FLOAT_EQ(list.Position().y, 1);

    // The list can't scroll horizontally, so this is still a tap.
    Drag({0, 50}, {50, 10});
    Release();
    // The single click is that of the last drag; the two vertical drags also began on the button
    // but didn't click it.
    EXPECT_EQ(clicks, 1);

    // Short content is aligned by its pivot.
    list.Content().SetSize({600, 100});
    // The content is 100 high in a view of 200. With its pivot at the top it lies against the
    // upper edge, from 0 to 100, so its middle is at 50.
    list.Content().SetPivot({0.5f, 1});
    Wait(1);
    EXPECT_FLOAT_EQ(CenterOf(list.Content().Object()).y, 50);
}

TEST_F(ScrollTest, AMouseWheelMovesTheListBelowThePointer) {
    ScrollView& list = MakeList();
    // One notch down moves the content by about 250. Two notches up are more than the way back, so
    // the list stops at its top.
    Touches::TurnWheel(OnScreen({0, 50}), -1);
    Wait(3);
    EXPECT_NEAR(list.Content().Object().LocalPosition().y, -300 + 250, 15);
    Touches::TurnWheel(OnScreen({0, 150}), -1);  // beside the list
    Wait(3);
    EXPECT_NEAR(list.Content().Object().LocalPosition().y, -300 + 250, 15);
    Touches::TurnWheel(OnScreen({0, 50}), 2);
    Wait(3);
    EXPECT_NEAR(list.Position().y, 1, 0.001f);
}

TEST_F(ScrollTest, ContentCanGrowUnderTheFinger) {
    ScrollView& list = MakeList();
    const SceneObject& content = list.Content().Object();
    Drag({0, 0}, {0, 100});
    const float offset = content.LocalPosition().y;
    list.Content().SetSize({600, 1600});
    MoveTo({0, 101});
    // The content must move by the one unit the finger moved. If the list kept its position as a
    // share of the range, which grew from 600 to 1400, the content would jump.
    EXPECT_FLOAT_EQ(content.LocalPosition().y, offset + 1);
    // The finger rests before it lifts, so no speed is left that could carry the content on.
    Wait(1);
    Release();
    Wait(1);
    EXPECT_FLOAT_EQ(content.LocalPosition().y, offset + 1);

    // A list that was disabled meanwhile doesn't jump to the finger.
    Press({0, 0});
    MoveTo({0, 50});
    list.SetEnabled(false);
    MoveTo({0, 100});
    list.SetEnabled(true);
    const float left = content.LocalPosition().y;
    MoveTo({0, 101});
    // The finger moved 50 units while the list was disabled. Those must not be caught up, just the
    // movement since then.
    EXPECT_NEAR(content.LocalPosition().y, left, 10);
    Release();
}

TEST_F(ScrollTest, WorksWithoutContent) {
    CapturedLog log;
    SceneObject& views = Make(R"(
        <template rect="600 400">
          <node rect="top 200"><ScrollView/></node><node rect="bottom 200"><PageView content="Pages"/><node name="Pages"/></node>
        </template>)");
    for (const char* state : {"with empty pages", "without pages"}) {
        for (const auto& view : views.Children()) Drag(CenterOf(*view), {100, 100}), Release();
        // The first round runs with an empty Pages object, which is destroyed for the second
        // round. In that round Find returns null, so nothing is destroyed twice.
        if (SceneObject* pages = views.Find("Pages")) Destroy(*pages);
        EXPECT_EQ(log.Take(), "") << state;
    }
}

TEST_F(ScrollTest, ASecondFingerContinuesTheDrag) {
    ScrollView& list = MakeList();
    Drag({0, 0}, {0, 100});
    Press({50, 0}, 1);
    MoveTo({50, 90}, 1);
    // Measured after the second finger has moved, because what counts is its movement from the
    // moment the first one lifts, not the gap between the two fingers.
    const float offset = list.Content().Object().LocalPosition().y;
    Touches::Release(0);
    MoveTo({50, 91}, 1);
    EXPECT_FLOAT_EQ(list.Content().Object().LocalPosition().y, offset + 1);
}

// Popups have scale 0 when they start to open.
TEST_F(ScrollTest, KeepsItsPositionInAWindowOfScaleZero) {
    SceneObject& window = Make(R"(
        <template rect="600 200">
          <node name="List"><ScrollView content="Rows"/><node name="Rows" rect="top 800"/></node>
          <node name="Book"><PageView content="Pages"/><node name="Pages"><node/><node/><node/></node></node>
        </template>)");
    window.SetLocalScale({0, 0, 1});
    window.Part<ScrollView>("List").SetPosition({0, 0.5f});
    window.Part<PageView>("Book").ShowPage(2);
    Wait(0.1f);
    window.SetLocalScale({1, 1, 1});
    // The position was set while the scale was 0, where nothing can be computed from places in the
    // world. Position 0.5 of 800 units in a view of 200 centers the rows.
    EXPECT_EQ(CenterOf(*window.Find("List/Rows")), Vec2(0, 0));
    // Three pages are 1800 wide. Page 2 puts their left edge at -300 - 1200 = -1500 and so their
    // middle at -600.
    EXPECT_EQ(CenterOf(*window.Find("Book/Pages")), Vec2(-600, 0));
}

TEST_F(ScrollTest, ACardCanBeDraggedOutOfItsList) {
    SceneObject& table = Make(R"(
        <template rect="800">
          <node name="Slot" rect="top 200"><Image/></node>
          <node name="Hand" rect="bottom 200"><Hand content="Cards" vertical="false"/>
            <node name="Cards" rect="left 2000">
              <node name="Card" rect="left 100 margin 300 0 0 0"><Image/><TransformGesture/></node>
            </node>
          </node>
        </template>)");
    Hand& hand = *table.GetInChildren<Hand>();
    SceneObject& card = *table.Find("Hand/Cards/Card");
    const SceneObject* target = nullptr;
    TransformGesture& gesture = card.Require<TransformGesture>();
    gesture.Transformed.Add([&](TransformGesture&) {
        // Counts from the middle of the screen, as the positions of the objects do.
        const Vec2 point = gesture.ScreenPosition() - OnScreen({0, 0});
        if (!hand.pulled && !hand.Object().GetRectTransform().ContainsPoint(point)) {
            hand.pulled = true;
            // Under the table the card no longer moves with the list's content, and SetPosition
            // alone decides where it is.
            card.SetParent(&table);
            // Otherwise ObjectAt would find the dragged card itself on release and not the slot
            // below it.
            card.Require<Image>().SetTakesTouches(false);
        }
        if (hand.pulled) card.SetPosition(Vec3(point, 0));
    });
    gesture.Completed.Add([&](TransformGesture&) { target = Touches::ObjectAt(gesture.ScreenPosition()); });

    const Vec2 start = CenterOf(card);
    Press(start);
    MoveTo(start + Vec2(-30, 0));
    // Measured after the first move, which may lose some distance before the drag is recognized.
    // From there on the card follows the finger exactly.
    const Vec2 center = CenterOf(card);
    MoveTo(start + Vec2(-50, 0));
    EXPECT_NEAR(CenterOf(card).x, center.x - 20, 0.01f);
    MoveTo(start + Vec2(-50, 300));
    MoveTo({-350, 300});
    EXPECT_EQ(CenterOf(card), Vec2(-350, 300));
    // The content can scroll by 1200. The 50 units before the card left give about 0.04; following
    // the finger to x = -350 would have given 0.25.
    EXPECT_LT(hand.Position().x, 0.1f);
    Release();
    EXPECT_EQ(target, table.Find("Slot"));
}

// A list on a page: the direction of the drag decides which of them scrolls.
TEST_F(ScrollTest, SwipingShowsOtherPages) {
    SceneObject& book = Make(R"(
        <template rect="600 400">
          <PageView content="Pages" next="Next" dots="Dots"/>
          <node name="Pages" rect="fill">
            <node name="A"><ScrollView content="Long"/><node name="Long" rect="top 900"/></node>
            <node name="Hidden" active="false"/>
            <node name="B"/>
            <node name="C"/>
          </node>
          <node name="Next" rect="right 50"><Button/></node>
          <node name="Dots" rect="bottom 10"><node><Toggle/></node><node><Toggle/></node><node><Toggle/></node></node>
        </template>)");
    PageView& pages = book.Require<PageView>();
    std::string events;
    pages.DragBegan.Add([&] { events += "drag "; });
    pages.TurnBegan.Add([&] { events += "begin "; });
    pages.PageChanged.Add([&](int page) { events += fmt::format("{} ", page); });
    pages.TurnEnded.Add([&](int page) { events += fmt::format("end{} ", page); });
    const auto dots = [&] {
        std::string dots;
        for (const Toggle* dot : book.Find("Dots")->GetAllInChildren<Toggle>()) dots += dot->IsOn() ? "o" : ".";
        return dots;
    };
    // Logs the events of one action, waits until the pages rest, and appends the left edge of
    // their content. With pages 600 wide, page 0 is at -300, page 1 at -900 and page 2 at -1500.
    const auto after = [&](auto&& deed) {
        events.clear();
        deed();
        Wait(1.5f);
        const float x = pages.Content().Object().ToWorld(Vec3(pages.Content().Rect().min, 0)).x;
        return fmt::format("{}at {:g}", events, std::round(x));
    };
    Step();
    EXPECT_EQ(dots(), "o..");
    // A mostly vertical drag belongs to the list on page A, so the pages don't even report that a
    // drag began.
    EXPECT_EQ(after([&] { Drag({0, 0}, {30, 200}), Release(); }), "at -300");
    EXPECT_LT(book.Part<ScrollView>("Pages/A").Position().y, 1);
    EXPECT_EQ(after([&] { Drag({0, 0}, {-350, 50}), Release(); }), "drag begin 1 end1 at -900");
    // In 50 steps these 100 units are too slow and too short to turn the page, so it slides back
    // without a PageChanged. The next drag has the same length in 5 steps and turns it.
    EXPECT_EQ(after([&] { Drag({0, 0}, {-100, 0}, 50), Release(); }), "drag begin end1 at -900");
    EXPECT_EQ(after([&] { Drag({0, 0}, {100, 0}, 5), Release(); }), "drag begin 0 end0 at -300");
    EXPECT_EQ(after([&] { Tap(*book.Find("Next")); }), "begin 1 end1 at -900");
    // Press, move and release arrive before a single long frame, and the speed must still be
    // recognized as that of a flick.
    const auto flickInOneSlowFrame = [&] {
        Touches::Press(0, OnScreen({0, 0}));
        Touches::Move(0, OnScreen({100, 0}));
        Touches::Release(0);
        Step(0.1f);
    };
    EXPECT_EQ(after(flickInOneSlowFrame), "drag begin 0 end0 at -300");
    // A page number that is too large leads to the last page. The inactive node isn't counted, so
    // that is page 2.
    EXPECT_EQ(after([&] { pages.GoTo(9); }), "begin 2 end2 at -1500");
    EXPECT_EQ(dots(), "..o");
    // ShowPage jumps without any of the events that GoTo sends.
    EXPECT_EQ(after([&] { pages.ShowPage(1); }), "at -900");
    book.GetRectTransform().SetSize({800, 400});
    // The wider view makes pages 800 wide. Page 1 stays in view, now at -400 - 800 = -1200.
    EXPECT_EQ(after([&] { pages.AddPage(SceneObject::Create("D")); }), "at -1200");
    EXPECT_EQ(pages.PageCount(), 4);
    EXPECT_EQ(pages.RemoveAllPages().size(), 4u);
    EXPECT_EQ(after([&] { pages.AddPage(SceneObject::Create("E")); }), "at -400");
}

}  // namespace
}  // namespace Engine
