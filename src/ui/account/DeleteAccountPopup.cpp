/*
 * Leads the player from a proof of identity to the deletion of the account. Init shows the fields
 * that suit the provider of the sign-in, and Confirm chooses the check by the same provider. Each
 * check that succeeds ends in AskWhetherSure, and only a yes there reaches Delete. Replies can
 * arrive after the popup has closed, so the later steps test IsOpen or a Ref first. Failures
 * appear in the part "Status", and the popup stays open for another try.
 */
#include "ui/account/DeleteAccountPopup.h"

#include <string>

#include "engine/base/Text.h"
#include "engine/services/SignIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "network/AccountManager.h"
#include "network/LoginManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/account/LoginPhoneVerificationPopup.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

using Engine::Label, Engine::SignIn, Engine::TextInput;

ENGINE_COMPONENT(DeleteAccountPopup);

static LoginManager& Login() { return *GameManager::Instance()->LoginManager(); }
static bool IsSignedInBy(const char* provider) { return Login().GetLogInProvider() == provider; }

void DeleteAccountPopup::Init() {
    const bool byEmail = IsSignedInBy("APP_UI_AUTH_EMAIL_PROVIDER"),
               byPhone = IsSignedInBy("APP_UI_AUTH_PHONE_PROVIDER");
    Part<Label>("Message").SetKey(
        {byEmail || byPhone ? "APP_UI_AUTH_DELETE_LOGIN_TEXT" : "APP_UI_AUTH_DELETE_USER_TEXT"});
    // Players with neither an e-mail nor a phone sign-in have to type their ID, which the hint
    // shows them.
    Part("TypedId").SetActive(!byEmail && !byPhone);
    Part<Label>("TypedId/Hint").SetText(GameManager::Instance()->PlayerSaveManager()->GetUserId());
    Part("Email").SetActive(byEmail);
    Part("Password").SetActive(byEmail);
    if (byPhone) ShowSignInProblem(Part("Status"), "APP_UI_AUTH_PHONE_WARNING");
    Part<Engine::Button>("Confirm").Clicked.Add(this, &DeleteAccountPopup::Confirm);
}

void DeleteAccountPopup::Confirm() {
    if (IsSignedInBy("APP_UI_AUTH_EMAIL_PROVIDER")) return ConfirmWithEmail();
    if (IsSignedInBy("APP_UI_AUTH_PHONE_PROVIDER")) return ConfirmWithPhone();
    if (Part<TextInput>("TypedId").Text() == GameManager::Instance()->PlayerSaveManager()->GetUserId()) {
        return AskWhetherSure();
    }
    ShowSignInProblem(Part("Status"), "APP_UI_AUTH_MISMATCH");
}

void DeleteAccountPopup::ConfirmWithEmail() {
    const std::string email(Engine::Trim(Part<TextInput>("Email").Text()));
    // The right password of another address proves nothing.
    if (!email.empty() && !Engine::EqualIgnoringCase(email, Login().GetLogInCredentials())) {
        return ShowSignInProblem(Part("Status"), "APP_UI_AUTH_ERROR_WRONG_CREDENTIALS");
    }
    // The token isn't used: that the sign-in succeeds is the proof.
    WaitForSignIn(SignIn::Instance().WithEmail(email, Part<TextInput>("Password").Text()))
        .Then(this, [this](const std::string&) { AskWhetherSure(); })
        .Catch(this, &DeleteAccountPopup::ShowError);
}

void DeleteAccountPopup::ConfirmWithPhone() {
    const std::string phoneNumber = Login().GetLogInCredentials();
    WaitForSignIn(SignIn::Instance().SendCode(phoneNumber))
        .Then(this,
              [this, phoneNumber] {
                  // The other popup keeps this callback and may outlive this one. The Ref becomes
                  // null then, where a captured this would dangle.
                  const Engine::Ref<DeleteAccountPopup> popup(this);
                  OpenPhoneVerificationPopup(phoneNumber, [popup](const std::string&) {
                      if (popup) popup->AskWhetherSure();
                  });
              })
        .Catch(this, &DeleteAccountPopup::ShowError);
}

void DeleteAccountPopup::AskWhetherSure() {
    // The player may have closed the popup while the check was running; then the question must not
    // appear any more.
    if (!IsOpen()) return;
    UI::YesNoPopupConfig config{{{"APP_UI_AUTH_DELETE_TITLE"}, {"APP_UI_AUTH_DELETE_CONFIRM_TEXT"}}};
    const Engine::Ref<DeleteAccountPopup> popup(this);
    config.onYesAction = [popup](UI::YesNoPopup& question) {
        question.Close();
        if (popup) popup->Delete();
    };
    config.onNoAction = [popup](UI::YesNoPopup& question) {
        question.Close();
        // A no ends the whole attempt, not just the question.
        if (popup) popup->Close();
    };
    UI::OpenYesNoPopup(config);
}

void DeleteAccountPopup::Delete() {
    if (!IsOpen()) return;
    // Without a time limit, because after giving up it would be open whether the account still
    // exists.
    WaitForSignIn(GameManager::Instance()->ApiServer()->DeleteUser(), NoTimeout)
        .Then([popup = Engine::Ref(this)] {
            // Unlike the handler of errors, this one isn't bound to the popup: the account is
            // gone, so the new login has to follow even if the popup no longer exists.
            if (popup) popup->Close();
            GameManager::Instance()->Relogin();
        })
        .Catch(this, &DeleteAccountPopup::ShowError);
}

void DeleteAccountPopup::ShowError(const std::exception_ptr& error) {
    ShowSignInProblem(Part("Status"), TextOfSignInError(error));
}

DeleteAccountPopup& OpenDeleteAccountPopup() { return UI::OpenPopup<DeleteAccountPopup>(); }

}  // namespace Qarn
