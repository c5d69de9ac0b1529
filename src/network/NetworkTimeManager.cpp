#include "network/NetworkTimeManager.h"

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

void NetworkTimeManager::SetNetworkTimestamp(Engine::DateTime date) {
    lastNetworkTimestamp_ = date.WithKind(Engine::DateKind::Utc);
    stopwatchAtTimestamp_ = stopwatch_();
    timeIsValid_ = true;
    NetworkTimeUpdated(date);
}

Engine::DateTime NetworkTimeManager::CurrentTime() {
    Brimwick::Logging::Assert(timeIsValid_,
                              "Trying to get network time before any network communication is established!");
    if (!timeIsValid_) return {};
    const Engine::DateTime time = lastNetworkTimestamp_ + (stopwatch_() - stopwatchAtTimestamp_);
    const bool standsStill = time < lastReturnedTime_ && lastReturnedTime_ - time <= LongestStandstill;
    if (!standsStill) lastReturnedTime_ = time;
    return lastReturnedTime_;
}

std::int64_t NetworkTimeManager::NanosecondsToSeconds(std::int64_t nanoseconds) {
    return static_cast<std::int32_t>(nanoseconds / Constants::NANOSECOND_PER_ONE_SECOND);
}

}  // namespace Qarn
