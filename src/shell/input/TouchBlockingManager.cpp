#include "shell/input/TouchBlockingManager.h"

#include "framework/extensions/EngineExtensions.h"
#include "shell/input/SceneObjectsHolder.h"

namespace Qarn {

namespace {

bool IsGameScreen(const Engine::Scene& scene) { return scene.Name() == "Lobby" || scene.Name() == "Battle"; }

}  // namespace

TouchBlockingManager::TouchBlockingManager() {
    Engine::Scenes::Loaded().Add(this, &TouchBlockingManager::HandleSceneLoaded);
    Engine::Scenes::Unloaded().Add(this, &TouchBlockingManager::HandleSceneUnloaded);
}

// The loading screen covers it still, and unblocks touches when it has gone.
void TouchBlockingManager::HandleSceneLoaded(Engine::Scene& scene, Engine::LoadMode) {
    if (!IsGameScreen(scene)) return;
    const auto* holder = Brimwick::Extensions::GetFirstComponentInRootSceneObjects<SceneObjectsHolder>(scene);
    if (!holder) return;
    uiStandardLayer_ = holder->UIStandardLayer();
    spriteStandardLayer_ = holder->SpriteStandardLayer();
    fullScreenLayer_ = holder->FullScreenLayer();
    BlockTouch();
}

void TouchBlockingManager::HandleSceneUnloaded(Engine::Scene& scene) {
    if (IsGameScreen(scene)) UnblockTouch();
}

void TouchBlockingManager::SetTouch(bool on) {
    for (const Layer& layer : {uiStandardLayer_, spriteStandardLayer_, fullScreenLayer_}) Switch(layer, on);
}

void TouchBlockingManager::Switch(const Layer& layer, bool on) {
    if (layer) layer->SetEnabled(on);
}

}  // namespace Qarn
