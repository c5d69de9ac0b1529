#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/TimeSpan.h"
#include "framework/Singleton.h"

namespace Qarn {

// The game server's clock, which every rule with dates uses: daily resets, expiry, cooldowns. Between the server's
// answers it runs on by itself, so that changing the device's date or time zone doesn't help a player.
class NetworkTimeManager final : public Brimwick::Singleton<NetworkTimeManager> {
public:
    // Returns the time since the device started, which never goes back. It includes the time that the device slept.
    using Stopwatch = std::function<Engine::TimeSpan()>;

    // Slow answers make the server's dates vary by seconds. CurrentTime hides this by standing still, but follows a
    // date that is earlier by more than this.
    static inline const Engine::TimeSpan LongestStandstill{Engine::TimeSpan::TicksPerMinute};

    NetworkTimeManager();
    // A test can create one with a stopwatch of its own. Instance() returns it as long as it exists.
    explicit NetworkTimeManager(Stopwatch stopwatch);

    // Takes the date of an answer of the server, in UTC.
    void SetNetworkTimestamp(Engine::DateTime date);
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
    bool timeIsValid_ = false;
    Engine::DateTime lastReturnedTime_;
};

}  // namespace Qarn
