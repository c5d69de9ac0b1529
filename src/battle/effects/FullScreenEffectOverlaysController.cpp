/*
 * Creates overlay images from templates below its own object, and fades them. Freeze and beam
 * overlays are new for each call, while the storm overlay is kept in a reference and shared until
 * ResetBattle.
 */
#include "battle/effects/FullScreenEffectOverlaysController.h"

#include <string>

#include "battle/effects/LightningStormOverlay.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(FullScreenEffectOverlaysController);

Image& FullScreenEffectOverlaysController::Spawn(const char* name) {
    auto& image = Instantiate(Template::Require(std::string("battle/") + name), &Object()).Require<Image>();
    SetAlpha(image, 0);
    return image;
}

LightningStormOverlay& FullScreenEffectOverlaysController::GetOrSpawnLightningStormOverlay() {
    // A second storm has to reach the same overlay, as that is where the end of the running one is
    // kept.
    if (!lightningStormOverlay_) {
        lightningStormOverlay_ = &Spawn("LightningStormOverlay").Object().Require<LightningStormOverlay>();
    }
    return *lightningStormOverlay_;
}

// The tween holds just a reference to the image, which must outlive it.
Tween FullScreenEffectOverlaysController::Fade(Image& image, float alpha, float duration, Ease ease) {
    // The image isn't the target, whose time the tween would follow.
    return Tween::To([&image] { return GetAlpha(image); }, [&image](float value) { SetAlpha(image, value); }, alpha,
                     duration)
        .SetEase(ease);
}

void FullScreenEffectOverlaysController::ResetBattle() {
    Brimwick::Extensions::DestroyChildren(Object());
    // The overlay was among the destroyed children, so the next storm has to spawn another.
    lightningStormOverlay_ = nullptr;
}

}  // namespace Qarn
