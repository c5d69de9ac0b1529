/*
 * Runs an endless routine that pings, waits as long as the answer says, and pings again, while
 * event handlers note whether the latest ping succeeded. Initialize subscribes the handlers before
 * it starts the routine, so that the first result isn't missed.
 */
#include "network/PingManager.h"

#include <exception>

namespace Qarn {

// The events report other requests too, which must not change the ping's result.
static bool IsPing(NetworkRequestType type) {
    return type == NetworkRequestType::Ping || type == NetworkRequestType::ForcePing;
}

void PingManager::Initialize() {
    apiServer_.NetworkRequestSucceeded.Add(this, &PingManager::HandleRequestSucceeded);
    apiServer_.NetworkRequestFailed.Add(this, &PingManager::HandleRequestFailed);
    StartAutoPinging();
}

void PingManager::CleanUp() {
    StopAutoPinging();
    apiServer_.NetworkRequestSucceeded.Remove(this, &PingManager::HandleRequestSucceeded);
    apiServer_.NetworkRequestFailed.Remove(this, &PingManager::HandleRequestFailed);
}

void PingManager::StartAutoPinging() {
    // A second call does nothing, so two loops never run side by side.
    if (!pinging_) pinging_ = routineHolder_.StartRoutine(PingForever());
}

void PingManager::StopAutoPinging() {
    if (pinging_) pinging_->Stop();
    // Lets StartAutoPinging start a new routine later.
    pinging_ = nullptr;
}

Engine::Routine PingManager::PingForever() {
    while (true) {
        // DefaultApiServer has logged a failure, which can come when this has been stopped.
        const auto delay = co_await apiServer_.Ping().Catch([](std::exception_ptr) { return FAILED_PING_DELAY; });
        co_await Engine::RealSeconds(delay);
    }
}

void PingManager::HandleRequestSucceeded(NetworkRequestType type) {
    if (IsPing(type)) isLastPingSucceeded_ = true;
}

void PingManager::HandleRequestFailed(const NetworkRequestFailure& failure) {
    if (IsPing(failure.requestType)) isLastPingSucceeded_ = false;
}

}  // namespace Qarn
