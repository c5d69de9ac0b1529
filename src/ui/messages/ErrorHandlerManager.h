#pragma once

#include <exception>

#include "engine/base/Ref.h"
#include "framework/events/Slot.h"
#include "network/DefaultApiServer.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class FinalPopup;
class GameManager;
class NetworkErrorPopup;

// Opens popups for failed requests to the server. In battles it only does so if the player's account was opened on
// another device.
class ErrorHandlerManager final : public Engine::WeakTarget {
public:
    // Needs a game that has its connection to the server.
    explicit ErrorHandlerManager(GameManager& game);

    // Tells the player to install a newer version of the game, or to come back later.
    void UpgradeClient();
    void ServerMaintenance();
    // Whether the player is being told already that the server can't be reached.
    bool IsPopupOpen();
    // The server can be reached again, or trying again can't help any more.
    void CloseNetworkErrors();
    // Opens the popup for an error after which trying again can't help. Returns false for other errors.
    bool HandleFinalFailure(std::exception_ptr error) { return HandleFinalFailure(FailureCodeOf(error)); }

private:
    bool HandleFinalFailure(NetworkFailureCode code);
    // Returns false if there is one already.
    bool MayOpenFinalPopup();
    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event) { suppressPopups_ = event.SceneName() == "Battle"; }
    void HandleRequestFailed(const NetworkRequestFailure& failure);
    void HandleRequestSucceeded(NetworkRequestType type);

    GameManager& game_;
    // The popups that are open. A popup can also be destroyed with its screen.
    Engine::Ref<FinalPopup> finalPopup_;
    Engine::Ref<NetworkErrorPopup> pingPopup_, savePopup_;
    bool suppressPopups_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
