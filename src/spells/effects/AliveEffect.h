#pragma once

#include "animation/Animatable.h"
#include "engine/tween/Tween.h"

namespace Qarn {

struct EffectData;

// An animated figure that a unit shows as long as it lives, such as a halo.
class AliveEffect final : public Engine::Component {
public:
    static constexpr float ALIVE_EFFECT_FADE_IN_TIME = 0.25f;

    // The definition has to exist as long as the effect.
    void Init(const EffectData& data, const Engine::Vec2& offset, std::int32_t sortingOrder);

    void StartAnimation();
    // Ends the effect when the unit dies. StartAnimation can start it again.
    void RunEndSequence();

    void SetAlpha(float alpha) { animatable_.SetRenderersAlpha(alpha); }

private:
    const EffectData* data_ = nullptr;
    Qarn::Animatable animatable_;
    Engine::Tween fade_;
};

}  // namespace Qarn
