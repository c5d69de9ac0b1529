#pragma once

#include <vector>

#include "engine/draw/ParticleSystem.h"
#include "spells/effects/IEffect.h"

namespace Qarn {

// An effect that consists of particles: of all particle systems on its object and the objects below it. It is over when
// the last particle has disappeared.
class ParticleSystemEffect final : public IEffect {
public:
    // The particles stay until the end of their lifetime, or flames would vanish whenever a unit is set on fire again.
    void MakeWay() override;
    void SetMaterial(const std::shared_ptr<Engine::Material>&) override {}  // particles keep theirs

private:
    void Play(const EffectData& data, float duration) override;
    void HandleSystemFinished();

    std::vector<Engine::ParticleSystem*> systems_;
    std::size_t finished_ = 0;  // number of systems
};

}  // namespace Qarn
