#include "spells/effects/ScmlEffect.h"

#include <cmath>

#include "engine/base/Numbers.h"
#include "engine/tween/Tween.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlEffect);

namespace {

// Returns how often the middle animation fits into the duration, so that the last one ends with it.
int CountLoops(const EffectData& data, float duration) {
    if (duration <= 0 || data.middle.name.empty()) return data.times;
    const float loops = (duration - data.start.duration - data.end.duration) / data.middle.duration;
    return std::max(0, data.end.name.empty() ? Engine::ToInt(std::ceil(loops)) : Engine::ToInt(loops));
}

}  // namespace

void ScmlEffect::Play(const EffectData& data, float duration) {
    animatable_.Init2DEntity(Object(), data.scmlPath, data.entityName, false);
    if (!data.characterMapName.empty()) animatable_.ApplyCharacterMap(data.characterMapName);

    const bool isEndless = data.perpetual && duration <= 0;
    animatable_.PlayAnimation(data.start.name, isEndless && data.middle.name.empty());
    const int loops = isEndless ? 1 : CountLoops(data, duration);
    if (loops > 0) animatable_.QueueAnimation(data.middle.name, true);
    if (isEndless) return;

    // A queued animation starts when the current loop ends, so the last one is queued in the middle of that loop.
    const float lastLoop = data.start.duration + (static_cast<float>(loops) - 0.5f) * data.middle.duration;
    if (loops > 0) {
        Engine::Tween::Call(lastLoop, this, &ScmlEffect::QueueEnd);
    } else {
        QueueEnd();
    }
    StartLifecycle(duration > 0 ? duration : data.duration);
}

void ScmlEffect::QueueEnd() { animatable_.QueueAnimation(Data().end.name); }

void ScmlEffect::SetAlpha(float alpha) {
    alpha_ = alpha;
    animatable_.SetRenderersAlpha(alpha);
}

}  // namespace Qarn
