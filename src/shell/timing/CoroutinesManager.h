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

// Component with shared timers, which call functions again and again: for countdowns and regular checks. Their
// intervals are in real time.
class CoroutinesManager final : public Engine::Component {
public:
    using Callback = Engine::Delegate<void()>;

    // Calls the function at each tick of the interval. If it is registered twice, it is called twice; Unregister
    // removes one registration.
    void Register(CoroutineIntervalId intervalId, Callback callback);
    void Unregister(CoroutineIntervalId intervalId, const Callback& callback);

    void OnCreate() override;

private:
    using Callbacks = std::vector<Callback>;

    Engine::Routine RunInterval(Callbacks& registeredActions, float period);

    Engine::OrderedMap<CoroutineIntervalId, Callbacks> registeredActions_;
};

}  // namespace Qarn
