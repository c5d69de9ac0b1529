/*
 * Shows a popup that leaves what happens next to its opener: the button and the back key both
 * raise ClickedButton, and the handlers decide. Open puts the player's id in place before the
 * popup appears. After MarkGameCantContinueFromHere, the same event also closes the popup and logs
 * in again.
 */
#include "ui/messages/NetworkErrorPopup.h"

#include <string>

#include "engine/services/HelpDesk.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "network/AccountManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(NetworkErrorPopup);

void NetworkErrorPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    DisableCloseButton();
    Part<Engine::Button>("Do").Clicked.Add(this, [this] { ClickedButton(); });
    Part<Engine::Button>("Support").Clicked.Add(this, [] { Engine::HelpDesk::Instance().ShowFaq(); });
}

void NetworkErrorPopup::Open() {
    const RemotePlayerSaveManager* saves = GameManager::Instance()->PlayerSaveManager();
    // Without a save manager the id is empty, and the label is then hidden instead of showing a
    // caption with nothing behind it.
    const std::string userId = saves ? saves->GetUserId() : "";
    auto& label = Part<Engine::Label>("UserId");
    label.SetKey({"APP_UI_USER_ID"}, {userId});
    label.Object().SetActive(!userId.empty());
    CustomClosablePopup::Open();
}

void NetworkErrorPopup::MarkGameCantContinueFromHere() {
    if (AccountManager* accounts = GameManager::Instance()->AccountManager()) accounts->LockPlayerSave();
    // Joins the handlers that are already there; the opener's own isn't removed here.
    ClickedButton.Add(this, &NetworkErrorPopup::Relogin);
}

void NetworkErrorPopup::Relogin() {
    Close();
    GameManager::Instance()->Relogin();
}

NetworkErrorPopup& OpenNetworkErrorPopup() { return UI::OpenPopup<NetworkErrorPopup>(); }

}  // namespace Qarn
