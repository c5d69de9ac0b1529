#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Calls something once, later. What is still to come ends with the component that waits for it.
class DelayedExecutionManager {
public:
    using Callback = Engine::Delegate<void()>;

    explicit DelayedExecutionManager(Engine::Component& routineHolder) : routineHolder_(routineHolder) {}

    // Seconds of play: they stretch and stop with the time scale.
    void ExecuteAfterSeconds(Callback callback, float seconds);
    // When this frame has been drawn.
    void ExecuteEndOfFrame(Callback callback);

private:
    Engine::Component& routineHolder_;
};

}  // namespace Qarn
