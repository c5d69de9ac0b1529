/*
 * Animates the mark of a wave. The pulse scales the whole indicator, while the fade changes the
 * alpha of skull and arrow, so both can run at once. A mark that fades therefore goes on pulsing
 * until KillTweenObjects is called.
 */
#include "battle/hud/field/WaveIndicator.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(WaveIndicator);

void WaveIndicator::SetArrowRotation(float angle) { falsePivot_->SetLocalRotation(Engine::RotationFromDegrees(angle)); }

Engine::Tween WaveIndicator::StartScaleAnimation() {
    // A mark from the pool may have been faded out before, so its old tweens are ended and both
    // sprites made opaque again.
    KillTweenObjects();
    SetAlpha(*indicatorSkull_, 1);
    SetAlpha(*indicatorArrow_, 1);
    indicatorScaleSequence_ =
        TweenHelper::ThrobInfinite(*indicator_, 0, SCALE_MIN, SCALE_MAX, SCALE_ANIMATION_DURATION);
    indicator_->SetLocalScale(Engine::Vec3(SCALE_MIN));  // where each pulse ends
    return indicatorScaleSequence_;
}

Engine::Tween WaveIndicator::FadeAnimation() {
    // Joined tweens run side by side, so skull and arrow vanish together.
    return indicatorFadeSequence_ = Engine::Sequence()
                                        .Join(TweenHelper::FadeOut(*indicatorSkull_, 0, FADE_ANIMATION_DURATION))
                                        .Join(TweenHelper::FadeOut(*indicatorArrow_, 0, FADE_ANIMATION_DURATION));
}

void WaveIndicator::KillTweenObjects() {
    indicatorScaleSequence_.Kill();
    indicatorFadeSequence_.Kill();
}

void WaveIndicator::Fields(Engine::FieldReader& f) {
    f("indicatorSkull", indicatorSkull_)("indicatorArrow", indicatorArrow_);
    f("falsePivot", falsePivot_)("indicator", indicator_);
}

}  // namespace Qarn
