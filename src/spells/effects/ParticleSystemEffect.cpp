/*
 * Runs all particle systems of an object as one effect. Play listens to each of them, and the
 * effect ends once as many have finished as were found. MakeWay only stops the systems, so the end
 * still comes through that count.
 */
#include "spells/effects/ParticleSystemEffect.h"

#include <limits>

namespace Qarn {

using Engine::ParticleSystem;

ENGINE_COMPONENT(ParticleSystemEffect);

void ParticleSystemEffect::Play(const EffectData& data, float duration) {
    systems_ = Object().GetAllInChildren<ParticleSystem>();
    for (ParticleSystem* system : systems_) {
        system->finished.Add(this, &ParticleSystemEffect::HandleSystemFinished);
        float& systemDuration = system->settings.duration;
        // A given duration wins over perpetual. With neither, a system keeps the duration from its
        // own settings.
        if (duration > 0) {
            systemDuration = duration;
        } else if (data.perpetual) {
            systemDuration = std::numeric_limits<float>::infinity();
        }
    }
}

void ParticleSystemEffect::HandleSystemFinished() {
    if (++finished_ == systems_.size()) End();
}

void ParticleSystemEffect::MakeWay() {
    for (ParticleSystem* system : systems_) system->Stop();
}

}  // namespace Qarn
