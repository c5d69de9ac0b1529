/*
 * Runs the account screen: signing in by email or phone, registering, resetting a password,
 * linking the sign-in to the game, and signing out. panels_ holds the current panel, DrawPanel
 * prepares each one that is shown, and ShowStatus writes problems into it. Both ways to sign in
 * end in a token for ReadLink, which finds out whether the sign-in has a game already. If not,
 * Link ties it to this game; if so, the player chooses between Link and SwitchToCloud. Requests to
 * the sign-in service and the login manager mostly run through WaitForSignIn, and their failures
 * end in a status line or a popup.
 */
#include "screens/login/LoginGameStateController.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "screens/startup/SessionManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/account/DeleteAccountPopup.h"
#include "ui/account/KeptGames.h"
#include "ui/account/LoginOverwritePopup.h"
#include "ui/account/LoginPhoneVerificationPopup.h"
#include "ui/account/LoginResendEmailVerificationPopup.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/ErrorHandlerManager.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {

using Engine::Button, Engine::Label, Engine::SignIn, Engine::SignInProblem;
using UI::TextMessageConfig, UI::YesNoPopup, UI::YesNoPopupConfig;

ENGINE_COMPONENT(LoginGameStateController);

namespace {

LoginManager& Login() { return *GameManager::Instance()->LoginManager(); }

void Report(const char* event, Engine::EventData data = {}) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(event, std::move(data), ProviderId::AnalyticsSdk);
}

// What the ranger says beside a panel.
const char* RemarkOn(LoginNavigation panel) {
    // A game with its own server has no other devices, and can't send text messages.
    const bool isOwnServer = GameManager::Instance()->ApiServer()->IsOwnServer();
    // The order decides. Success and password reset have the same remark on each kind of server,
    // so they come first. The check for an own server has to precede the last line, or its phone
    // panel would get the phone warning.
    if (panel == LoginNavigation::SignedIn) return "APP_UI_AUTH_SAVE_SUCCESS";
    if (panel == LoginNavigation::ResetEmail) return "APP_UI_AUTH_RESET_TEXT";
    if (isOwnServer) return "APP_UI_AUTH_SELECTION_DEVICE_TEXT";
    return panel == LoginNavigation::PhoneLogin ? "APP_UI_AUTH_PHONE_WARNING" : "APP_UI_AUTH_SELECTION_TEXT";
}

// Returns the popup so that the caller can add what happens when it closes, as ResetPassword does.
UI::TextMessagePopup& TellOfEmail(const char* title, const char* text, const std::string& email) {
    return UI::OpenTextMessagePopup(TextMessageConfig{{title}, {text, {email}}});
}

void ClosePopup(YesNoPopup& popup) { popup.Close(); }

// An exception_ptr can't be inspected directly, so the error is thrown again to learn its type.
// The pointer must not be null. Errors of any other type give false.
bool IsProblem(const std::exception_ptr& error, SignInProblem problem) {
    try {
        std::rethrow_exception(error);
    } catch (const SignIn::Error& reason) {
        return reason.problem == problem;
    } catch (...) {
        return false;
    }
}

}  // namespace

// --- Panels

void LoginGameStateController::OnCreate() {
    panels_.Shown.Add(this, &LoginGameStateController::DrawPanel);
    using enum LoginNavigation;
    constexpr std::pair<const char*, LoginNavigation> Ways[] = {
        {"ByEmail", EmailLogin},
        {"ByPhone", PhoneLogin},
        {"NewUser", NewUserEmail},
        {"Forgotten", ResetEmail},
    };
    for (const auto& [button, panel] : Ways) {
        // The panel is captured by value, because the table and the loop variable are gone by the
        // time of the tap.
        Part<Button>(button).Clicked.Add(this, [this, panel] {
            if (panel == EmailLogin) Report("login_auth_method_selected", {{"AuthMethod", "Email"}});
            if (panel == PhoneLogin) Report("login_auth_method_selected", {{"AuthMethod", "Phone"}});
            panels_.Open(panel);
        });
    }
    using Action = void (LoginGameStateController::*)();
    constexpr std::pair<const char*, Action> Actions[] = {
        {"EmailLogin/SignIn", &LoginGameStateController::SignInWithEmail},
        {"NewUserEmail/Register", &LoginGameStateController::RegisterEmail},
        {"ResetEmail/Reset", &LoginGameStateController::ResetPassword},
        {"PhoneLogin/SendCode", &LoginGameStateController::RequestCode},
        {"SignedIn/SignOut", &LoginGameStateController::AskToSignOut},
    };
    for (const auto& [button, action] : Actions) {
        Part<Button>(button).Clicked.Add(this, [this, action] {
            // Clears the message of the last attempt first, so that it doesn't stand beside the
            // outcome of the new one.
            ShowStatus("");
            (this->*action)();
        });
    }
    // The kept games are loaded at the tap, and not taken over from the check in ShowMenu.
    Part<Button>("Kept").Clicked.Add(this,
                                     [] { OfferKeptGames(GameManager::Instance()->ApiServer()->LoadKeptSaves()); });
    // The names become std::string here so that "+" can join them to the path below.
    for (const std::string panel : {"AuthSelection", "SignedIn"}) {
        Part<Button>(panel + "/More/Delete").Clicked.Add(this, [] { OpenDeleteAccountPopup(); });
    }
}

void LoginGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    PlayerSave().GetLocalPlayerSaveData().hasSeenAccountScreen = true;
    Part("Kept").SetActive(!GameManager::Instance()->ApiServer()->LoadKeptSaves().empty());
    Part("Gift").SetActive(!PlayerSave().GetPlayerTracker().LoginIncentiveReceived());
    PanelsManager::Instance()->TopPanel().OverrideBackButtonAction({this, [this] { panels_.Back(); }});
    if (!Login().IsUserLoggedIn()) {
        Report("login_menu_opened");
        return panels_.Restart(LoginNavigation::AuthSelection);
    }
    // The panel is shown at once, and the answer to the check comes later. It corrects the panel
    // only if it clearly says that the link is gone.
    panels_.Restart(LoginNavigation::SignedIn);
    // Another device may have given the sign-in to its own game.
    Login()
        .CheckLink()
        .Then(this,
              [this](bool isLinked) {
                  // The answer may arrive after the player has left the screen. Then no panel is
                  // opened, and the next ShowMenu starts anew anyway.
                  if (!isLinked && Object().IsActive()) panels_.Restart(LoginNavigation::AuthSelection);
              })
        .Catch([](std::exception_ptr) {});  // without a network, it stays as it is
}

void LoginGameStateController::HideMenu() {
    Login().CancelTasks();
    MenuGameStateController::HideMenu();
}

void LoginGameStateController::DrawPanel(LoginNavigation panel) {
    Part("Guard").SetActive(true);
    ShowStatus("");
    Part<Label>("Remark/Text").SetKey({RemarkOn(panel)});
    if (panel == LoginNavigation::SignedIn) ShowSignedIn();
    const std::string& email = TextOf("EmailLogin/Email");
    // Carries the address typed for signing in over to the panels for registering and resetting.
    // If none was typed, their fields stay as they are.
    if (!email.empty() && (panel == LoginNavigation::NewUserEmail || panel == LoginNavigation::ResetEmail)) {
        // The name of the enum value is also the name of the panel's part, here and in ShowStatus.
        // Renaming one without the other breaks the lookup.
        Part(Engine::Enum::Name(panel)).Part<Engine::TextInput>("Email").SetText(email);
    }
}

void LoginGameStateController::ShowSignedIn() {
    Part<Label>("Provider")
        .SetKey({"APP_UI_AUTH_SIGNED_IN"}, {LocalizationManager::Instance().Translate(Login().GetLogInProvider())});
    Part<Label>("Account").SetText(Login().GetLogInCredentials());
    Part<Label>("Avatar/Level/Number").SetText(fmt::format("{}", AvatarLevel()));
    // This runs whenever the signed-in panel is drawn, so the call itself has to tell whether the
    // reward was given just now. Only then do the thanks follow.
    if (!Login().CheckAndRewardLoginIncentive()) return;
    auto& thanks = UI::OpenTextMessagePopup(
        TextMessageConfig{{"APP_UI_LOGIN_INCENTIVE_RECEIVED_TITLE"},
                          {"APP_UI_LOGIN_INCENTIVE_RECEIVED_TEXT", {LoginManager::LOGIN_INCENTIVE}}});
    auto& icon = thanks.Part<Engine::Image>("Icon");
    icon.SetSprite(Engine::Sprite::Find("ui/resource_ingame_crystals"));
    icon.Object().SetActive(true);
}

// Returns a reference, so RegisterEmail and ResetPassword copy the text before they wait: the
// player may edit the field while the request runs.
const std::string& LoginGameStateController::TextOf(std::string_view field) const {
    return Part<Engine::TextInput>(field).Text();
}

