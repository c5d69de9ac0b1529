#include "shell/GameManager.h"

#include "audio/AudioManager.h"
#include "battle/effects/EffectTemplateCollection.h"
#include "engine/input/Keys.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelAssetContainer.h"
#include "levels/hints/HintManager.h"
#include "localization/LocalizationManager.h"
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
    EffectManager.Build(EffectTemplateCollection());
    EscManager.Build();
    TouchBlockingManager.Build();
    DelayedExecutionManager.Build(*this);
    WaitingForNetworkManager.Build(waitingForNetworkPrefab_, *EscManager());
}

void GameManager::OnUpdate(float) {
    if (Engine::Keys::WentDown(Engine::Key::Back)) EscManager()->ProcessEsc();
}

void GameManager::Fields(Engine::FieldReader& f) {
    f("levelAssetContainer", levelAssetContainer_)("effectTemplateCollection", effectTemplateCollection_);
    f("coroutinesManager", coroutinesManager_);
    f("waitingForNetworkPrefab", waitingForNetworkPrefab_);
}

}  // namespace Qarn
