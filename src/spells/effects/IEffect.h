#pragma once

#include <string>

#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"
#include "spells/effects/EffectData.h"

namespace Qarn {

// Base class of the kinds of effects. The object of an effect has a SortingGroup, and is destroyed when the effect is
// over.
class IEffect : public Engine::Component {
public:
    // Starts the effect. With a duration of 0 it lasts as long as its definition says. The definition has to exist as
    // long as the effect.
    void Init(const EffectData& data, bool flip, float duration);

    const EffectData& Data() const { return *data_; }
    std::int32_t SortingOrder() const { return Object().Require<Engine::SortingGroup>().SortingOrder(); }
    void SetSortingOrder(std::int32_t order) { Object().Require<Engine::SortingGroup>().SetSortingOrder(order); }
    virtual float Alpha() const { return 1; }
    virtual void SetAlpha(float /*alpha*/) {}
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material);

    // Ends the effect because another one of its name takes its place.
    virtual void MakeWay() { End(); }

protected:
    virtual void Play(const EffectData& data, float duration) = 0;

    // Fades in, stays and fades out, and ends the effect.
    void StartLifecycle(float duration);
    void End() { Engine::Destroy(Object()); }

private:
    const EffectData* data_ = nullptr;
};

}  // namespace Qarn
