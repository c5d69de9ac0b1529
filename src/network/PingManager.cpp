#include "network/PingManager.h"

#include <exception>

#include "framework/Logging.h"

namespace Qarn {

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
    if (!pinging_) pinging_ = routineHolder_.StartRoutine(PingForever());
}

void PingManager::StopAutoPinging() {
    if (pinging_) pinging_->Stop();
    pinging_ = nullptr;
}

Engine::Routine PingManager::PingForever() {
    while (true) {
        int delay = FAILED_PING_DELAY;
        try {
            delay = co_await apiServer_.Ping();
        } catch (const std::exception& error) {
            Brimwick::Logging::LogErrorFormat("Error during attempted ping: {0}", error.what());
        }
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
