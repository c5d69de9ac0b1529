#pragma once

#include <string_view>

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Ends the game and writes to the production log which popup has asked for it.
void QuitGame(std::string_view popup);

// Base class of popups after which the player can't go on until the game is started again. They have one button, and
// nothing closes them.
class FinalPopup : public CustomClosablePopup {
public:
    void HandleEscKey() override {}
    void OnCreate() override;

private:
    virtual void HandleButton() = 0;
};

class ServerMaintenancePopup final : public FinalPopup {
    void HandleButton() override { QuitGame("Server Maintenance Popup"); }
};

// The account was opened on another device.
class ExpiredSessionPopup final : public FinalPopup {
    void HandleButton() override { QuitGame("Expired Session Popup"); }
};

// The server needs a newer version of the game. The button is hidden if there is no store to get it from.
class UpgradeClientPopup final : public FinalPopup {
    void OnCreate() override;
    void HandleButton() override;
};

ServerMaintenancePopup& OpenServerMaintenancePopup();
ExpiredSessionPopup& OpenExpiredSessionPopup();
UpgradeClientPopup& OpenUpgradeClientPopup();

}  // namespace Qarn
