/*
 * Drives the game's tooltips from outside, with simulated touches on a running app, and checks
 * when they open, confirm and close and where they stand. The fixture loads the Bootstrap scene,
 * and its helpers place buttons and press, move and release fingers between app steps. Some tests
 * reach the tooltip manager through a button's Clicked event, others open a layout on it directly.
 * Time passes only through the steps, so the frame lengths in a test are part of what it checks.
 */
#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GameManager.h"
#include "shell/input/EscManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn::UI {
namespace {

using namespace Engine;

class TooltipTest : public testing::Test {
protected:
    TooltipTest() {
        Screen::Set(2731, 1536);
        Await(app_, Scenes::Load("Bootstrap"));
    }

    // Both anchors are at the centre, so the position is an offset from the middle of the holder.
    // The touch helpers add the same offset to half the screen size, which works only while one
    // canvas unit is one pixel.
    static Button& AddButton(const Vec2& position) {
        SceneObject& object = SceneObject::Create("button", &PopupManager::Instance()->GetPopupsHolder());
        auto& button = object.Add<Button>();
        object.GetRectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        object.GetRectTransform().SetSize({200, 200});
        object.GetRectTransform().SetAnchoredPosition(position);
        return button;
    }
    // Press and release are handled in separate frames, so a tap takes two steps, 0.1 s by
    // default.
    void Tap(const Vec2& position, float frame = 0.05f) {
        Touches::Press(0, Screen::Size() / 2.0f + position);
        app_.Step(frame);
        Touches::Release(0);
        app_.Step(frame);
    }
    // The move and the release fall into the same frame, as with a quick swipe.
    void Drag(const Vec2& from, const Vec2& to) {
        Touches::Press(0, Screen::Size() / 2.0f + from);
        app_.Step(0.05f);
        Touches::Move(0, Screen::Size() / 2.0f + to);
        Touches::Release(0);
        app_.Step(0.05f);
    }

