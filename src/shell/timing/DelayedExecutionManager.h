#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Calls functions once, after a delay. Pending calls are dropped when the given component is destroyed.
class DelayedExecutionManager {
public:
    using Callback = Engine::Delegate<void()>;

    explicit DelayedExecutionManager(Engine::Component& routineHolder) : routineHolder_(routineHolder) {}

    // The delay is in real time.
    void ExecuteAfterSeconds(Callback callback, float seconds);
    // Calls the function when this frame has been drawn.
    void ExecuteEndOfFrame(Callback callback);

private:
    Engine::Component& routineHolder_;
};

}  // namespace Qarn
