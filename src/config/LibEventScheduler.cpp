/*
 * Works out from the network time when events are open, how long they last and which generation is
 * running. A periodic schedule divides the time since the Unix epoch into cycles of `total` units
 * and is open during unit `part`, counted from 0; a single one has fixed start and end dates. The
 * time is passed into each query, so the schedules keep no clock of their own. If it is unknown,
 * the time left is zero and the time until the start is the maximum.
 */
#include "config/LibEventScheduler.h"

#include <algorithm>

#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "map/MapConstants.h"
#include "shell/Constants.h"

namespace Qarn::GameConfigs {

using Engine::TimeSpan;
namespace EventGeneration = Constants::EventGeneration;

std::optional<TimeSpan> LibEventSchedulerPeriodic::TimeInCycle(NetworkTime now) const {
    if (!now) {
        Brimwick::Logging::LogError("Network time is not valid when accessing event scheduler");
        return {};
    }
    // Callers check HasCycle() first, since a cycle of zero ticks would mean a division by zero.
    return TimeSpan((*now - Constants::UnixEpochStart).Ticks() % (unit * total).Ticks());
}

bool LibEventSchedulerPeriodic::IsVisible(NetworkTime now) const {
    const auto time = HasCycle() ? TimeInCycle(now) : std::nullopt;
    if (!time) return false;
    // This can be negative. With part 0, a cycle of 7 days and 2 hours of timeBeforeVisible, it is
    // -2 hours, so the event already shows in the last 2 hours of the cycle before: isNextShown
    // holds from -2 + 168 = 166 hours on.
    const TimeSpan begin = unit * part - timeBeforeVisible;
    const bool isShown = begin < *time && *time < unit * (part + 1);
    const bool isNextShown = begin + unit * total <= *time;  // one that opens early in the next cycle
    return total == 1 || isShown || isNextShown;
}

TimeSpan LibEventSchedulerPeriodic::GetTimeLeft(NetworkTime now) const {
    const auto time = HasCycle() ? TimeInCycle(now) : std::nullopt;
    // Both bounds are exclusive, so the event isn't open yet at the very tick on which its unit
    // begins.
    const bool isOpen = time && unit * part < *time && *time < unit * (part + 1);
    return isOpen ? unit * (part + 1) - *time : TimeSpan();
}

TimeSpan LibEventSchedulerPeriodic::GetTimeUntil(NetworkTime now) const {
    const auto time = HasCycle() ? TimeInCycle(now) : std::nullopt;
    if (!time) return TimeSpan::Max();
    if (*time < unit * part) return unit * part - *time;
    // Once the unit is over, the next one is a cycle later. With part 2 of 7 days, on day 5 of the
    // cycle, that is 2 + 7 - 5 = 4 days away.
    return *time <= unit * (part + 1) ? TimeSpan() : unit * (part + total) - *time;
}

std::int32_t LibEventSchedulerPeriodic::GetNextGeneration(NetworkTime now) const {
    // Asks for the generation at the next start. The extra tick steps past the start itself, which
    // doesn't count as open.
    return GetCurrentGeneration(now ? NetworkTime(*now + GetTimeUntil(now) + TimeSpan(1)) : now);
}

std::int32_t LibEventSchedulerPeriodic::GetCurrentGeneration(NetworkTime now) const {
    if (!HasCycle()) return EventGeneration::INACTIVE;
    const auto time = TimeInCycle(now);
    if (!time) return EventGeneration::UNAVAILABLE;
    const bool isOpen = unit * part < *time && *time < unit * (part + 1);
    // The generation is the number of whole cycles since the epoch: with part 2 of 7 days, 16.5
    // days after it, the time in the cycle is 2.5 days and the generation 16 / 7 = 2.
    return isOpen ? static_cast<std::int32_t>((*now - Constants::UnixEpochStart).Ticks() / (unit * total).Ticks())
                  : EventGeneration::INACTIVE;
}

void LibEventSchedulerPeriodic::Fields(JsonFields& f) {
    f("Part", part)("Total", total)("Unit", unit)("TimeBeforeVisible", timeBeforeVisible);
}

// Relies on IsVisible() being false without a time, as *now is read right after it.
TimeSpan LibEventSchedulerSingle::TimeLeft(NetworkTime now) const { return IsVisible(now) ? end_ - *now : TimeSpan(); }

TimeSpan LibEventSchedulerSingle::TimeUntil(NetworkTime now) const {
    // Stays at zero once the event has started, instead of going negative.
    return now ? std::max(start_ - *now, TimeSpan()) : TimeSpan::Max();
}

TimeSpan LibEventSchedulerSingle::TimeFrom(NetworkTime now) const {
    return now ? std::max(*now - start_, TimeSpan()) : TimeSpan::Max();
}

std::int32_t LibEventSchedulerSingle::GetCurrentGeneration(NetworkTime now) const {
    if (!now) return EventGeneration::UNAVAILABLE;
    return IsVisible(now) ? generation_ : EventGeneration::INACTIVE;
}

void LibEventSchedulerSingle::Fields(JsonFields& f) {
    f("Generation", generation_).Required("StartDate", start_).Required("EndDate", end_);
}

TimeSpan AssaultSchedule::ClearanceTimeLeft(NetworkTime now) const {
    // The clearance time counts from the start date, not from the end of the event, and zero also
    // stands for not yet started or an unknown time.
    return now && StartDate() <= *now && *now <= clearance_ ? clearance_ - *now : TimeSpan();
}

// The game never sends schedules back, so that the fields of these two are only loaded.
void AssaultSchedule::Fields(JsonFields& f) {
    // This override replaces the base's, so the generation and the dates are only handled if it is
    // called here.
    LibEventSchedulerSingle::Fields(f);
    if (f.IsLoading()) f("AssaultId", id_).Required("ClearanceDate", clearance_)("Affinity", affinity_);
}

void InvasionSchedule::Fields(JsonFields& f) {
    LibEventSchedulerSingle::Fields(f);
    if (f.IsLoading()) f("InvasionId", id_);
}

}  // namespace Qarn::GameConfigs