    App app_;
};

TEST_F(TooltipTest, TheSecondTapOnAButtonConfirms) {
    constexpr Vec2 Positions[] = {{-600, 0}, {0, 300}, {600, -300}};  // of two buttons, and of a point beside them
    std::string confirmed;
    for (const char name : {'A', 'B'}) {
        Button& button = AddButton(Positions[name - 'A']);
        // The name is copied because the loop variable is gone when the click comes.
        button.Clicked.Add([&, name] {
            if (TooltipManager::Instance()->ConfirmToolTip(button)) confirmed += name;
        });
    }
    // A small letter is a tap that follows at once.
    const struct {
        const char *taps, *confirmed;
    } cases[] = {{"AA", "A"}, {"AAA", "A"}, {"AAAA", "AA"}, {"ABB", "B"}, {"ABA", ""}, {"ACA", ""},
                 {"A<A", ""}, {"A~A", ""},  {"A+", ""},     {"Aaaa", ""}, {"AaA", "A"}};
    // In "AAA" the first tap opens the tooltip, the second confirms and the third opens it anew,
    // which gives one "A". In "ABA" the tap on B replaces the tooltip of A, so the last tap starts
    // over. The quick taps of "Aaaa" begin 0.1, 0.2 and 0.3 s after the first and none may
    // confirm, so the time since the first tap isn't enough. "AaA" still confirms once there is a
    // pause.
    for (const auto& [taps, expected] : cases) {
        SCOPED_TRACE(taps);
        confirmed.clear();
        for (const char tap : std::string_view(taps)) {
            // Five frames make a pause of 0.25 s before every step except a quick tap.
            for (int frame = 0; tap != 'a' && frame < 5; ++frame) app_.Step(0.05f);
            if (tap == '<') {
                GameManager::Instance()->EscManager()->ProcessEsc();
            } else if (tap == '~') {
                Drag(Positions[0], Positions[2]);
            } else if (tap == '+') {  // another finger comes down beside the buttons during the second tap
                Touches::Press(1, Screen::Size() / 2.0f + Positions[0]);
                app_.Step(0.05f);
                Tap(Positions[2]);
                Touches::Release(1);
                app_.Step(0.05f);
            } else {
                Tap(Positions[tap == 'a' ? 0 : tap - 'A']);
            }
        }
        EXPECT_EQ(confirmed, expected);
        // A tap beside the buttons closes what is still open, so the next case starts without a
        // tooltip.
        Tap(Positions[2]);
    }
}

// A phone reports touches while the game still draws a frame, and the game handles them in the next one.
TEST_F(TooltipTest, OnASlowDeviceOnlyADoubleTapDoesntConfirm) {
    Button& button = AddButton({0, 0});
    bool isConfirmed = false;
    button.Clicked.Add([&] { isConfirmed = TooltipManager::Instance()->ConfirmToolTip(button); });
    // The first tap ends this long before a frame, and the second one begins this long after the first.
    const auto tapTwice = [&](float frame, float before, float interval) {
        isConfirmed = false;
        Tap({0, 0}, frame);
        // Time left from now until the second press. With a frame of 0.11, before 0.055 and an
        // interval of 0.265 it is 0.21; one whole frame passes, 0.1 remains, and the press is
        // reported as 0.01 s old when its frame is handled.
        float time = -before + interval;
        for (; time > frame; time -= frame) app_.Step(frame);
        Touches::Press(0, Screen::Size() / 2.0f, frame - time);
        app_.Step(frame);
        Touches::Release(0);
        app_.Step(frame);
        TooltipManager::Instance()->CloseCurrentTooltipInstantly();
        return isConfirmed;
    };
    for (const float frame : {0.02f, 0.11f, 0.15f, 0.2f, 0.3f}) {
        for (const float before : {0.0f, 0.5f * frame, 0.9f * frame}) {
            SCOPED_TRACE(testing::PrintToString(frame) + ' ' + testing::PrintToString(before));
            for (const float interval : {0.1f, 0.15f, 0.19f}) {
                // A shorter interval would put the second press before the frame that handled the
                // first tap.
                if (interval > before) EXPECT_FALSE(tapTwice(frame, before, interval)) << interval;
            }
            // The player has to see the tooltip first.
            EXPECT_TRUE(tapTwice(frame, before, before + std::max(0.2f, frame) + 0.01f));
        }
    }
}

TEST_F(TooltipTest, StandsBesideItsControlAndTakesNoTouches) {
    // The screen reaches 768 up and 1365.5 sideways from its centre, so buttons of 200 at 660 and
    // 1260 end 8 and 5.5 short of the edges.
    for (const Vec2& position : {Vec2(0, 0), Vec2(0, 660), Vec2(1260, 0), Vec2(-1260, 660)}) {
        SCOPED_TRACE(testing::PrintToString(position.x) + ' ' + testing::PrintToString(position.y));
        const auto& control = AddButton(position).Object().GetRectTransform();
        SceneObject& tooltip = TooltipManager::Instance()->OpenTooltipLayout(
            TextMessageConfig{{"APP_UI_MAINTENANCE_TITLE"}, {"APP_UI_MAINTENANCE_TEXT"}}, control);
        app_.Step(0.2f);
        const Rect area = tooltip.GetRectTransform().WorldBounds(), button = control.WorldBounds();
        EXPECT_EQ(area.Intersection(Canvas::Area()), area) << "it is on the screen";
        EXPECT_EQ(area.Intersection(button).Size().x * area.Intersection(button).Size().y, 0);
        // One of the two distances is the gap between facing edges, depending on whether the
        // tooltip is above or below.
        EXPECT_LT(std::min(std::abs(area.min.y - button.max.y), std::abs(button.min.y - area.max.y)), 60);
        const SceneObject* touched = Touches::ObjectAt(Screen::Size() / 2.0f + area.Center());
        EXPECT_FALSE(touched && touched->IsChildOf(tooltip));
    }
}

TEST_F(TooltipTest, StaysOnTheScreenAndClosesWithItsControl) {
    TooltipManager& manager = *TooltipManager::Instance();
    const SceneObject* closed = nullptr;
    manager.Closed.Add([&](SceneObject& tooltip) { closed = &tooltip; });
    for (const bool isDestroyed : {false, true}) {
        SceneObject& control = AddButton({0, 0}).Object();
        control.GetRectTransform().SetSize({200, 1400});  // no room above or below
        const Ref<SceneObject> tooltip =
            &manager.OpenTooltipLayout(TextMessageConfig{{"UI_INFO"}, {}}, control.GetRectTransform());
        app_.Step(0.2f);
        ASSERT_TRUE(tooltip);
        const Rect area = tooltip->GetRectTransform().WorldBounds();
        EXPECT_EQ(area.Intersection(Canvas::Area()), area);
        // The address is kept now because the reference is expected to be empty once the tooltip
        // closes.
        const SceneObject* opened = tooltip.Get();
        isDestroyed ? Destroy(control) : control.SetActive(false);
        app_.Step(0.1f);
        app_.Step(0.1f);
        EXPECT_FALSE(tooltip);
        EXPECT_EQ(closed, opened);
    }
}

TEST_F(TooltipTest, AMissingTitleOrTextTakesNoSpace) {
    const auto& control = AddButton({0, 0}).Object().GetRectTransform();
    const auto heightOf = [&](const TextMessageConfig& config) {
        // No frame passes before the size is read, so the height has to be final when the call
        // returns.
        return TooltipManager::Instance()->OpenTooltipLayout(config, control).GetRectTransform().Size().y;
    };
    const float whole = heightOf({{"UI_INFO"}, {"UI_INFO"}});
    EXPECT_LT(heightOf({{"UI_INFO"}, {}}), whole - 40);
    EXPECT_LT(heightOf({{}, {"UI_INFO"}}), whole - 40);
}

}  // namespace
}  // namespace Qarn::UI
