#pragma once

#include <exception>

#include "engine/async/Promise.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Deletes the player's account, after they have proved who they are: with their sign-in, or with their player ID.
class DeleteAccountPopup final : public CustomClosablePopup {
public:
    void Init();

private:
    void Confirm();
    void ConfirmWithEmail();
    void ConfirmWithPhone();
    void AskWhetherSure();
    void Delete();
    void ShowError(const std::exception_ptr& error);
};

DeleteAccountPopup& OpenDeleteAccountPopup();

}  // namespace Qarn
