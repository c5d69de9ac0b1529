/*
 * Checks the code that was sent to a phone number and hands the resulting token to the callback
 * from Init. OnCreate connects the buttons and starts the countdown that blocks Resend; each code
 * sent again starts it anew. Verify and Resend use the number from Init, so that must run before
 * the player can press them. Errors are shown in the popup, which stays open for another try.
 */
#include "ui/account/LoginPhoneVerificationPopup.h"

#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/async/Routine.h"
#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "localization/FormatUtils.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/account/SignInWait.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(LoginPhoneVerificationPopup);

void LoginPhoneVerificationPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    Part<Button>("Verify").Clicked.Add(this, &LoginPhoneVerificationPopup::Verify);
    Part<Button>("Resend").Clicked.Add(this, &LoginPhoneVerificationPopup::Resend);
    // DeleteAccountPopup opens this popup when a code has just been sent, so the first wait begins
    // at once.
    StartRoutine(CountDownToResend());
}

void LoginPhoneVerificationPopup::Init(std::string phoneNumber, Verified verified) {
    phoneNumber_ = std::move(phoneNumber);
    verified_ = std::move(verified);
    Part<Label>("PhoneNumber").SetText(phoneNumber_);
}

Engine::Routine LoginPhoneVerificationPopup::CountDownToResend() {
    auto& label = Part<Label>("Resend/Content/Text");
    // Resend tests this flag, so a press during the countdown does nothing, however the button
    // looks.
    canResend_ = false;
    Part<Button>("Resend").SetGrey(true);
    // The label counts from 30 to 1, and the button is released after the last second has passed.
    for (int seconds = RESEND_INTERVAL_SECONDS; seconds > 0; --seconds) {
        label.SetKey({"APP_UI_AUTH_RESEND_COUNTDOWN"}, {FormatUtils::FormatSeconds(seconds)});
        co_await Engine::RealSeconds(1);
    }
    label.SetKey({"APP_UI_AUTH_RESEND"});
    canResend_ = true;
    Part<Button>("Resend").SetGrey(false);
}

void LoginPhoneVerificationPopup::Verify() {
    const std::string code = Part<Engine::TextInput>("Code").Text();
    WaitForSignIn(Engine::SignIn::Instance().WithCode(phoneNumber_, code))
        .Then(this,
              [this](std::string token) {
                  // If the player closed the popup during the check, the callback isn't called.
                  if (!IsOpen()) return;
                  // Closes first, because the callback may open the next popup, such as the
                  // question of DeleteAccountPopup.
                  Close();
                  verified_(std::move(token));
              })
        .Catch(this, &LoginPhoneVerificationPopup::ShowError);
}

void LoginPhoneVerificationPopup::Resend() {
    if (!canResend_) return;
    ShowSignInProblem(Part("Status"), "");
    // The countdown starts only after the code was sent. When sending fails, the player can try
    // again without waiting.
    WaitForSignIn(Engine::SignIn::Instance().SendCode(phoneNumber_))
        .Then(this, [this] { StartRoutine(CountDownToResend()); })
        .Catch(this, &LoginPhoneVerificationPopup::ShowError);
}

void LoginPhoneVerificationPopup::ShowError(const std::exception_ptr& error) {
    ShowSignInProblem(Part("Status"), TextOfSignInError(error));
}

LoginPhoneVerificationPopup& OpenPhoneVerificationPopup(std::string phoneNumber,
                                                        LoginPhoneVerificationPopup::Verified verified) {
    // Counts the openings of this popup; codes sent again from it don't add an event.
    GameManager::Instance()->AnalyticsManager()->SendEvent("phone_code_requested", {}, ProviderId::AnalyticsSdk);
    return UI::OpenPopup<LoginPhoneVerificationPopup>(std::move(phoneNumber), std::move(verified));
}

}  // namespace Qarn
