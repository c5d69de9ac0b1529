#pragma once

#include <string>

#include "battle/hub/IPausable.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class Material;
}

namespace Qarn {

struct EffectData;

// An effect that plays in a battle. Its object is destroyed when it has completed.
class IEffect : public Engine::Component, public IPausable {
public:
    Engine::Event<IEffect&> Completed;

    // Effects with the same name replace each other if their definition says so.
    const std::string& EffectName() const { return effectName_; }
    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual std::int32_t SortingOrder() const = 0;
    virtual void SetSortingOrder(std::int32_t order) = 0;
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material) = 0;

    // Starts the effect. With a duration of 0 it lasts as long as its definition says.
    virtual void Init(const EffectData& data, bool flip, float duration) = 0;

protected:
    std::string effectName_;
};

}  // namespace Qarn
