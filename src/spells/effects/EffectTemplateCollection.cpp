/*
 * Binds the field names "animatorEffects" and "particleSystemEffects" to the two maps in which the
 * getters look up templates by number.
 */
#include "spells/effects/EffectTemplateCollection.h"

#include "engine/templates/FieldReader.h"
#include "spells/effects/AnimatorEffect.h"
#include "spells/effects/ParticleSystemEffect.h"

namespace Qarn {

ENGINE_COMPONENT(EffectTemplateCollection);

void EffectTemplateCollection::Fields(Engine::FieldReader& f) {
    f("animatorEffects", animatorEffects_)("particleSystemEffects", particleSystemEffects_);
}

}  // namespace Qarn
