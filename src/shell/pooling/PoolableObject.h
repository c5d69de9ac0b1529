#pragma once

#include "engine/templates/Template.h"

namespace Qarn {

// Base class of a component for objects that PoolingManager reuses, such as card faces and flashes. The object's
// template must have one.
class PoolableObject : public Engine::Component {
public:
    // The template that the pool created the object from. Empty if no pool did.
    const Engine::Template& UsedTemplate() const { return usedTemplate_; }

    // Called before the object returns to a pool.
    virtual void ResetToPool();
    void OnDestroy() override;

private:
    friend class PoolingManager;

    Engine::Template usedTemplate_;
    bool isUnused_ = false;  // is in a pool
};

}  // namespace Qarn
