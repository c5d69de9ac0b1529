#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of the mark where the next wave enters the field: a skull, and an arrow that shows its way.
class WaveIndicator final : public Engine::Component {
public:
    static constexpr float SCALE_MIN = 0.9f, SCALE_MAX = 1, SCALE_ANIMATION_DURATION = 0.5f;
    static constexpr float FADE_ANIMATION_DURATION = 1;

    // The angle is 0 for enemies that walk to the right.
    void SetArrowRotation(float angle);
    // Starts its endless pulse.
    Engine::Tween StartScaleAnimation();
    Engine::Tween FadeAnimation();
    // Ends the animations.
    void KillTweenObjects();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SpriteRenderer> indicatorSkull_, indicatorArrow_;
    Engine::Ref<Engine::SceneObject> falsePivot_, indicator_;
    Engine::Tween indicatorScaleSequence_, indicatorFadeSequence_;
};

}  // namespace Qarn
