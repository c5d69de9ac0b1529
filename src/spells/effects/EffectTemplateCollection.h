#pragma once

#include <cstdint>

#include "engine/base/OrderedMap.h"
#include "engine/templates/Template.h"

namespace Qarn {

class AnimatorEffect;
class ParticleSystemEffect;

// Component with the templates of effects, by the numbers that the file "effect/effect" uses.
class EffectTemplateCollection final : public Engine::Component {
public:
    // Return null if there is no such template.
    const Engine::TemplateOf<AnimatorEffect>* GetAnimatorEffect(std::int32_t index) const {
        return animatorEffects_.Find(index);
    }
    const Engine::TemplateOf<ParticleSystemEffect>* GetParticleSystemEffect(std::int32_t index) const {
        return particleSystemEffects_.Find(index);
    }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::OrderedMap<std::int32_t, Engine::TemplateOf<AnimatorEffect>> animatorEffects_;
    Engine::OrderedMap<std::int32_t, Engine::TemplateOf<ParticleSystemEffect>> particleSystemEffects_;
};

}  // namespace Qarn
