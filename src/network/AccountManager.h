#pragma once

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"

namespace Qarn {

class GameManager;
class PlayerSaveData;

// Logs the player in, and stores what they have while they play.
class AccountManager final : public Engine::WeakTarget {
public:
    explicit AccountManager(GameManager& game) : game_(game) {}

    // Loads the save of the account that the server's client has now, and starts what depends on it. Can be called
    // again and again.
    Engine::Promise<> LogIn();
    // Sends the player's save to the server. Changes are sent by themselves within seconds.
    void StorePlayerSave(bool appMayEnd = false);

    // --- Called by GameManager
    void OnLateUpdate();
    void OnAppPause(bool paused);

private:
    // Asks the server which events run. If it fails, the game keeps what it knew.
    Engine::Promise<> QueryEvents();
    // False while the save is being replaced.
    bool CanStore() const;
    // Also writes changes to a file before this returns.
    void StoreChangesNow();

    GameManager& game_;
    Engine::Promise<> lastStore_ = Engine::Promise<>::Resolved();
    float secondsSinceChange_ = 0;
    bool isLoggingIn_ = false;
};

}  // namespace Qarn