// Sorts errors by type through a rethrow: a timeout gets a popup, and the others a line in the
// current panel.
void LoginGameStateController::ShowError(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const SignInTimeout&) {
        OpenSignInErrorPopup(error);
    } catch (...) {
        ShowStatus(TextOfSignInError(error));
    }
}

void LoginGameStateController::ShowStatus(const std::string& textKey) {
    const std::string panel(Engine::Enum::Name(panels_.Current()));
    auto* status = Object().FindPart(panel + "/Status");
    if (status) ShowSignInProblem(*status, textKey);  // panels without fields have none
}

// --- Signing in

void LoginGameStateController::SignInWithEmail() {
    // The promise is passed on unfinished, so ReadLink deals with a failed sign-in as well as with
    // what follows a successful one.
    ReadLink(SignIn::Instance().WithEmail(TextOf("EmailLogin/Email"), TextOf("EmailLogin/Password")));
}

void LoginGameStateController::RegisterEmail() {
    const std::string email = TextOf("NewUserEmail/Email"), password = TextOf("NewUserEmail/Password");
    // Compared before anything is sent, so a mistyped password costs no request.
    if (password != TextOf("NewUserEmail/Repeated")) {
        return ShowStatus("APP_UI_AUTH_PASSWORD_MISMATCH");
    }
    WaitForSignIn(SignIn::Instance().RegisterEmail(email, password))
        .Then(this,
              [=, this] {
                  Report("login_email_registered");
                  // Registering doesn't sign the player in. They go back, find their address
                  // filled in, and sign in from there; ReadLink handles an address that isn't
                  // confirmed yet.
                  panels_.Back();
                  Part<Engine::TextInput>("EmailLogin/Email").SetText(email);
                  TellOfEmail("APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TITLE", "APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TEXT",
                              email);
              })
        .Catch(this, &LoginGameStateController::ShowError);
}

void LoginGameStateController::ResetPassword() {
    const std::string email = TextOf("ResetEmail/Email");
    WaitForSignIn(SignIn::Instance().SendPasswordReset(email))
        .Then(this,
              [=, this] {
                  Part<Engine::TextInput>("EmailLogin/Email").SetText(email);
                  TellOfEmail("APP_UI_AUTH_RESET_SUCCESS_TITLE", "APP_UI_AUTH_RESET_SUCCESS_TEXT", email)
                      .SetCloseFinished({this, [this] { panels_.Restart(LoginNavigation::AuthSelection); }});
              })
        .Catch(this, &LoginGameStateController::ShowError);
}

// "0171 2345" and "171 2345" are the same number of a country.
static std::string WithoutZeros(const std::string& number) {
    // Cuts everything before the first digit from 1 to 9, a typed "+" included: "0171 2345"
    // becomes "171 2345", and "+49" becomes "49". If there is no such digit, the search returns
    // npos, which min turns into the length. The result is then empty, whereas substr would throw
    // for npos.
    return number.substr(std::min(number.find_first_of("123456789"), number.size()));
}

void LoginGameStateController::RequestCode() {
    // Country "0049" and number "0171 2345" give "+49 171 2345". As WithoutZeros drops a typed
    // "+", it is never doubled.
    const std::string phoneNumber =
        "+" + WithoutZeros(TextOf("Fields/Country")) + " " + WithoutZeros(TextOf("Fields/Number"));
    WaitForSignIn(SignIn::Instance().SendCode(phoneNumber))
        .Then(this,
              [=, this] {
                  // The popup may outlast this screen, so it gets a reference that can be tested
                  // instead of a bare pointer. If the screen is gone, the token is dropped.
                  const Engine::Ref<LoginGameStateController> screen(this);
                  OpenPhoneVerificationPopup(phoneNumber, [screen](std::string token) {
                      // ReadLink expects a promise, so the finished token is wrapped in one that
                      // is resolved already.
                      if (screen) screen->ReadLink(Engine::Promise<std::string>::Resolved(std::move(token)));
                  });
              })
        .Catch(this, [this](const std::exception_ptr& error) { ShowStatus(TextOfSignInError(error)); });
}

// --- Linking

