#pragma once

#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"

namespace Qarn {

// Switches off what the player can touch in the lobby or the battle, while the game goes from one screen to another.
// A layer is either on or off: blocking twice and unblocking once leaves it on.
class TouchBlockingManager : public Engine::WeakTarget {
public:
    TouchBlockingManager();

    void BlockTouch() { SetTouch(false); }
    void UnblockTouch() { SetTouch(true); }

    void BlockWorldSpaceUITouch() { Switch(uiStandardLayer_, false); }
    void UnblockWorldSpaceUITouch() { Switch(uiStandardLayer_, true); }
    void BlockSpriteTouch() { Switch(spriteStandardLayer_, false); }
    void UnblockSpriteTouch() { Switch(spriteStandardLayer_, true); }
    void BlockFullScreenTouch() { Switch(fullScreenLayer_, false); }
    void UnblockFullScreenTouch() { Switch(fullScreenLayer_, true); }

private:
    using Layer = Engine::Ref<Engine::Component>;

    void HandleSceneLoaded(Engine::Scene& scene, Engine::LoadMode);
    void HandleSceneUnloaded(Engine::Scene& scene);
    void SetTouch(bool on);
    static void Switch(const Layer& layer, bool on);

    // Of the screen that was loaded last.
    Layer uiStandardLayer_;
    Layer spriteStandardLayer_;
    Layer fullScreenLayer_;
};

}  // namespace Qarn
