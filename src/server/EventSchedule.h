#pragma once

#include <cstdint>
#include <string>

#include "data/json/Json.h"
#include "engine/base/DateTime.h"

namespace Qarn {

struct ServerSetup;

// An event that comes again and again, and is open for some days of each period.
struct EventPeriod {
    // The first periods begin on this day, a Monday, so that everybody has the same events.
    static constexpr std::int64_t FirstDay = 20458;  // since 1970: 2026-01-05

    int days, openDays;
    int delay = 0;  // of the first period, in days

    struct Event {
        std::int64_t generation;  // from 1
        Engine::DateTime start, end;
    };
    Event EventOf(std::int64_t generation) const;
    // Returns 0 before the first event.
    std::int64_t GenerationAt(Engine::DateTime date) const;
};

// When a server has invasions and assaults, which take turns, a week each, and the shop's offers and gifts.
class EventSchedule {
public:
    // Return the events that run now and next, as members "Current..." and "Upcoming...". When an assault has ended,
    // its shop stays open for some days.
    static Json Invasions(const ServerSetup& setup, Engine::DateTime now);
    static Json Assaults(const ServerSetup& setup, Engine::DateTime now);

    // Returns when each offer and each gift runs now or comes next, as a list "schedules".
    static Json OffersAndGifts(const ServerSetup& setup, Engine::DateTime now);

    // Lists invasions and assaults for whoever runs the server, with a line for each.
    static std::string Describe(const ServerSetup& setup, Engine::DateTime now);
};

}  // namespace Qarn
