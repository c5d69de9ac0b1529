#include "ui/account/SignInMessages.h"

#include "engine/tween/Tween.h"
#include "network/DefaultApiServer.h"
#include "network/SignInStandIn.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

static void Show(const SignInMessage& message) {
    using enum SignInMessage::Kind;
    if (message.kind != ConfirmationLink) {
        const char* text = message.kind == Code ? "APP_UI_AUTH_MAIL_CODE" : "APP_UI_AUTH_MAIL_PASSWORD";
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_AUTH_MAIL_TITLE"}, {text, {message.secret}}});
        return;
    }
    UI::YesNoPopupConfig config{{{"APP_UI_AUTH_MAIL_TITLE"}, {"APP_UI_AUTH_MAIL_LINK", {message.receiver}}}};
    config.onYesAction = [link = message.secret](UI::YesNoPopup& popup) {
        popup.Close();
        WaitForSignIn(GameManager::Instance()->ApiServer()->OpenLink(link)).Catch(&OpenSignInErrorPopup);
    };
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    UI::OpenYesNoPopup(config);
}

void ShowMessagesOf(SignInStandIn& signIn) {
    // The player first sees what waits for the message, such as the field for the code.
    signIn.MessageReceived.Add([](const SignInMessage& message) {
        Engine::Tween::Call(0.6f, UI::PopupManager::Instance(), [message] { Show(message); });
    });
}

}  // namespace Qarn
