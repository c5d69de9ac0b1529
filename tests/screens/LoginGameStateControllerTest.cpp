/*
 * Plays the login screen as a player would: objects are found by name in whatever is on top,
 * tapped or filled, and the app is stepped until the expected object or state appears. Then the
 * save, the account and the badges are checked. Tap, Type and the popup helpers all look things up
 * through one search, so what lies behind an open popup can't be reached before that popup is
 * closed. Signing in has a fixed order: open the screen, choose the phone, send a code, close the
 * message, verify. Some tests put files in place of other devices' games, or install a sign-in
 * service that stays silent or fails.
 */
#include "screens/login/LoginGameStateController.h"

#include <stdexcept>
#include <string>

#include "engine/draw/Camera.h"
#include "engine/files/PlayerFiles.h"
#include "engine/http/Http.h"
#include "engine/input/Touches.h"
#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/layout/RectTransform.h"
#include "network/AccountManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "notifications/BadgeUtils.h"
#include "screens/dashboard/DashboardFeatures.h"
#include "shell/input/EscManager.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/account/KeptGames.h"

namespace Qarn {
namespace {

using Engine::SceneObject;

class LoginGameStateControllerTest : public LobbyTest {
protected:
    // Finds an object that the player sees: in the newest popup, or on the screen.
    static SceneObject* Find(std::string_view name) {
        // Without the login screen nothing is found, even if a popup is open, so waits built on
        // this go on while the screen is still on its way.
        if (!Shown<LoginGameStateController>()) return nullptr;
        const UI::PopupManager& popups = *UI::PopupManager::Instance();
        // The last child of the holder is the newest popup. While one is visible only that one is
        // searched, so a part of the same name on the screen behind it is not taken by mistake.
        const SceneObject& top = popups.IsPopupVisible() ? *popups.GetPopupsHolder().Children().back()
                                                         : Shown<LoginGameStateController>()->Object();
        SceneObject* found = top.FindPart(name);
        // A part that exists but is switched off counts as absent. Tests rely on this to ask
        // whether a status text is shown.
        return found && found->IsActive() ? found : nullptr;
    }
    void Tap(std::string_view name) {
        // The taps happen inside the condition: the app steps while the object is absent or
        // covered, and the first attempt that hits it ends the wait.
        Engine::StepWhile(app, [&] { return !Find(name) || !TapTwice(*Find(name)); });
        Step(0.5f);
    }
    // Impatient players tap twice. Returns false if something covers the object.
    bool TapTwice(const SceneObject& object) {
        for (const Engine::Camera* camera : Engine::Camera::All()) {
            // The object may belong to any camera, so its centre is projected through one after
            // another until a touch there lands on the object or on a child of it.
            const Engine::Vec2 point = camera->WorldToScreen(object.GetRectTransform().WorldBounds().Center());
            const SceneObject* touched = Engine::Touches::ObjectAt(point);
            if (!touched || !touched->IsChildOf(object)) continue;
            // Both taps use the point computed before the first one. If the first tap closes a
            // popup, the second lands on whatever is there then, as a real finger would.
            for (int taps = 0; taps < 2; ++taps) {
                Engine::Touches::Press(0, point);
                app.Step(0.03f);
                Engine::Touches::Release(0);
                app.Step(0.03f);
            }
            return true;
        }
        return false;
    }
    void Type(std::string_view name, std::string text) {
        Engine::StepWhile(app, [&] { return !Find(name); });
        // The text is set directly, without touches, so it is enough that the field is shown.
        Find(name)->Require<Engine::TextInput>().SetText(std::move(text));
    }
    // The server's answer may open a popup, whose texts the player reads and closes.
    void WaitForPopup(const char* part) {
        Engine::StepWhile(app, [&] { return !Find(part); });
    }
    void OpenScreen() {
        Manager().GoTo(GameStateId::Login);
        Step(1);
    }
    // The first test signs in with 0123 456789 and later with this default, and expects the same
    // account, so the leading zero must make no difference.
    void SignInByPhone(const char* number = "123 456789") {
        OpenScreen();
        Tap("ByPhone");
        Type("Fields/Country", "49");
        Type("Fields/Number", number);
        Tap("SendCode");
        ReadCode();
    }
    // The message is shown in front of the field for its code, and enters it.
    void ReadCode() {
        WaitForPopup("Message");
        Step(1);
        // The newest popup hides everything else from the search, so the message has to be closed
        // before the button that verifies the code can be found.
        Tap("Close");
        Tap("Verify");
    }
    // The player has said yes, and goes on with another account.
    void YesAndReturn(const std::string& oldAccount) {
        Tap("Yes");
        // The new user id alone is not enough to go on: the save must be changeable again, and the
        // game must have left both the login and the reload state. Otherwise the next step would
        // run in the middle of the change.
        Engine::StepWhile(app, [&] {
            const GameStateId state = Manager().CurrentGameState().StateId();
            return UserId() == oldAccount || !AccountManager::CanChangePlayerSave() || state == GameStateId::Login ||
                   state == GameStateId::Reload;
        });
        Step(1);
    }

