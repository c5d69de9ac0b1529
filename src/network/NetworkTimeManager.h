#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/TimeSpan.h"
#include "framework/Singleton.h"

namespace Qarn {

// The game server's clock, which every rule with dates uses: daily resets, expiry, cooldowns. Between the server's
// answers it runs on by itself, so that changing the device's date or time zone doesn't help a player. It never goes
// back, because the game would pay twice for the same time: after a date that is some seconds earlier, it stands still.
class NetworkTimeManager final : public Brimwick::Singleton<NetworkTimeManager> {
public:
    // Returns the time since the device started, which never goes back. It includes the time that the device slept.
    using Stopwatch = std::function<Engine::TimeSpan()>;

    static inline const Engine::TimeSpan SlowestAnswer{Engine::TimeSpan::TicksPerMinute};
    static inline const Engine::TimeSpan LongestStandstill{Engine::TimeSpan::TicksPerMinute};

    NetworkTimeManager();
    // A test can create one with a stopwatch of its own. Instance() returns it as long as it exists.
    explicit NetworkTimeManager(Stopwatch stopwatch);

    // The time since the device started.
    Engine::TimeSpan DeviceTime() const { return stopwatch_(); }
    // Takes the date of an answer of the server, in UTC, and how long the answer took. Ignores dates that are much
    // earlier than the current time, come from a slow answer, or can't be right.
    void SetNetworkTimestamp(Engine::DateTime date, Engine::TimeSpan answerTime = {});
    // Raised after each answer, once the time is valid.
    Engine::Event<Engine::DateTime> NetworkTimeUpdated;

    // Whether the server has answered yet.
    bool TimeIsValid() const { return timeIsValid_; }
    // Returns the date in UTC. It isn't set, and an error is logged, before the server has answered.
    Engine::DateTime CurrentTime();
    std::int64_t CurrentTimeInSecondsSinceEpoch() { return CurrentTime().UnixSeconds(); }

    // The clan server's dates are nanoseconds. Only the lower 32 bits of the seconds count.
    static std::int64_t NanosecondsToSeconds(std::int64_t nanoseconds);

private:
    Stopwatch stopwatch_;
    Engine::DateTime lastNetworkTimestamp_;
    Engine::TimeSpan stopwatchAtTimestamp_;
    Engine::DateTime lastReturnedTime_;
    bool timeIsValid_ = false;
};

}  // namespace Qarn
