/*
 * Shows which address awaits confirmation and, on request, registers it again with the same
 * password, then reports the outcome in another popup.
 */
#include "ui/account/LoginResendEmailVerificationPopup.h"

#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "ui/PopupManager.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(LoginResendEmailVerificationPopup);

void LoginResendEmailVerificationPopup::Init(const std::string& email, const std::string& password) {
    Part<Engine::Label>("Message").SetKey({"APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TEXT"}, {email});
    // Copies the address and password, since the references end with Init, long before a press.
    Part<Engine::Button>("Resend").Clicked.Add(this, [=, this] {
        // The popup is already closing when the reply comes. The handlers below therefore use
        // nothing of it, and both success and failure open popups of their own.
        Close();
        WaitForSignIn(Engine::SignIn::Instance().RegisterEmail(email, password))
            .Then([email] {
                UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_AUTH_EMAIL_NEEDS_VERIFICATION_TITLE"},
                                                               {"APP_UI_AUTH_EMAIL_REGISTER_SUCCESS_TEXT", {email}}});
            })
            .Catch(&OpenSignInErrorPopup);
    });
}

LoginResendEmailVerificationPopup& OpenResendEmailVerificationPopup(const std::string& email,
                                                                    const std::string& password) {
    return UI::OpenPopup<LoginResendEmailVerificationPopup>(email, password);
}

}  // namespace Qarn
