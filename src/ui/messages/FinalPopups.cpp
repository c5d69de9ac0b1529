/*
 * Sets up popups that share one way of working: the base class removes the close button and
 * connects the remaining button to HandleButton, which either quits the game or opens the store.
 * The functions that open them return the popup, so that the caller can keep track of it.
 */
#include "ui/messages/FinalPopups.h"

#include <string>

#include "engine/App.h"
#include "engine/platform/Window.h"
#include "engine/ui/controls/Button.h"
#include "framework/Logging.h"
#include "shell/Constants.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Brimwick::Logging;
using UI::PopupManager;

ENGINE_COMPONENT(ServerMaintenancePopup);
ENGINE_COMPONENT(ExpiredSessionPopup);
ENGINE_COMPONENT(UpgradeClientPopup);

void QuitGame(std::string_view popup) {
    Logging::ProductionLogFormat("[Quit] {0}", popup);
    Engine::App::Quit();
}

void FinalPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    DisableCloseButton();
    // HandleButton is virtual, so the click reaches the version of the derived class.
    Part<Engine::Button>("Do").Clicked.Add(this, &FinalPopup::HandleButton);
}

void UpgradeClientPopup::OnCreate() {
    FinalPopup::OnCreate();
    // Comes after the base class has connected the button, and only decides whether it shows.
    Part("Do").SetActive(!Constants::StoreInfo::storeUrl.empty());
}

void UpgradeClientPopup::HandleButton() {
    const std::string url(Constants::StoreInfo::storeUrl);
    Logging::LogFormat("Go to appstore {0}", url);
    // The game isn't ended here, and the popup stays open behind the store's page.
    Engine::Window::OpenUrl(url);
}

ServerMaintenancePopup& OpenServerMaintenancePopup() { return UI::OpenPopup<ServerMaintenancePopup>(); }

ExpiredSessionPopup& OpenExpiredSessionPopup() { return UI::OpenPopup<ExpiredSessionPopup>(); }

UpgradeClientPopup& OpenUpgradeClientPopup() { return UI::OpenPopup<UpgradeClientPopup>(); }

}  // namespace Qarn
