#pragma once

#include <exception>
#include <optional>
#include <utility>

#include "config/LibEventScheduler.h"
#include "data/json/Json.h"
#include "data/json/JsonText.h"
#include "framework/Logging.h"
#include "network/NetworkTimeManager.h"

namespace Qarn {

// The server's time, or none before its first answer.
inline GameConfigs::NetworkTime ServerTime() {
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    return clock.TimeIsValid() ? GameConfigs::NetworkTime(clock.CurrentTime()) : std::nullopt;
}

// Returns no value, and logs an error, if the schedule can't be read. `event` is "Invasion", for example.
template <class Schedule>
std::optional<Schedule> TryLoadSchedule(const char* event, const Json& json) {
    if (json.GetKind() != Json::Kind::Object) return std::nullopt;
    try {
        Schedule schedule;
        schedule.Load(json);
        return schedule;
    } catch (const std::exception& error) {
        Brimwick::Logging::LogErrorFormat("Failed to parse {0} Schedule data from server: {1}: {2}", event,
                                          PrintJson(json), error.what());
        return std::nullopt;
    }
}

// Makes the next event the current one once it has started. Returns whether it has.
template <class Schedule>
bool BeginUpcoming(std::optional<Schedule>& current, std::optional<Schedule>& upcoming) {
    const GameConfigs::NetworkTime now = ServerTime();
    if (!upcoming || !now || *now <= upcoming->StartDate()) return false;
    current = std::exchange(upcoming, std::nullopt);
    return true;
}

}  // namespace Qarn