    static std::string UserId() { return GameManager::Instance()->PlayerSaveManager()->GetUserId(); }
};

// With g gems at the start, the balance goes to g + 500 with the gift, to g + 1000 when the lobby
// gives it again, and back to g + 500 when 500 are taken. Later g + 500 shows that the first
// account has returned, and plain g that a new one has begun.
TEST_F(LoginGameStateControllerTest, APlayerSignsInAndOutReturnsAndDeletesTheAccount) {
    const std::int32_t gems = Save().GetCurrency(CurrencyType::Gems);
    const std::string first = UserId();
    SignInByPhone("0123 456789");
    WaitForPopup("Message");
    Step(1);
    Tap("Close");  // signed in
    // The gift comes some time after the popup is closed. This waits for a change of any size, and
    // the check after it tests the amount.
    Engine::StepWhile(app, [&] { return Save().GetCurrency(CurrencyType::Gems) == gems; });
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 500);
    Tap("Close");  // the gift
    EXPECT_TRUE(GameManager::Instance()->LoginManager()->IsUserLoggedIn());

    // If the game ended before, the lobby gives it.
    Save().GetPlayerTracker().SetLoginIncentiveReceived(false);
    Manager().GoTo(GameStateId::Dashboard);
    Step(1);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 1000);
    for (const Engine::Label* text : Shown<DashboardFeatures>()->Object().GetAllInChildren<Engine::Label>()) {
        EXPECT_NE(text->Text(), "Keep your game") << "the banner that promises it is gone";
    }
    Save().AddCurrency(CurrencyType::Gems, -500, "Test");
    OpenScreen();

    Tap("SignOut");
    YesAndReturn(first);
    // Signing out leads to another user id. It is kept because the next change of account waits
    // until this id is gone.
    const std::string second = UserId();
    EXPECT_FALSE(GameManager::Instance()->LoginManager()->IsUserLoggedIn());

    SignInByPhone();
    // The number belongs to the first account while the device now plays the second, so the player
    // has to choose. The cloud's game is the first one.
    Tap("Cloud/Choose");
    YesAndReturn(second);
    EXPECT_EQ(UserId(), first);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems + 500);

    OpenScreen();
    Tap("SignedIn/More/Delete");
    Tap("Confirm");
    // Deleting asks for a code just as signing in does.
    ReadCode();
    YesAndReturn(first);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gems), gems);
}

// Another device has often stored the same, or more.
TEST_F(LoginGameStateControllerTest, TheLobbyOnlyAsksAboutGamesWithMoreProgress) {
    Save().SetAvatarLevel(3);
    Engine::Await(app, GameManager::Instance()->AccountManager()->StoreAllChanges());
    // The confirmed file holds level 3 once the changes are stored, so its copy is a kept game
    // that equals the current one and gives no reason to ask.
    Engine::PlayerFiles::Write("save.conflict.json", Engine::PlayerFiles::Read("save.confirmed.json").value());
    const auto games = GameManager::Instance()->ApiServer()->LoadKeptSaves();
    ASSERT_EQ(games.size(), 1u);
    EXPECT_FALSE(IsWorthAsking(games[0]));
    // The kept game stays at level 3 while the current one drops to 2, so now it is ahead.
    Save().SetAvatarLevel(2);
    EXPECT_TRUE(IsWorthAsking(games[0]));
}

