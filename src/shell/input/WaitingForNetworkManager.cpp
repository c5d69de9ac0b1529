#include "shell/input/WaitingForNetworkManager.h"

#include "shell/input/EscManager.h"

namespace Qarn {

void WaitingForNetworkManager::ShowWaitingScreen() {
    if (activeInstance_ || !waitingForNetworkPrefab_) return;  // most tests have no screens
    activeInstance_ = &Instantiate(waitingForNetworkPrefab_, &parent_());
    escManager_.SetEscBlock(EscBlockId::WaitingForNetwork);
}

void WaitingForNetworkManager::HideWaitingScreen() {
    if (activeInstance_) Destroy(*activeInstance_);
    activeInstance_ = nullptr;
    escManager_.ResetEscBlock(EscBlockId::WaitingForNetwork);  // also if the scene has destroyed the overlay
}

}  // namespace Qarn
