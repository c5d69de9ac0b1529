/*
 * Runs a storm as a chain of tweens: the image darkens, flashes and rain begin, and TryEndEffect
 * waits until endTime_ before it lets the rain thin out and the image clear. Further calls of Show
 * during the storm just move endTime_, which TryEndEffect reads again whenever its wait is over.
 */
#include "battle/effects/LightningStormOverlay.h"

#include <algorithm>

#include "battle/effects/FlashController.h"
#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/effects/RainController.h"
#include "battle/hub/FightController.h"
#include "engine/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Qarn {

using Engine::Ease;

ENGINE_COMPONENT(LightningStormOverlay);

void LightningStormOverlay::Show(FightController& fight, float duration) {
    const double now = Engine::Time::Now();
    const bool isUnderWay = endTime_ > now;
    endTime_ = std::max(endTime_, now + duration);
    if (isUnderWay) return;

    constexpr float DARKNESS = 120 / 255.0f, FADE_DURATION = 0.75f;
    // The last storm may still be clearing up. Killing its sequence also drops the callback that
    // would despawn the rain, which the new storm then uses again.
    sequence_.Kill();
    auto& image = Object().Require<Engine::Image>();
    sequence_ = Engine::Sequence()
                    .Append(FullScreenEffectOverlaysController::Fade(image, DARKNESS, FADE_DURATION, Ease::InSine))
                    .AppendCallback({this,
                                     [this, &fight] {
                                         fight.FlashController().DoFlash(50, 10, 4, 1);
                                         if (!rain_) rain_ = &fight.RainController().SpawnRain();
                                         rain_->InitDrops({.drops = 300, .bdx = 4, .vdx = 2, .bdy = 10}, 300, 0.5f);
                                         TryEndEffect(fight);
                                     }})
                    .SetTarget(fight);
}

void LightningStormOverlay::TryEndEffect(FightController& fight) {
    // For a storm of 5 seconds begun at 10, this first runs at about 10.75 and waits for 4.25. If
    // Show has meanwhile moved the end to 18, it finds 3 seconds left at 15 and waits again.
    const auto left = static_cast<float>(endTime_ - Engine::Time::Now());
    if (left > 0) {
        sequence_ = Engine::Tween::Call(left, {this, [this, &fight] { TryEndEffect(fight); }}).SetTarget(fight);
        return;
    }
    constexpr float FADE_DURATION = 3;
    fight.FlashController().DoFlash(80, 10, 2, 1);
    // The rain thins out while the image clears, and is despawned after both.
    rain_->Ramp(0, FADE_DURATION);
    auto& image = Object().Require<Engine::Image>();
    sequence_ = Engine::Sequence()
                    .Append(FullScreenEffectOverlaysController::Fade(image, 0, FADE_DURATION, Ease::InSine))
                    .AppendCallback({this, [this] { RainController::DespawnRain(*rain_); }})
                    .SetTarget(fight);
}

}  // namespace Qarn
