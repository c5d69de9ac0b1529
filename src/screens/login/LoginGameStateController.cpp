#include "screens/login/LoginGameStateController.h"

#include <memory>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/services/HelpDesk.h"
#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"
#include "ui/account/DeleteAccountPopup.h"
#include "ui/account/KeptGames.h"
#include "ui/account/LoginOverwritePopup.h"
#include "ui/account/LoginPhoneVerificationPopup.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/notifications/LocalNotificationSettingsPopup.h"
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

void TellOfEmail(const char* title, const char* text, const std::string& email) {
    UI::OpenTextMessagePopup(TextMessageConfig{{title}, {text, {email}}});
}

void ClosePopup(YesNoPopup& popup) { popup.Close(); }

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
    using enum LoginNavigation;
    constexpr std::pair<const char*, LoginNavigation> Ways[] = {
        {"ByEmail", EmailLogin},
        {"ByPhone", PhoneLogin},
        {"NewUser", NewUserEmail},
        {"Forgotten", ResetEmail},
    };
    for (const auto& [button, panel] : Ways) {
        Part<Button>(button).Clicked.Add(this, [this, panel] {
            if (panel == EmailLogin) Report("login_auth_method_selected", {{"AuthMethod", "Email"}});
            if (panel == PhoneLogin) Report("login_auth_method_selected", {{"AuthMethod", "Phone"}});
            OpenPanel(panel);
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
    for (const auto& [button, action] : Actions) Part<Button>(button).Clicked.Add(this, action);
    Part<Button>("NotificationSettings").Clicked.Add(this, [] { OpenLocalNotificationSettingsPopup(); });
    Part<Button>("Faq").Clicked.Add(this, [] { Engine::HelpDesk::Instance().ShowFaq(); });
    for (const std::string panel : {"AuthSelection", "SignedIn"}) {
        Part<Button>(panel + "/More/Delete").Clicked.Add(this, [] { OpenDeleteAccountPopup(); });
        Part<Button>(panel + "/More/Kept").Clicked.Add(this, [] {
            OfferKeptGames(GameManager::Instance()->ApiServer()->LoadKeptSaves());
        });
    }
}

void LoginGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    const DefaultApiServer& api = *GameManager::Instance()->ApiServer();
    const bool isOwnServer = api.IsOwnServer();  // so there are no other devices
    Part<Label>("AuthSelection/Text")
        .SetKey({isOwnServer ? "APP_UI_AUTH_SELECTION_DEVICE_TEXT" : "APP_UI_AUTH_SELECTION_TEXT"});
    const bool hasKeptGames = !api.LoadKeptSaves().empty();
    for (const char* button : {"AuthSelection/More/Kept", "SignedIn/More/Kept"}) {
        Brimwick::Extensions::RequireBelow(Object(), button).SetActive(hasKeptGames);
    }
    Brimwick::Extensions::RequireBelow(Object(), "Gift")
        .SetActive(!GameManager::PlayerSave()->GetPlayerTracker().LoginIncentiveReceived());
    PanelsManager::Instance()->TopPanel().OverrideBackButtonAction({this, &LoginGameStateController::ClosePanel});
    if (!Login().IsUserLoggedIn()) {
        Report("login_menu_opened");
        return Restart(LoginNavigation::AuthSelection);
    }
    Restart(LoginNavigation::SignedIn);
    // Another device may have given the sign-in to its own game.
    Login()
        .CheckLink()
        .Then(this,
              [this](bool isLinked) {
                  if (!isLinked && Object().IsActive()) Restart(LoginNavigation::AuthSelection);
              })
        .Catch([](std::exception_ptr) {});  // without a network, it stays as it is
}

void LoginGameStateController::HideMenu() {
    Login().CancelTasks();
    loginNavigationHistory_.clear();
    MenuGameStateController::HideMenu();
}

void LoginGameStateController::OpenPanel(LoginNavigation panel) {
    loginNavigationHistory_.push_back(panel);
    ShowPanel();
}

void LoginGameStateController::ClosePanel() {
    if (!loginNavigationHistory_.empty()) loginNavigationHistory_.pop_back();
    loginNavigationHistory_.empty() ? GameManager::Instance()->Back() : ShowPanel();
}

void LoginGameStateController::Restart(LoginNavigation panel) {
    loginNavigationHistory_ = {panel};
    ShowPanel();
}

void LoginGameStateController::ShowPanel() {
    const LoginNavigation shown = loginNavigationHistory_.back();
    for (const LoginNavigation panel : Engine::Enum::Values<LoginNavigation>()) {
        Brimwick::Extensions::RequireBelow(Object(), Engine::Enum::Name(panel)).SetActive(panel == shown);
    }
    Part<Label>("Status").SetText("");
    if (shown == LoginNavigation::SignedIn) ShowSignedIn();
}

void LoginGameStateController::ShowSignedIn() {
    Part<Label>("SignedIn/Provider")
        .SetKey({"APP_UI_AUTH_SIGNED_IN"}, {LocalizationManager::Instance().Translate(Login().GetLogInProvider())});
    Part<Label>("SignedIn/Account").SetText(Login().GetLogInCredentials());
    if (!Login().CheckAndRewardLoginIncentive()) return;
    auto& thanks = UI::OpenTextMessagePopup(
        TextMessageConfig{{"APP_UI_LOGIN_INCENTIVE_RECEIVED_TITLE"},
                          {"APP_UI_LOGIN_INCENTIVE_RECEIVED_TEXT", {LoginManager::LOGIN_INCENTIVE}}});
    auto& icon = Brimwick::Extensions::RequireBelow(thanks.Object(), "Icon").Require<Engine::Image>();
    icon.SetSprite(Engine::Sprite::Find("ui/resource_ingame_crystals"));
    icon.Object().SetActive(true);
}

const std::string& LoginGameStateController::TextOf(std::string_view field) const {
    return Part<Engine::TextInput>(field).Text();
}

void LoginGameStateController::ShowError(const std::exception_ptr& error) {
    Part<Label>("Status").SetKey({TextOfSignInError(error)});
}

// --- Signing in

void LoginGameStateController::SignInWithEmail() {
    ReadLink(SignIn::Instance().WithEmail(TextOf("EmailLogin/Email"), TextOf("EmailLogin/Password")));
}

void LoginGameStateController::AskToConfirmEmail() {
    const std::string email = TextOf("EmailLogin/Email"), password = TextOf("EmailLogin/Password");
    YesNoPopupConfig config{
        {{"APP_UI_AUTH_EMAIL_NEEDS_VERIFICATION_TITLE"}, {"APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TEXT", {email}}}};
    config.yesTextKey = "APP_UI_AUTH_RESEND";
    config.noTextKey = "UI_OK";
    config.onYesAction = [=](YesNoPopup& popup) {
        popup.Close();
        WaitForSignIn(SignIn::Instance().RegisterEmail(email, password))
            .Then([email] {
                TellOfEmail("APP_UI_AUTH_EMAIL_NEEDS_VERIFICATION_TITLE", "APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TEXT",
                            email);
            })
            .Catch(&OpenSignInErrorPopup);
    };
    config.onNoAction = &ClosePopup;
    const Engine::SceneObject& popup = UI::OpenYesNoPopup(config).Object();
    Brimwick::Extensions::RequireBelow(popup, "Yes").GetRectTransform().SetSizeDelta({560, 144});
}

void LoginGameStateController::RegisterEmail() {
    const std::string email = TextOf("NewUserEmail/Email"), password = TextOf("NewUserEmail/Password");
    if (password != TextOf("NewUserEmail/Repeated")) {
        Part<Label>("Status").SetKey({"APP_UI_AUTH_PASSWORD_MISMATCH"});
        return;
    }
    WaitForSignIn(SignIn::Instance().RegisterEmail(email, password))
        .Then(this,
              [=, this] {
                  Report("login_email_registered");
                  ClosePanel();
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
                  ClosePanel();
                  TellOfEmail("APP_UI_AUTH_RESET_SUCCESS_TITLE", "APP_UI_AUTH_RESET_SUCCESS_TEXT", email);
              })
        .Catch(this, &LoginGameStateController::ShowError);
}

void LoginGameStateController::RequestCode() {
    const std::string phoneNumber = "+" + TextOf("Fields/Country") + TextOf("Fields/Number");
    WaitForSignIn(SignIn::Instance().SendCode(phoneNumber))
        .Then(this,
              [=, this] {
                  const Engine::Ref<LoginGameStateController> screen(this);
                  OpenPhoneVerificationPopup(phoneNumber, [screen](std::string token) {
                      if (screen) screen->ReadLink(Engine::Promise<std::string>::Resolved(std::move(token)));
                  });
              })
        .Catch(this, &LoginGameStateController::ShowError);
}

// --- Linking

void LoginGameStateController::ReadLink(Engine::Promise<std::string> token) {
    WaitForSignIn(Login().ReadUserCredentials(std::move(token)))
        .Then(this,
              [this](LoginManager::Link link) {
                  Report(loginNavigationHistory_.back() == LoginNavigation::PhoneLogin ? "phone_verified"
                                                                                       : "login_email_signin");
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
        .Catch(this, [this](const std::exception_ptr& error) {
            IsProblem(error, SignInProblem::EmailNotConfirmed) ? AskToConfirmEmail() : ShowError(error);
        });
}

void LoginGameStateController::Link() {
    WaitForSignIn(Login().SaveUserCredentials())
        .Then(this,
              [this] {
                  Report("login_link_successful");
                  UI::OpenTextMessagePopup(
                      TextMessageConfig{{"APP_UI_AUTH_SIGN_IN_SUCCESS"}, {"APP_UI_AUTH_SAVE_SUCCESS"}})
                      .SetCloseFinished({this, [this] { Restart(LoginNavigation::SignedIn); }});
              })
        .Catch(this, &LoginGameStateController::ShowError);
}

void LoginGameStateController::SwitchToCloud() {
    WaitForSignIn(Login().ReloadUserCredentials(), NoTimeout)
        .Then([] { GameManager::Instance()->Relogin(); })
        .Catch(this, &LoginGameStateController::ShowError);
}

// --- Signing out

void LoginGameStateController::AskToSignOut() {
    YesNoPopupConfig config{{{"APP_UI_AUTH_SIGN_OUT_TITLE"}, {"APP_UI_AUTH_SIGN_OUT_TEXT"}}};
    config.onYesAction = [screen = Engine::Ref(this)](YesNoPopup& popup) {
        popup.Close();
        if (screen) screen->SignOut();
    };
    config.onNoAction = &ClosePopup;
    UI::OpenYesNoPopup(config);
}

// Without the link, the player would never find this game again.
void LoginGameStateController::SignOut() {
    WaitForSignIn(Login().CheckLink())
        .Then(this,
              [this](bool isLinked) {
                  if (isLinked) {
                      return GameManager::Instance()->SessionManager()->SetNewUserId(
                          [] { GameManager::Instance()->Relogin(); });
                  }
                  Restart(LoginNavigation::AuthSelection);
                  UI::OpenTextMessagePopup(
                      TextMessageConfig{{"APP_UI_AUTH_LINK_LOST_TITLE"}, {"APP_UI_AUTH_LINK_LOST_TEXT"}});
              })
        .Catch(&OpenSignInErrorPopup);
}

}  // namespace Qarn
