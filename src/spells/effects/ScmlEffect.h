/*
 * Shows an effect as a figure that plays its start, middle and end animations in turn.
 */
#pragma once

#include "animation/Animatable.h"
#include "spells/effects/IEffect.h"

namespace Qarn {

// An effect that is an animated figure.
class ScmlEffect final : public IEffect {
public:
    float Alpha() const override { return alpha_; }
    void SetAlpha(float alpha) override;
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override { animatable_.SetMaterial(material); }

private:
    void Play(const EffectData& data, float duration) override;
    // Called during the last middle loop, or at once if there are no loops.
    void QueueEnd();

    Qarn::Animatable animatable_;
    // Remembers the last value passed to SetAlpha for Alpha.
    float alpha_ = 1;
};

}  // namespace Qarn
