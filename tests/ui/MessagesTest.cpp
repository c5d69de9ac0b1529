/*
 * Opens the message popups in the Bootstrap scene and checks their texts, what closes them and
 * which actions they run. Some tests tap a button directly, which needs no layout; others press
 * points on the screen, so that the search for the touched object is covered too. The latter have
 * to step the app before and after a touch, because popups open, close and accept touches over
 * time.
 */
#include <gmock/gmock.h>

#include <exception>
#include <functional>
#include <memory>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/files/Assets.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/input/EscManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/messages/FinalPopups.h"
#include "ui/messages/NetworkErrorPopup.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn::UI {
namespace {

// Tests of the message popups with the game's own templates and texts.
class MessagesTest : public testing::Test {
protected:
    MessagesTest() {
        // Fixes the screen size before the scene is loaded, since the touch points in the tests
        // are given in its pixels.
        Engine::Screen::Set(2731, 1536);
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
    }

    static std::string TextOf(const CustomClosablePopup& popup, const char* name) {
        return popup.Part<Engine::Label>(name).Text();
    }
    // Calls the button itself, so it works even if something covers it.
    static void Tap(const CustomClosablePopup& popup, const char* name) { popup.Part<Engine::Button>(name).Tap(); }
    static void PressBack() { GameManager::Instance()->EscManager()->ProcessEsc(); }
    static const CustomClosablePopup& Top() {
        return *PopupManager::Instance()->GetPopupsHolder().GetAllInChildren<CustomClosablePopup>().back();
    }
    static int OpenCount() { return PopupManager::Instance()->OpenedPopupsCount(); }

