/*
 * Works out from the time alone when events, offers and gifts run; nothing is stored, so the same
 * setup and time give the same answer. EventPeriod turns a time into a generation number, and such
 * a number back into dates. Invasions and assaults share one routine, to which each adds its
 * details. Offers and gifts use the same arithmetic, shifted by a week for each entry.
 */
#include "server/EventSchedule.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "cards/affinity/AffinityDomain.h"
#include "server/ServerSetup.h"

namespace Qarn {

using Engine::DateTime;

namespace {

// The delay of 7 puts assaults into the gap between invasions: counted from the first day,
// invasions take days 0 to 6 and assaults days 7 to 13.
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
        // Generation 0 is the time before the first event, so it is dropped before addDetails
        // picks an entry by it.
        if (event.generation > 0 && addDetails(json, event)) answer.Add(name + kind, std::move(json));
    }
    return answer;
}

// The week that begins on the game's birthday: the one that runs, or the next.
EventPeriod::Event Anniversary(DateTime now) {
    const auto week = Engine::TimeSpan::FromDays(7);
    DateTime start(now.Year(), 6, 1, 0, 0, 0, Engine::DateKind::Utc);
    // The end is excluded: on June 8 at 0:00 the answer moves on to June of the next year.
    if (start + week <= now) start = start.AddMonths(12);
    return {.generation = start.Year(), .start = start, .end = start + week};
}

}  // namespace

EventPeriod::Event EventPeriod::EventOf(std::int64_t generation) const {
    // Generations count from 1, hence the minus one: the second invasion starts on day 20458 + 14
    // = 20472.
    const DateTime start = DateTime::FromUnixSeconds((FirstDay + delay + (generation - 1) * days) * 86400);
    return {generation, start, start + Engine::TimeSpan::FromDays(openDays)};
}

std::int64_t EventPeriod::GenerationAt(DateTime date) const {
    const std::int64_t sinceFirst = date.UnixSeconds() / 86400 - FirstDay - delay;
    // Division rounds towards zero, so without this test the days just before the first event
    // would count as generation 1. With a period of 14, day 13 gives 1 and day 14 gives 2.
    return sinceFirst < 0 ? 0 : 1 + sinceFirst / days;
}

Json EventSchedule::Invasions(const ServerSetup& setup, DateTime now) {
    return CurrentAndUpcoming(InvasionPeriod, now, "Invasion", [&](Json& json, const EventPeriod::Event& event) {
        if (setup.invasions.empty() || event.end <= now) return false;
        // The list repeats: with three entries, generations 1, 2 and 3 take the entries 1, 2 and
        // 0.
        json.Add("InvasionId", Engine::Enum::Name(setup.invasions[event.generation % setup.invasions.size()]));
        return true;
    });
}

Json EventSchedule::Assaults(const ServerSetup& setup, DateTime now) {
    return CurrentAndUpcoming(AssaultPeriod, now, "Assault", [&](Json& json, const EventPeriod::Event& event) {
        const DateTime clearance = event.end + Engine::TimeSpan::FromDays(AssaultClearanceDays);
        // An assault in its clearance days is still the current one, because its generation lasts
        // until the next assault starts, 7 days after the end.
        if (setup.assaults.empty() || clearance <= now) return false;
        constexpr std::array Affinities{AffinityDomain::Sun, AffinityDomain::Moon, AffinityDomain::Cloud};
        json.Add("AssaultId", Engine::Enum::Name(setup.assaults[event.generation % setup.assaults.size()]));
        json.Add("ClearanceDate", clearance.ToText());
        json.Add("Affinity", Engine::Enum::Name(Affinities[event.generation % Affinities.size()]));
        return true;
    });
}

Json EventSchedule::OffersAndGifts(const ServerSetup& setup, DateTime now) {
    Json schedules = Json::Array();
    const auto append = [&](const std::string& id, const char* type, DateTime start, DateTime end) {
        schedules.Append(Json::Object("Id", id, "StartDate", start.ToText(), "EndDate", end.ToText(), "Type", type));
    };
    // Each has its own week, from this day on. Adds the time that runs or comes next.
    const auto add = [&](const std::vector<std::string>& ids, const char* type, int firstDay, int openDays) {
        // Without ids the period has 0 days, but then the loop that divides by it doesn't run.
        const EventPeriod period{7 * static_cast<int>(ids.size()), openDays};
        for (std::size_t i = 0; i < ids.size(); ++i) {
            // Moves the clock back instead of giving each entry its own period. With three timed
            // offers, the second has a shift of 11 days and runs on days 11 to 13. On day 14 it is
            // over, so the next event is taken, from day 14 + 7 + 11 = 32 on.
            const auto shift = Engine::TimeSpan::FromDays(7.0 * static_cast<double>(i) + firstDay);
            EventPeriod::Event event = period.EventOf(std::max<std::int64_t>(period.GenerationAt(now - shift), 1));
            if (event.end + shift <= now) event = period.EventOf(event.generation + 1);
            append(ids[i], type, event.start + shift, event.end + shift);
        }
    };
    constexpr int Friday = 4;
    add(setup.timedOffers, "TimedOfferSchedule", Friday, 3);
    const EventPeriod::Event anniversary = Anniversary(now);
    for (const std::string& id : setup.anniversaryOffers) {
        append(id, "TimedOfferSchedule", anniversary.start, anniversary.end);
    }
    add(setup.gifts, "SpecialGiftSchedule", 0, 7);
    add(setup.vipGifts, "SpecialGiftSchedule", 0, 7);  // beside the others, so that there is one for everybody
    return Json::Object("schedules", std::move(schedules));
}

std::string EventSchedule::Describe(const ServerSetup& setup, DateTime now) {
    std::string text;
    const auto add = [&](const Json& events, const std::string& kind) {
        for (const char* name : {"Current", "Upcoming"}) {
            if (!events.Has(name + kind)) continue;
            const Json& event = events[name + kind];
            const auto day = [&](const char* key) { return DateTime::Parse(event[key].AsText())->ToDateText(); };
            const std::string affinity = event.Has("Affinity") ? ", " + event["Affinity"].AsText() : "";
            // The last date is the excluded end: an invasion that starts on 2026-01-05 is listed
            // to 2026-01-12.
            text += fmt::format("{} {}{}: from {} to {}\n", kind, event[kind + "Id"].AsText(), affinity,
                                day("StartDate"), day("EndDate"));
        }
    };
    add(Invasions(setup, now), "Invasion");
    add(Assaults(setup, now), "Assault");
    return text;
}

}  // namespace Qarn
