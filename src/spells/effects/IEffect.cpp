/*
 * Starts an effect and sees to its end. Init keeps the definition and calls the subclass's Play,
 * which can use StartLifecycle to fade the effect and destroy its object afterwards.
 */
#include "spells/effects/IEffect.h"

#include <algorithm>

#include "shell/utils/TweenHelper.h"

namespace Qarn {

using namespace Engine;

void IEffect::Init(const EffectData& data, bool flip, float duration) {
    data_ = &data;
    // Two mirrorings cancel out: an effect with flop that is also flipped keeps its normal scale.
    if (flip != data.flop) Object().SetLocalScale({-1, 1, 1});
    Play(data, duration);
}

void IEffect::StartLifecycle(float duration) {
    const float fadeIn = data_->fadeInDuration, fadeOut = data_->fadeOutDuration;
    if (fadeIn <= 0 && fadeOut <= 0) {
        Tween::Call(duration, this, &IEffect::End);
        return;
    }
    Sequence sequence;
    if (fadeIn > 0) {
        SetAlpha(0);
        sequence.Append(TweenHelper::FadeIn(*this, 0, fadeIn));
    }
    // A duration of 1 with fades of 0.25 and 0.5 leaves a pause of 0.25. Fades longer than the
    // duration leave no pause and make the effect last longer.
    sequence.AppendPause(std::max(0.0f, duration - fadeIn - fadeOut));
    if (fadeOut > 0) sequence.Append(TweenHelper::FadeOut(*this, 0, fadeOut));
    sequence.OnComplete({this, &IEffect::End});
}

void IEffect::SetMaterial(const std::shared_ptr<Material>& material) {
    for (Renderer* renderer : Object().GetAllInChildren<Renderer>(Search::All)) renderer->SetMaterial(material);
}

}  // namespace Qarn
