#include "network/NetworkTimeManager.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "framework/Logging.h"
#include "shell/Constants.h"

namespace Qarn {

namespace {

Engine::TimeSpan TimeSinceDeviceStart() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);  // std::chrono::steady_clock stops while the device sleeps
    return Engine::TimeSpan(time.tv_sec * Engine::TimeSpan::TicksPerSecond +
                            time.tv_nsec / 1'000'000 * Engine::TimeSpan::TicksPerMillisecond);
}

}  // namespace

NetworkTimeManager::NetworkTimeManager() : NetworkTimeManager(TimeSinceDeviceStart) {}
NetworkTimeManager::NetworkTimeManager(Stopwatch stopwatch) : stopwatch_(std::move(stopwatch)) {}

void NetworkTimeManager::SetNetworkTimestamp(Engine::DateTime date, Engine::TimeSpan answerTime) {
    // Nanoseconds since 1970, which the clan server uses, end in 2262.
    const bool isPossible = date.Year() >= 1970 && date.Year() < 2262;
    // The phone can have slept before the answer arrived.
    const bool isRecent = answerTime <= SlowestAnswer;
    // Energy and all countdowns would stop for as long as the server's clock was ahead.
    const bool isNear = !timeIsValid_ || date > CurrentTime() - LongestStandstill;
    if (isPossible && isRecent && isNear) {
        lastNetworkTimestamp_ = date.WithKind(Engine::DateKind::Utc);
        stopwatchAtTimestamp_ = stopwatch_();
        timeIsValid_ = true;
    }
    if (timeIsValid_) NetworkTimeUpdated(CurrentTime());
}

Engine::DateTime NetworkTimeManager::CurrentTime() {
    Brimwick::Logging::Assert(timeIsValid_,
                              "Trying to get network time before any network communication is established!");
    if (!timeIsValid_) return {};
    lastReturnedTime_ = std::max(lastReturnedTime_, lastNetworkTimestamp_ + (stopwatch_() - stopwatchAtTimestamp_));
    return lastReturnedTime_;
}

std::int64_t NetworkTimeManager::NanosecondsToSeconds(std::int64_t nanoseconds) {
    return static_cast<std::int32_t>(nanoseconds / Constants::NANOSECOND_PER_ONE_SECOND);
}

}  // namespace Qarn
