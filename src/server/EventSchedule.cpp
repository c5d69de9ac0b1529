#include "server/EventSchedule.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "cards/affinity/AffinityDomain.h"
#include "server/ServerSetup.h"

namespace Qarn {

using Engine::DateTime;

namespace {

constexpr EventPeriod InvasionPeriod{14, 7}, AssaultPeriod{14, 7, 7};
constexpr int AssaultClearanceDays = 3;

// `addDetails` returns false for an event that is over.
template <class AddDetails>
Json CurrentAndUpcoming(const EventPeriod& period, DateTime now, const std::string& kind, AddDetails addDetails) {
    const std::int64_t generation = period.GenerationAt(now);
    Json answer = Json::Object();
    for (const auto& [name, event] :
         {std::pair("Current", period.EventOf(generation)), std::pair("Upcoming", period.EventOf(generation + 1))}) {
        Json json = Json::Object("Generation", event.generation, "StartDate", event.start.ToText(), "EndDate",
                                 event.end.ToText());
        if (event.generation > 0 && addDetails(json, event)) answer.Add(name + kind, std::move(json));
    }
    return answer;
}

}  // namespace

EventPeriod::Event EventPeriod::EventOf(std::int64_t generation) const {
    const DateTime start = DateTime::FromUnixSeconds((FirstDay + delay + (generation - 1) * days) * 86400);
    return {generation, start, start + Engine::TimeSpan::FromDays(openDays)};
}

std::int64_t EventPeriod::GenerationAt(DateTime date) const {
    const std::int64_t sinceFirst = date.UnixSeconds() / 86400 - FirstDay - delay;
    return sinceFirst < 0 ? 0 : 1 + sinceFirst / days;
}

Json EventSchedule::Invasions(const ServerSetup& setup, DateTime now) {
    return CurrentAndUpcoming(InvasionPeriod, now, "Invasion", [&](Json& json, const EventPeriod::Event& event) {
        if (setup.invasions.empty() || event.end <= now) return false;
        json.Add("InvasionId", Engine::Enum::Name(setup.invasions[event.generation % setup.invasions.size()]));
        return true;
    });
}

Json EventSchedule::Assaults(const ServerSetup& setup, DateTime now) {
    return CurrentAndUpcoming(AssaultPeriod, now, "Assault", [&](Json& json, const EventPeriod::Event& event) {
        const DateTime clearance = event.end + Engine::TimeSpan::FromDays(AssaultClearanceDays);
        if (setup.assaults.empty() || clearance <= now) return false;
        constexpr std::array Affinities{AffinityDomain::Sun, AffinityDomain::Moon, AffinityDomain::Cloud};
        json.Add("AssaultId", Engine::Enum::Name(setup.assaults[event.generation % setup.assaults.size()]));
        json.Add("ClearanceDate", clearance.ToText());
        json.Add("Affinity", Engine::Enum::Name(Affinities[event.generation % Affinities.size()]));
        return true;
    });
}

std::string EventSchedule::Describe(const ServerSetup& setup, DateTime now) {
    std::string text;
    const auto add = [&](const Json& events, const std::string& kind) {
        for (const char* name : {"Current", "Upcoming"}) {
            if (!events.Has(name + kind)) continue;
            const Json& event = events[name + kind];
            const auto day = [&](const char* key) { return DateTime::Parse(event[key].AsText())->ToDateText(); };
            const std::string affinity = event.Has("Affinity") ? ", " + event["Affinity"].AsText() : "";
            text += fmt::format("{} {}{}: from {} to {}\n", kind, event[kind + "Id"].AsText(), affinity,
                                day("StartDate"), day("EndDate"));
        }
    };
    add(Invasions(setup, now), "Invasion");
    add(Assaults(setup, now), "Assault");
    return text;
}

}  // namespace Qarn
