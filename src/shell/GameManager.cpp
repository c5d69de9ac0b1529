#include "shell/GameManager.h"

#include "animation/ScmlUiManager.h"
#include "audio/AudioManager.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelAssetContainer.h"
#include "levels/hints/HintManager.h"
#include "localization/LocalizationManager.h"
#include "shell/input/EscManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "shell/timing/DelayedExecutionManager.h"

namespace Qarn {

ENGINE_COMPONENT(GameManager);

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

void GameManager::OnRegister() {
    LocalizationManager::Instance();  // labels show keys until there is one
    audioManager_ = std::make_unique<Qarn::AudioManager>();
    audioManager_->InitSounds();
    ConstructManagers();
}

// In this order: later managers may use earlier ones, and hear of events after them.
void GameManager::ConstructManagers() {
    hintManager_ = std::make_unique<Qarn::HintManager>();
    scmlUiManager_ = std::make_unique<Qarn::ScmlUiManager>();
    escManager_ = std::make_unique<Qarn::EscManager>();
    touchBlockingManager_ = std::make_unique<Qarn::TouchBlockingManager>();
    delayedExecutionManager_ = std::make_unique<Qarn::DelayedExecutionManager>(*this);
    waitingForNetworkManager_ =
        std::make_unique<Qarn::WaitingForNetworkManager>(waitingForNetworkPrefab_, *escManager_);
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

}  // namespace Qarn
