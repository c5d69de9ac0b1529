#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Tells the player that the server can't be reached. Who opens it adds a handler that tries again.
class NetworkErrorPopup final : public CustomClosablePopup {
public:
    // Raised by the popup's button and by the back key.
    Engine::Event<> ClickedButton;

    // The server has answered meanwhile.
    void OkCanContinue() { Close(); }
    // Nothing more is stored until the player has logged in again, which the button does from now on.
    void MarkGameCantContinueFromHere();
    // If it fails, the popup opens again.
    void Relogin();

    void Open() override;
    void HandleEscKey() override { ClickedButton(); }
    void OnCreate() override;
};

NetworkErrorPopup& OpenNetworkErrorPopup();

}  // namespace Qarn
