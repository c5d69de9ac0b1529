#pragma once

#include "engine/templates/Template.h"

namespace Qarn {

// Base of what comes and goes so often that it is kept for the next time, such as card faces and flashes. Its template
// has one of these.
class PoolableObject : public Engine::Component {
public:
    // None if no pool has made it.
    const Engine::Template& UsedTemplate() const { return usedTemplate_; }

    // Before it goes back to a pool.
    virtual void ResetToPool();
    void OnDestroy() override;

private:
    friend class PoolingManager;

    Engine::Template usedTemplate_;
    bool isUnused_ = false;  // waits in some pool
};

}  // namespace Qarn
