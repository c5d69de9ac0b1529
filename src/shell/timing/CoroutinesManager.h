#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Qarn {

ENGINE_ENUM(CoroutineIntervalId, std::int32_t, OneSecond, FiveSeconds, HalfSecond, FiveMinutes, ZeroPointTwoSecond,
            ThirtySeconds)

// Repeating timers that everybody shares: for countdowns, and for whatever has to be looked at again and again.
// They run in seconds of play.
class CoroutinesManager final : public Engine::Component {
public:
    using Callback = Engine::Delegate<void()>;

    // From the interval's next tick on. Registering twice calls twice; unregistering takes one off.
    void Register(CoroutineIntervalId intervalId, Callback callback);
    void Unregister(CoroutineIntervalId intervalId, const Callback& callback);

    void OnCreate() override;

private:
    using Callbacks = std::vector<Callback>;

    Engine::Routine RunInterval(Callbacks& registeredActions, float period);

    Engine::OrderedMap<CoroutineIntervalId, Callbacks> registeredActions_;
};

}  // namespace Qarn
