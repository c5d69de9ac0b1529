/*
 * Plays an effect as a start animation, a repeated middle and an end, all queued at once in Play.
 * A perpetual effect without a duration loops its middle instead and never starts a lifecycle
 * here. Pausing has to stop both the IEffect and the animation.
 */
#include "battle/effects/ScmlEffect.h"

#include <cmath>

#include "engine/base/Numbers.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlEffect);

namespace {

// Returns how often the middle animation fits into the duration, so that the last one ends with it.
int CountLoops(const EffectData& data, float duration) {
    // For 5 seconds with a start and an end of 1 second each and a middle of 0.8, loops is 3.75.
    // That gives 3 rounds before an end animation, or 4 if there is none.
    if (duration <= 0 || data.middle.name.empty()) return data.times;
    const float loops = (duration - data.start.duration - data.end.duration) / data.middle.duration;
    return std::max(0, data.end.name.empty() ? Engine::ToInt(std::ceil(loops)) : Engine::ToInt(loops));
}

}  // namespace

void ScmlEffect::Play(const EffectData& data, float duration) {
    animatable_.Init2DEntity(Object(), data.scmlPath, data.entityName, false);
    if (!data.characterMapName.empty()) animatable_.ApplyCharacterMap(data.characterMapName);

    const bool isEndless = data.perpetual && duration <= 0;
    if (isEndless) {
        animatable_.PlayAnimation(data.start.name, data.middle.name.empty());
        animatable_.QueueAnimation(data.middle.name, true);
        return;
    }
    const int loops = CountLoops(data, duration);
    animatable_.PlayAnimation(data.start.name, false);
    for (int i = 0; i < loops; ++i) animatable_.QueueAnimation(data.middle.name);
    animatable_.QueueAnimation(data.end.name);
    StartLifecycle(duration > 0 ? duration : data.duration);
}

void ScmlEffect::SetAlpha(float alpha) {
    alpha_ = alpha;
    animatable_.SetRenderersAlpha(alpha);
}

void ScmlEffect::Pause() {
    IEffect::Pause();
    animatable_.Pause();
}
void ScmlEffect::Unpause() {
    IEffect::Unpause();
    animatable_.UnPause();
}

}  // namespace Qarn
