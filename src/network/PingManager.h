#pragma once

#include "engine/scene/Component.h"
#include "network/DefaultApiServer.h"

namespace Qarn {

// Pings the server while the player is in the menus, as often as the server wants. The game's time scale makes no
// difference.
class PingManager final : public Engine::WeakTarget {
public:
    static constexpr int FAILED_PING_DELAY = 30;  // seconds

    PingManager(DefaultApiServer& apiServer, Engine::Component& routineHolder)
        : apiServer_(apiServer), routineHolder_(routineHolder) {}
    ~PingManager() { StopAutoPinging(); }

    // Called once the player's save has been loaded.
    void Initialize();
    void CleanUp();
    // The first ping is sent at once.
    void StartAutoPinging();
    // A ping that is under way still arrives.
    void StopAutoPinging();
    bool IsAutoPinging() const { return static_cast<bool>(pinging_); }

    // Whether the last ping was answered. If it wasn't, purchases and battles ask for one first.
    bool IsLastPingSucceeded() const { return isLastPingSucceeded_; }

private:
    Engine::Routine PingForever();
    void HandleRequestSucceeded(NetworkRequestType type);
    void HandleRequestFailed(const NetworkRequestFailure& failure);

    DefaultApiServer& apiServer_;
    Engine::Component& routineHolder_;
    Engine::Ref<Engine::RoutineRun> pinging_;
    bool isLastPingSucceeded_ = false;
};

}  // namespace Qarn
