#pragma once

#include "engine/clips/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "spells/effects/IEffect.h"

namespace Qarn {

// An effect that is a sprite with a clip.
class AnimatorEffect final : public IEffect {
public:
    // Returns the length of the first clip in seconds. Also works on a template's prototype.
    float GetEffectDuration() const;

    float Alpha() const override { return sprite_->GetColor().a; }
    void SetAlpha(float alpha) override { Engine::SetAlpha(*sprite_, alpha); }

    void Fields(Engine::FieldReader& f) override;

private:
    void Play(const EffectData& data, float duration) override;

    Engine::Ref<Engine::Animator> animator_;
    Engine::Ref<Engine::SpriteRenderer> sprite_;
};

}  // namespace Qarn
