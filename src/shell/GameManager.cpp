#include "shell/GameManager.h"

#include "audio/AudioManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibraryManager.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelAssetContainer.h"
#include "levels/hints/HintManager.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "shell/input/EscManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "shell/timing/DelayedExecutionManager.h"
#include "spells/EffectManager.h"

namespace Qarn {

ENGINE_COMPONENT(GameManager);

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

void GameManager::OnRegister() {
    LocalizationManager::Instance();  // labels show their keys until it exists
    AudioManager.Build();
    AudioManager()->InitSounds();
    if (levelAssetContainer_) levelAssetContainer_->Init();
    ConstructManagers();
}

// The order matters: managers may use those that were built before them, and get events after them.
void GameManager::ConstructManagers() {
    HintManager.Build();
    EffectManager.Build();
    EscManager.Build();
    TouchBlockingManager.Build();
    CurrencyRegeneratorsManager.Build();
    DelayedExecutionManager.Build(*this);
    WaitingForNetworkManager.Build(waitingForNetworkPrefab_, *EscManager());
}

PlayerSaveData* GameManager::PlayerSave() {
    const GameManager* manager = Instance();
    return manager ? manager->playerSave_.get() : nullptr;
}

void GameManager::SetPlayerSave(std::unique_ptr<PlayerSaveData> playerSave) {
    Instance()->playerSave_ = std::move(playerSave);
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

}  // namespace Qarn
