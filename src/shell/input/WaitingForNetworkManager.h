#pragma once

#include <functional>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/templates/Template.h"

namespace Qarn {

class EscManager;

// Covers the screen and blocks the back key while the player waits for the game server or an ad.
class WaitingForNetworkManager {
public:
    // `parent` returns the object in which the waiting screen is created.
    WaitingForNetworkManager(Engine::Template waitingForNetworkPrefab, EscManager& escManager,
                             std::function<Engine::SceneObject&()> parent)
        : waitingForNetworkPrefab_(std::move(waitingForNetworkPrefab)),
          escManager_(escManager),
          parent_(std::move(parent)) {}

    // Calls aren't counted: after showing the screen twice, hiding it once is enough.
    void ShowWaitingScreen();
    void HideWaitingScreen();
    void Reset() { HideWaitingScreen(); }

private:
    Engine::Template waitingForNetworkPrefab_;
    EscManager& escManager_;
    std::function<Engine::SceneObject&()> parent_;
    Engine::Ref<Engine::SceneObject> activeInstance_;
};

}  // namespace Qarn
