/*
 * Switches the touch layers of the lobby or battle scene on and off. When such a scene loads, its
 * layers are taken from the SceneObjectsHolder and disabled at once; later calls work on these
 * stored references.
 */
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

// Touches stay blocked until the loading screen is hidden, which unblocks them.
void TouchBlockingManager::HandleSceneLoaded(Engine::Scene& scene, Engine::LoadMode) {
    if (!IsGameScreen(scene)) return;
    const auto* holder = Brimwick::Extensions::GetFirstComponentInRootSceneObjects<SceneObjectsHolder>(scene);
    // Without a holder the earlier references stay as they are and nothing is blocked.
    if (!holder) return;
    uiStandardLayer_ = holder->UIStandardLayer();
    spriteStandardLayer_ = holder->SpriteStandardLayer();
    fullScreenLayer_ = holder->FullScreenLayer();
    BlockTouch();
}

void TouchBlockingManager::HandleSceneUnloaded(Engine::Scene& scene) {
    // Other scenes, such as "Reload", must not unblock touches when they go.
    if (IsGameScreen(scene)) UnblockTouch();
}

void TouchBlockingManager::SetAllLayersEnabled(bool enabled) {
    for (const Layer& layer : {uiStandardLayer_, spriteStandardLayer_, fullScreenLayer_})
        SetLayerEnabled(layer, enabled);
}

void TouchBlockingManager::SetLayerEnabled(const Layer& layer, bool enabled) {
    // A layer is empty before the first game screen has loaded, or if the holder has none set.
    if (layer) layer->SetEnabled(enabled);
}

}  // namespace Qarn
