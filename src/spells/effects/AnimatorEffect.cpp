/*
 * Ends an effect after the given duration or, without one, after the length of its animator's
 * first clip.
 */
#include "spells/effects/AnimatorEffect.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(AnimatorEffect);

float AnimatorEffect::GetEffectDuration() const {
    const Engine::AnimatorStates& states = animator_->States();
    return states.IsEmpty() ? 0 : states.begin()->second.Length();
}

void AnimatorEffect::Play(const EffectData& data, float duration) {
    const bool isEndless = data.perpetual && duration <= 0;
    // A perpetual effect schedules no end, unless a duration is given: with 3 it ends after 3
    // seconds.
    if (!isEndless) StartLifecycle(duration > 0 ? duration : GetEffectDuration());
}

void AnimatorEffect::Fields(Engine::FieldReader& f) { f("animator", animator_)("sprite", sprite_); }

}  // namespace Qarn
