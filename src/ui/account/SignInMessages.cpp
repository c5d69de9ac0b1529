#include "ui/account/SignInMessages.h"

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/TextInput.h"
#include "network/DefaultApiServer.h"
#include "network/SignInStandIn.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/account/SignInWait.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

// The fields for what the messages say.
static const char* FieldFor(SignInMessage::Kind kind) {
    return kind == SignInMessage::Kind::Code ? "Code" : "EmailLogin/Password";
}

static void Show(const SignInMessage& message) {
    using enum SignInMessage::Kind;
    if (message.kind != ConfirmationLink) {
        const char* text = message.kind == Code ? "APP_UI_AUTH_MAIL_CODE" : "APP_UI_AUTH_MAIL_PASSWORD";
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_AUTH_MAIL_TITLE"}, {text, {message.secret}}})
            .SetCloseFinished([message] {
                // As phones do it, the player doesn't have to type the code.
                const Engine::SceneObject& screen = UI::PopupManager::Instance()->GetPopupsHolder();
                auto* field = screen.FindPart(FieldFor(message.kind));
                if (field) field->Require<Engine::TextInput>().SetText(message.secret);
            });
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
