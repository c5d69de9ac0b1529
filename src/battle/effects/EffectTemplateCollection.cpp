/*
 * Ties the collection's two lists, of animator effects and of particle system effects, to the
 * field names under which templates hold them.
 */
#include "battle/effects/EffectTemplateCollection.h"

#include "battle/effects/AnimatorEffect.h"
#include "battle/effects/ParticleSystemEffect.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(EffectTemplateCollection);

void EffectTemplateCollection::Fields(Engine::FieldReader& f) {
    f("animatorEffects", animatorEffects_)("particleSystemEffects", particleSystemEffects_);
}

}  // namespace Qarn