TEST_F(LoginGameStateControllerTest, GamesThatOtherDevicesLeaveBehindDoNotPileUp) {
    Engine::Await(app, GameManager::Instance()->AccountManager()->StoreAllChanges());
    const std::string file = Engine::PlayerFiles::Read("save.confirmed.json").value();
    for (const char* name : {"save.kept", "save.conflict", "save.conflict.2", "save.conflict.3", "save.conflict.4"}) {
        Engine::PlayerFiles::Write(name + std::string(".json"), file);
    }
    const auto load = [] { return GameManager::Instance()->ApiServer()->LoadKeptSaves(); };
    auto games = load();
    EXPECT_EQ(games.size(), 5u);
    // Five equal games are kept, and one of them goes. It has to be one of the four conflicts, as
    // save.kept.json must remain.
    DeleteOutdatedGames(games);
    EXPECT_EQ(load().size(), 4u);
    EXPECT_TRUE(Engine::PlayerFiles::Exists("save.kept.json")) << "the player had a choice";
}

TEST_F(LoginGameStateControllerTest, ABadgeLeadsToTheGiftUntilThePlayerHasSeenIt) {
    EXPECT_EQ(BadgeUtils::GetAccountBadgeCount(), 0) << "beginners have nothing to lose";
    Save().SetAvatarLevel(3);
    EXPECT_EQ(BadgeUtils::GetAccountBadgeCount(), 1);
    OpenScreen();
    // Opening the screen is enough to clear the badge; the player has not signed in.
    EXPECT_EQ(BadgeUtils::GetAccountBadgeCount(), 0);
}

TEST_F(LoginGameStateControllerTest, AnAddressIsOnlyTypedOnce) {
    const auto textOf = [](const char* field) { return Find(field)->Require<Engine::TextInput>().Text(); };
    OpenScreen();
    Tap("ByEmail");
    Tap("NewUser");
    Type("NewUserEmail/Email", "ann@home");
    // This closes the form, and what was typed has to be there when it opens again.
    GameManager::Instance()->EscManager()->ProcessEsc();
    Tap("NewUser");
    EXPECT_EQ(textOf("NewUserEmail/Email"), "ann@home");
    GameManager::Instance()->EscManager()->ProcessEsc();
    Type("EmailLogin/Email", "bob@home");
    Tap("Forgotten");
    EXPECT_EQ(textOf("ResetEmail/Email"), "bob@home");
}

TEST_F(LoginGameStateControllerTest, NobodyWaitsForeverOrForAnError) {
    // Signing in by address or code gets a promise that nobody fulfils. The other calls return the
    // shared answer, which is pending until the test rejects it or puts a rejected one in its
    // place.
    struct SilentService final : Engine::SignIn {
        Engine::Promise<> RegisterEmail(std::string, std::string) override { return answer; }
        Engine::Promise<std::string> WithEmail(std::string, std::string) override { return {}; }
        Engine::Promise<> SendPasswordReset(std::string) override { return answer; }
        Engine::Promise<> SendCode(std::string) override { return answer; }
        Engine::Promise<std::string> WithCode(std::string, std::string) override { return {}; }
        Engine::Promise<> answer;
    };
    auto& service = Engine::SignIn::Install<SilentService>();
    const auto hasFailed = [] { return Find("PhoneLogin/Status") != nullptr; };
    OpenScreen();
    Tap("ByPhone");
    Tap("SendCode");
    // With the half second of the tap, about 28.5 seconds pass without an error and about 31.5
    // bring one, so the time limit has to lie between them.
    Step(28);
    EXPECT_FALSE(hasFailed());
    Step(3);
    EXPECT_TRUE(hasFailed());
    service.answer.Reject(Engine::HttpError("no connection", true));  // too late to matter

    // This answer has failed before anyone asks for it, so the error must show within the steps of
    // the tap itself, not only when the time is up.
    service.answer = Engine::Promise<>::Rejected(Engine::HttpError("no connection", false));
    GameManager::Instance()->EscManager()->ProcessEsc();
    Tap("ByPhone");
    // The error of the last attempt is gone when the form is opened again.
    EXPECT_FALSE(hasFailed());
    Tap("SendCode");
    EXPECT_TRUE(hasFailed());

    GameManager::Instance()->EscManager()->ProcessEsc();
    Tap("ByEmail");
    Tap("EmailLogin/SignIn");
    // The login by address never gets an answer, so it runs into the time limit as well.
    Step(31);
    EXPECT_FALSE(Find("EmailLogin/Status"));
    EXPECT_TRUE(Find("Message")) << "a popup tells it";
}

}  // namespace
}  // namespace Qarn
