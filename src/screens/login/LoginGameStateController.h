#pragma once

#include <cstdint>
#include <exception>
#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Enum.h"
#include "network/LoginManager.h"
#include "screens/MenuGameStateController.h"
#include "ui/kit/PageHistory.h"

namespace Qarn {

// The panels of the account screen, which are objects with these names.
ENGINE_ENUM(LoginNavigation, std::int32_t, AuthSelection, EmailLogin, ResetEmail, NewUserEmail, SignedIn, PhoneLogin)

// The account screen. The player signs in, chooses between two games if the sign-in has one already, and signs out. It
// shows one panel at a time; the way back leads through those before it.
class LoginGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;

private:
    void DrawPanel(LoginNavigation panel);
    void ShowSignedIn();

    void SignInWithEmail();
    void RegisterEmail();
    void ResetPassword();
    void RequestCode();
    void AskToSignOut();
    void SignOut();

    // The player has signed in: links their account, or asks which game to keep.
    void ReadLink(Engine::Promise<std::string> token);
    void Link();
    void SwitchToCloud();

    const std::string& TextOf(std::string_view field) const;
    // Tell the player beside the fields what was wrong. That something has taken too long is told in a popup.
    void ShowError(const std::exception_ptr& error);
    void ShowStatus(const std::string& textKey);

    UI::PageHistory<LoginNavigation> panels_{*this};
};

}  // namespace Qarn
