/*
 * Passes events to two services that may start late or fail to start. SendEvent and SetProperty
 * wrap each call in a closure, which SendWhenReady either runs at once or puts in the queue of
 * that service. Start runs one Connect routine per service, which retries until the service has
 * started and then empties the queue. SetPlayer ends the connections without making new ones, so
 * Start has to follow it.
 */
#include "analytics/AnalyticsManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "engine/scene/Component.h"
#include "framework/Logging.h"

namespace Qarn {

using Engine::Analytics, Engine::Attribution;

namespace {

// Each service has its own bit: All (3) matches both 1 and 2, while 1 & 2 gives 0.
bool HasFlag(ProviderId receivers, ProviderId id) { return static_cast<int>(receivers) & static_cast<int>(id); }

// The service for statistics drops events with other names without a word.
void CheckName(std::string_view name) {
    // Setting bit 0x20 turns 'A' to 'Z' into small letters and leaves small letters as they are.
    // '[' becomes '{', which lies just after 'z' and so is refused.
    const auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
    const bool isValid =
        !name.empty() && name.size() <= 40 && isLetter(name[0]) &&
        std::ranges::all_of(name, [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '_'; });
    Brimwick::Logging::AssertFormat(isValid, "\"{0}\" can't be the name of an event, a parameter or a property", name);
}

}  // namespace

AnalyticsManager::AnalyticsManager(Engine::Component& routineHolder)
    : routineHolder_(routineHolder),
      providers_{{{.id = ProviderId::Attribution,
                   .start = [](const std::string& player) { return Attribution::Instance().Start(player); },
                   .stop = [] { Attribution::Instance().Stop(); },
                   .sendEvent = [](auto& name, auto& data) { Attribution::Instance().SendEvent(name, data); }},
                  {.id = ProviderId::AnalyticsSdk,
                   .start = [](const std::string& player) { return Analytics::Instance().Start(player); },
                   .stop = [] { Analytics::Instance().Stop(); },
                   .sendEvent = [](auto& name, auto& data) { Analytics::Instance().SendEvent(name, data); }}}} {}

void AnalyticsManager::SetPlayer(const std::string& playerId) {
    if (playerId == playerId_) return;
    // Events from before the first login are kept, and go out under the player who now logs in.
    const bool isFirst = std::exchange(playerId_, playerId).empty();
    for (Provider& provider : providers_) {
        Disconnect(provider);
        if (!isFirst) provider.waiting.clear();
    }
}

void AnalyticsManager::Start() {
    isStopped_ = false;
    for (Provider& provider : providers_) {
        Disconnect(provider);
        provider.connecting = routineHolder_.StartRoutine(Connect(provider));
    }
}

void AnalyticsManager::Stop() {
    isStopped_ = true;
    for (Provider& provider : providers_) {
        Disconnect(provider);
        provider.waiting.clear();
        provider.stop();
    }
}

// Stops the routine as well as clearing isReady. Otherwise an old routine could finish later and
// mark the service as ready, although the player has changed or consent is gone.
void AnalyticsManager::Disconnect(Provider& provider) {
    if (provider.connecting) provider.connecting->Stop();
    provider.isReady = false;
}

Engine::Routine AnalyticsManager::Connect(Provider& provider) {
    while (!provider.isReady) {
        try {
            co_await provider.start(playerId_);
            provider.isReady = true;
        } catch (const std::exception& error) {
            Brimwick::Logging::LogWarningFormat("A service for events can't start: {0}", error.what());
        }
        // C++ forbids co_await in a catch block, so the pause between two attempts comes after it.
        if (!provider.isReady) co_await Engine::RealSeconds(RetrySeconds);
    }
    // Nothing suspends between setting isReady and this loop, so waiting events go out in their
    // order and before newer ones.
    for (const auto& send : std::exchange(provider.waiting, {})) send();
}

void AnalyticsManager::SendWhenReady(Provider& provider, std::function<void()> send) {
    if (provider.isReady) return send();
    provider.waiting.push_back(std::move(send));
    if (provider.waiting.size() > LargestQueue) provider.waiting.pop_front();
}

void AnalyticsManager::SendEvent(const std::string& name, EventData data, ProviderId receivers) {
    CheckName(name);
    for (const auto& [key, value] : data) CheckName(key);
    if (isStopped_) return;
    for (Provider& provider : providers_) {
        if (!HasFlag(receivers, provider.id)) continue;
        // The closure copies the name and the data, because it may run long after the caller's
        // strings are gone.
        SendWhenReady(provider, [=, sendEvent = provider.sendEvent] { sendEvent(name, data); });
    }
}

void AnalyticsManager::SetProperty(const std::string& key, const std::string& value) {
    CheckName(key);
    if (isStopped_) return;
    // Index 1 is the statistics service, as listed in the constructor. The shared queue keeps a
    // property ahead of the events that are sent after it.
    SendWhenReady(providers_[1], [=] { Analytics::Instance().SetProperty(key, value); });
}

}  // namespace Qarn