    Engine::App app_;
};

TEST_F(MessagesTest, TouchesDoNotGoThroughAnyPopup) {
    Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
    Engine::Camera::All().back()->Object().Add<Engine::TouchLayer>();
    for (const std::string& path : Engine::Assets::Keys(Engine::Template::Files)) {
        if (!path.starts_with(PopupManager::POPUP_PREFABS_RESOURCES_PATH)) continue;
        Engine::SceneObject& popup =
            Instantiate(Engine::Template::Require(path), &PopupManager::Instance()->GetPopupsHolder());
        app_.Step(0.3f);
        // A point near the left edge at half of the height, 1536 / 2 = 768, well away from the
        // middle of the screen.
        const Engine::SceneObject* touched = Engine::Touches::ObjectAt({30, 768});
        // Touching nothing fails just like touching something behind the popup.
        EXPECT_TRUE(touched && touched->IsChildOf(popup)) << path;
        // Removed at once, so that it can't catch the touch meant for the next template.
        DestroyNow(popup);
    }
}

TEST_F(MessagesTest, ShowTranslatedAndRawTexts) {
    // The 3 fills the placeholder of the translated text, which gives "Day 3".
    const auto& translated =
        OpenTextMessagePopup(TextMessageConfig{{"UI_INFO"}, {"APP_UI_ATTENDANCE_REWARDS_DAY", {3}}});
    EXPECT_EQ(TextOf(translated, "Message"), "Day 3");
    const auto& raw = OpenTextMessagePopup(RawTextMessageConfig{"UI_INFO", "<b>Robin</b>"});
    // A raw title is shown as it stands, even if it is also the key of a translation.
    EXPECT_EQ(TextOf(raw, "Title"), "UI_INFO");
    EXPECT_EQ(TextOf(raw, "Message"), Engine::EscapeMarkup("<b>Robin</b>")) << "names can't contain tags";
}

TEST_F(MessagesTest, AQuestionStaysOpenUntilItsActionClosesIt) {
    int answers = 0;
    YesNoPopupConfig config{{{"UI_INFO"}, {"UI_INFO"}}};
    // The action is handed its popup and has to close it; answering alone leaves it open.
    config.onYesAction = [&](YesNoPopup& popup) {
        ++answers;
        popup.Close();
    };
    config.yesTextKey = "UI_QUIT";
    // The raw message takes the place of the translated one given above.
    config.rawMessage = "250";
    const YesNoPopup& popup = OpenYesNoPopup(config);
    EXPECT_EQ(TextOf(popup, "Message"), "250");
    EXPECT_EQ(TextOf(popup, "Yes/Content/Text"), "Quit");
    EXPECT_EQ(TextOf(popup, "No/Content/Text"), "No");
    // No action is set for this answer, so the question stays open.
    Tap(popup, "No");
    EXPECT_EQ(OpenCount(), 1);
    Tap(popup, "Yes");
    // The popup is closed by now, so the second tap must not run the action again.
    Tap(popup, "Yes");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(OpenCount(), 0);
}

TEST_F(MessagesTest, OnlyTheirButtonAnswersPopupsThatNeedAnAnswer) {
    // The return types are written out because a lambda would otherwise drop the reference and try
    // to return a copy of the popup.
    const std::function<CustomClosablePopup&()> cases[] = {
        [&]() -> CustomClosablePopup& { return OpenBlockingTextMessagePopup({{"UI_INFO"}, {"UI_INFO"}}); },
        [&]() -> CustomClosablePopup& { return OpenServerMaintenancePopup(); },
        [&]() -> CustomClosablePopup& { return OpenExpiredSessionPopup(); },
        [&]() -> CustomClosablePopup& { return OpenUpgradeClientPopup(); },
        [&]() -> CustomClosablePopup& { return OpenNetworkErrorPopup(); },
    };
    for (const auto& open : cases) {
        const CustomClosablePopup& popup = open();
        SCOPED_TRACE(popup.Object().Name());
        Tap(popup, "Shade");
        PressBack();
        // The other ways out are tried first: neither the background nor the back key closes these
        // popups, and their close button is hidden.
        EXPECT_FALSE(popup.Part("Close").IsActive());
        EXPECT_EQ(OpenCount(), 1);
        PopupManager::Instance()->CloseAllPopupsInstantly();
    }
}

// The second touch mustn't hit what lies behind the popup that the first one has closed.
TEST_F(MessagesTest, ADoubleTapClosesOnlyOnePopup) {
    for (const float interval : {0.05f, 0.1f, 0.2f, 0.3f}) {
        for (int i = 0; i < 2; ++i) OpenTextMessagePopup(TextMessageConfig{{"UI_INFO"}, {"UI_INFO"}});
        const auto wait = [this](float seconds) {
            // Subtracting half a step keeps rounding from adding a frame: 0.05 seconds gives
            // exactly 5 steps.
            for (float time = 0; time < seconds - 0.005f; time += 0.01f) app_.Step(0.01f);
        };
        wait(0.5f);
        for (int tap = 0; tap < 2; ++tap) {
            Engine::Touches::Press(0, {4, 4});
            app_.Step(0.01f);
            Engine::Touches::Release(0);
            // The presses are interval + 0.01 seconds apart. At 0.21 the second one is still
            // ignored and one popup remains; at 0.31 it closes the other.
            wait(interval);
        }
        constexpr float Longest = 0.25f;  // of a double tap
        EXPECT_EQ(OpenCount(), interval < Longest ? 1 : 0) << interval;
        PopupManager::Instance()->CloseAllPopupsInstantly();
        // Leaves enough time for the next interval to start without a tap that is still
        // remembered.
        wait(0.5f);
    }
}

// The close button and the background are tapped in the same frame, and then the back key is pressed.
TEST_F(MessagesTest, StackedPopupsCloseOneByOne) {
    for (int i = 0; i < 3; ++i) OpenTextMessagePopup(TextMessageConfig{{"UI_INFO"}, {"UI_INFO"}});
    OpenAppExitPopup();
    app_.Step(0.3f);
    app_.Step(0.1f);
    // There are four popups, the exit question on top. Each round tries three ways to close one,
    // yet the count may only fall by one: 4, 3, 2, 1, 0.
    for (int left = OpenCount(); left > 0; --left) {
        const CustomClosablePopup& top = Top();
        const Engine::Vec2 close = top.Part("Close").GetRectTransform().WorldBounds().Center();
        // Bounds are measured from the middle of the screen and touches from its corner, hence the
        // shift by half of the size.
        Engine::Touches::Press(0, Engine::Screen::Size() / 2.0f + close);
        Engine::Touches::Press(1, {4, 4});
        app_.Step(0.1f);
        Engine::Touches::Release(0);
        Engine::Touches::Release(1);
        app_.Step(0.1f);
        PressBack();
        EXPECT_EQ(OpenCount(), left - 1) << top.Object().Name();
        // Lets the closing end, so that the next popup accepts touches again.
        app_.Step(0.2f);
        app_.Step(0.1f);
    }
    app_.Step(0.1f);
    // Closed popups must also leave the holder, not just stop being counted as open.
    EXPECT_EQ(PopupManager::Instance()->GetPopupsHolder().Children().size(), 0);
}

TEST_F(MessagesTest, ANetworkErrorTriesAgainUntilTheGameCantContinue) {
    NetworkErrorPopup& popup = OpenNetworkErrorPopup();
    int tries = 0;
    popup.ClickedButton.Add([&] { ++tries; });
    // The back key counts as a try, like the button, so the two together make 2. Neither closes
    // the popup; only OkCanContinue does.
    PressBack();
    Tap(popup, "Do");
    EXPECT_EQ(tries, 2);
    EXPECT_EQ(OpenCount(), 1);
    popup.OkCanContinue();
    EXPECT_EQ(OpenCount(), 0);

    GameManager& game = *GameManager::Instance();
    // The failed load is caught here, because the wait would otherwise throw and end the test.
    Engine::Await(app_,
                  game.LoadPlayer("http://127.0.0.1:1#salt-key").Catch([](std::exception_ptr) {}));  // nobody answers
    // The load has failed, so a default save is put in place for the lock that is checked below.
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(game.LibraryManager()->DefaultPlayerSaveData()));
    OpenNetworkErrorPopup().MarkGameCantContinueFromHere();
    EXPECT_TRUE(GameManager::PlayerSave()->Locked());
    // Now the button closes the popup and starts a login. As nobody answers, a new popup follows;
    // the second round shows that this can be repeated.
    for (int i = 0; i < 2; ++i) {
        Tap(Top(), "Do");
        EXPECT_EQ(OpenCount(), 0) << "it logs in";
        Engine::StepWhile(app_, [] { return OpenCount() == 0; });
    }
}

TEST_F(MessagesTest, TheExitQuestionEndsTheGame) {
    Tap(OpenAppExitPopup(), "No");
    EXPECT_FALSE(Engine::App::IsQuitting());
    Tap(OpenAppExitPopup(), "Yes");
    EXPECT_TRUE(Engine::App::IsQuitting());
}

}  // namespace
}  // namespace Qarn::UI
