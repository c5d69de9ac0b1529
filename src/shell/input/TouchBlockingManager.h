#pragma once

#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"

namespace Qarn {

// Blocks touches in the lobby or the battle, for example while the game changes screens. Calls aren't counted: after
// blocking a layer twice, unblocking it once is enough.
class TouchBlockingManager : public Engine::WeakTarget {
public:
    TouchBlockingManager();

    void BlockTouch() { SetAllLayersEnabled(false); }
    void UnblockTouch() { SetAllLayersEnabled(true); }

    void BlockWorldSpaceUITouch() { SetLayerEnabled(uiStandardLayer_, false); }
    void UnblockWorldSpaceUITouch() { SetLayerEnabled(uiStandardLayer_, true); }
    void BlockSpriteTouch() { SetLayerEnabled(spriteStandardLayer_, false); }
    void UnblockSpriteTouch() { SetLayerEnabled(spriteStandardLayer_, true); }
    void BlockFullScreenTouch() { SetLayerEnabled(fullScreenLayer_, false); }
    void UnblockFullScreenTouch() { SetLayerEnabled(fullScreenLayer_, true); }

private:
    using Layer = Engine::Ref<Engine::Component>;

    void HandleSceneLoaded(Engine::Scene& scene, Engine::LoadMode);
    void HandleSceneUnloaded(Engine::Scene& scene);
    void SetAllLayersEnabled(bool enabled);
    static void SetLayerEnabled(const Layer& layer, bool enabled);

    // The touch layers of the scene that was loaded last.
    Layer uiStandardLayer_;
    Layer spriteStandardLayer_;
    Layer fullScreenLayer_;
};

}  // namespace Qarn