void LoginGameStateController::ReadLink(Engine::Promise<std::string> token) {
    WaitForSignIn(Login().ReadUserCredentials(token))
        .Then(this,
              [this](LoginManager::Link link) {
                  // The current panel tells which way the player came, so this has to run before
                  // Link moves on to another panel.
                  Report(panels_.Current() == LoginNavigation::PhoneLogin ? "phone_verified" : "login_email_signin");
                  // A sign-in without a game can be linked right away. Only if there is one does
                  // the player have to choose, since one of the two games is given up.
                  if (link.status != DataStatus::EXISTS) return Link();
                  Report("login_overwrite_prompted");
                  LoginOverwritePopup& popup = OpenOverwritePopup(*link.save);
                  popup.OnUseLocal = {this, [this, &popup] {
                                          popup.Close();
                                          Report("login_overwrite_resolved", {{"OverwriteSelection", "Local"}});
                                          Link();
                                      }};
                  popup.OnUseCloud = {this, [this, &popup] {
                                          popup.Close();
                                          Report("login_overwrite_resolved", {{"OverwriteSelection", "Cloud"}});
                                          SwitchToCloud();
                                      }};
              })
        .Catch(this, [this, token](const std::exception_ptr& error) {
            // The other game may come from a newer version.
            if (GameManager::Instance()->ErrorHandlerManager()->HandleFinalFailure(error)) return;
            // The token tells which step failed. If it isn't rejected, the sign-in itself hasn't
            // failed, and the trouble lies in reading the game or in the wait.
            if (!token.IsRejected()) return OpenSignInErrorPopup(error);
            if (!IsProblem(error, SignInProblem::EmailNotConfirmed)) return ShowError(error);
            // A token from the phone arrives resolved and can't get this far, so the fields of the
            // email panel are the right ones to read.
            OpenResendEmailVerificationPopup(TextOf("EmailLogin/Email"), TextOf("EmailLogin/Password"));
        });
}

void LoginGameStateController::Link() {
    // Reached from ReadLink directly or after the choice of the local game. The signed-in panel
    // opens once the popup is closed, and drawing it also checks for the login reward.
    WaitForSignIn(Login().SaveUserCredentials())
        .Then(this,
              [this] {
                  Report("login_link_successful");
                  UI::OpenTextMessagePopup(
                      TextMessageConfig{{"APP_UI_AUTH_SIGN_IN_SUCCESS"}, {"APP_UI_AUTH_SAVE_SUCCESS"}})
                      .SetCloseFinished({this, [this] { panels_.Restart(LoginNavigation::SignedIn); }});
              })
        .Catch(this, &OpenSignInErrorPopup);
}

void LoginGameStateController::SwitchToCloud() {
    // Unlike the other waits here, this one names NoTimeout. The step after it needs nothing from
    // the screen and therefore doesn't capture it.
    WaitForSignIn(Login().ReloadUserCredentials(), NoTimeout)
        .Then([] { GameManager::Instance()->Relogin(); })
        .Catch(this, &LoginGameStateController::ShowError);
}

// --- Signing out

void LoginGameStateController::AskToSignOut() {
    YesNoPopupConfig config{{{"APP_UI_AUTH_SIGN_OUT_TITLE"}, {"APP_UI_AUTH_SIGN_OUT_TEXT"}}};
    // The popup may still be open when the screen is gone. It closes in either case, but signing
    // out needs the screen.
    config.onYesAction = [screen = Engine::Ref(this)](YesNoPopup& popup) {
        popup.Close();
        if (screen) screen->SignOut();
    };
    config.onNoAction = &ClosePopup;
    UI::OpenYesNoPopup(config);
}

// Without the link, the player would never find this game again.
void LoginGameStateController::SignOut() {
    // The link is checked before anything changes, so a failed check only shows an error and
    // leaves the player signed in.
    WaitForSignIn(Login().CheckLink())
        .Then(this,
              [this](bool isLinked) {
                  if (isLinked) {
                      // Relogin is handed over as a callback, because it must not start before the
                      // new user id is set.
                      return GameManager::Instance()->SessionManager()->SetNewUserId(
                          [] { GameManager::Instance()->Relogin(); });
                  }
                  // With the link lost, the user id stays as it is. The player keeps this game and
                  // lands where they can link it again.
                  panels_.Restart(LoginNavigation::AuthSelection);
                  UI::OpenTextMessagePopup(
                      TextMessageConfig{{"APP_UI_AUTH_LINK_LOST_TITLE"}, {"APP_UI_AUTH_LINK_LOST_TEXT"}});
              })
        .Catch(this, &OpenSignInErrorPopup);
}

}  // namespace Qarn
