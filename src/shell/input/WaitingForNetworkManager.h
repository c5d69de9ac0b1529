#pragma once

#include <utility>

#include "engine/base/Ref.h"
#include "engine/templates/Template.h"

namespace Qarn {

class EscManager;

// Covers the screen while the player has to wait for the game server or for an ad. The back key rests meanwhile.
class WaitingForNetworkManager {
public:
    WaitingForNetworkManager(Engine::Template waitingForNetworkPrefab, EscManager& escManager)
        : waitingForNetworkPrefab_(std::move(waitingForNetworkPrefab)), escManager_(escManager) {}

    // Showing twice shows one, which is gone when it is first hidden.
    void ShowWaitingScreen();
    void HideWaitingScreen();
    void Reset() { HideWaitingScreen(); }

private:
    Engine::Template waitingForNetworkPrefab_;
    EscManager& escManager_;
    Engine::Ref<Engine::SceneObject> activeInstance_;
};

}  // namespace Qarn
