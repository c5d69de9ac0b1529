#pragma once

#include <exception>
#include <functional>
#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"

namespace Qarn {

class GameManager;
class NetworkErrorPopup;

// Brings the player into the lobby: when the game starts, and when their account has changed. Whatever fails ends in a
// popup, from which they can go on.
class SessionManager final : public Engine::WeakTarget {
public:
    explicit SessionManager(GameManager& game) : game_(game) {}

    // Takes the address of a server, as GameManager::LoadPlayer does.
    void StartupServerFlow(const std::string& serverAddress = "");
    // Closes all menus, and loads the player again.
    void Relogin();
    // The same once the menus are closed.
    void ReloginAtReloadScene();
    // Gives the player a new account, which begins anew, and calls the action. It usually logs them in: Relogin.
    void SetNewUserId(std::function<void()> action);

private:
    void LoadPlayer();
    void EnterLobby();
    bool IsReloadSceneComing() const;
    Engine::Promise<> HandleNewUserFailure(std::exception_ptr error, std::function<void()> action);
    void HandleFailure(std::exception_ptr error, std::function<void()> retry);

    GameManager& game_;
    std::string serverAddress_;
    bool isLoading_ = false;      // an account, or a new one
    bool mustLoadAgain_ = false;  // the account has changed meanwhile
    Engine::Ref<NetworkErrorPopup> failurePopup_;
};

}  // namespace Qarn
