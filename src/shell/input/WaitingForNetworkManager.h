#pragma once

#include <utility>

#include "engine/base/Ref.h"
#include "engine/templates/Template.h"

namespace Qarn {

class EscManager;

// Covers the screen and blocks the back key while the player waits for the game server or an ad.
class WaitingForNetworkManager {
public:
    WaitingForNetworkManager(Engine::Template waitingForNetworkPrefab, EscManager& escManager)
        : waitingForNetworkPrefab_(std::move(waitingForNetworkPrefab)), escManager_(escManager) {}

    // Calls aren't counted: after showing the screen twice, hiding it once is enough.
    void ShowWaitingScreen();
    void HideWaitingScreen();
    void Reset() { HideWaitingScreen(); }

private:
    Engine::Template waitingForNetworkPrefab_;
    EscManager& escManager_;
    Engine::Ref<Engine::SceneObject> activeInstance_;
};

}  // namespace Qarn
