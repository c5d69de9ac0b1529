#pragma once

#include <array>
#include <deque>
#include <functional>
#include <string>

#include "engine/async/Routine.h"
#include "engine/services/Analytics.h"

namespace Qarn {

// The services that get events: one for ads that bring players, one for statistics. A bit mask.
enum class ProviderId { Attribution = 1, AnalyticsSdk = 2, All = 3 };

// Reports what players do. Events wait until their service has started: the latest 1000 for each.
class AnalyticsManager {
public:
    using EventData = Engine::EventData;
    static constexpr std::size_t LargestQueue = 1000;
    static constexpr double RetrySeconds = 60;

    explicit AnalyticsManager(Engine::Component& routineHolder);

    // Says who has logged in. Events of another player that still wait are dropped.
    void SetPlayer(const std::string& playerId);
    // Connects the services: the player has consented.
    void Start();
    // The player has taken their consent back. What they do isn't even kept for later.
    void Stop();

    // Names have at most 40 letters, digits and underscores, and begin with a letter.
    void SendEvent(const std::string& name, ProviderId receivers = ProviderId::All) { SendEvent(name, {}, receivers); }
    void SendEvent(const std::string& name, EventData data, ProviderId receivers = ProviderId::All);
    // Something that holds for all further events of the player. Only the statistics have properties.
    void SetProperty(const std::string& key, const std::string& value);

private:
    struct Provider {
        ProviderId id;
        Engine::Promise<> (*start)(const std::string& playerId);
        void (*stop)();
        void (*sendEvent)(const std::string& name, const EventData& data);
        Engine::Ref<Engine::RoutineRun> connecting = {};
        bool isReady = false;
        std::deque<std::function<void()>> waiting = {};
    };
    Engine::Routine Connect(Provider& provider);
    static void Disconnect(Provider& provider);
    static void SendWhenReady(Provider& provider, std::function<void()> send);

    Engine::Component& routineHolder_;
    std::array<Provider, 2> providers_;
    std::string playerId_;  // empty before the first login
    bool isStopped_ = false;
};

}  // namespace Qarn
