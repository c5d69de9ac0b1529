#include "ui/messages/FaqPopup.h"

#include "engine/text/Label.h"
#include "network/DefaultApiServer.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(FaqPopup);

void FaqPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    // Without a server of its own, a game stays on its device.
    const GameManager* game = GameManager::Instance();  // null where all templates are shown
    const DefaultApiServer* server = game ? game->ApiServer() : nullptr;
    if (server && !server->IsOwnServer()) Part<Engine::Label>("DeviceAnswer").SetKey({"FAQ_DEVICE_SIGN_IN_ANSWER"});
}

void OpenFaqPopup() { UI::OpenPopup<FaqPopup>(); }

}  // namespace Qarn
