#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"

namespace Engine {
class Image;
}

namespace Qarn {

class LightningStormOverlay;

// Component of the object that holds what spells lay over the whole screen. It is below a canvas, but what it shows
// follows the time of the battle.
class FullScreenEffectOverlaysController final : public Engine::Component {
public:
    // These return a new, transparent image. The caller fades it, and destroys its object.
    Engine::Image& SpawnFreezeOverlay() { return Spawn("FreezeOverlay"); }
    Engine::Image& SpawnSpaceBeamOverlay() { return Spawn("SpaceBeamOverlay"); }
    // Returns the overlay of all storms of the battle.
    LightningStormOverlay& GetOrSpawnLightningStormOverlay();

    // For a sequence whose target is the battle.
    static Engine::Tween Fade(Engine::Image& image, float alpha, float duration, Engine::Ease ease);

    void ResetBattle();

private:
    Engine::Image& Spawn(const char* name);

    Engine::Ref<LightningStormOverlay> lightningStormOverlay_;
};

}  // namespace Qarn
