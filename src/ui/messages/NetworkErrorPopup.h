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
    // Stores what the player has, and nothing after it until they have logged in again. The button does so from now on.
    void MarkGameCantContinueFromHere();
    void Relogin();

    void Open() override;
    void HandleEscKey() override { ClickedButton(); }
    void OnCreate() override;
};

NetworkErrorPopup& OpenNetworkErrorPopup();

}  // namespace Qarn
