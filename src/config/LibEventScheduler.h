#pragma once

#include <cstdint>
#include <optional>

#include "cards/affinity/AffinityDomain.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/TimeSpan.h"
#include "map/AssaultId.h"
#include "map/InvasionId.h"

namespace Qarn::GameConfigs {

// The server's time. It has no value until the server has told it.
using NetworkTime = std::optional<Engine::DateTime>;

// An event that comes again and again. Time is divided into cycles of `total` units, counted from 1970, and the event
// is open during one unit of each cycle.
struct LibEventSchedulerPeriodic final : JsonRecord {
    std::int32_t part = 0;  // index of the unit in which the event is open
    std::int32_t total = 0;
    Engine::TimeSpan unit;
    Engine::TimeSpan timeBeforeVisible;  // how long before it opens the event is shown

    bool IsVisible(NetworkTime now) const;
    // Returns 0 while the event is closed.
    Engine::TimeSpan GetTimeLeft(NetworkTime now) const;
    // Returns 0 while the event is open.
    Engine::TimeSpan GetTimeUntil(NetworkTime now) const;
    // The number of the cycle, or a negative number while the event is closed.
    std::int32_t GetCurrentGeneration(NetworkTime now) const;
    // The same, or while the event is closed that of the next time.
    std::int32_t GetNextGeneration(NetworkTime now) const;

private:
    void Fields(JsonFields& f) override;

    bool HasCycle() const { return total > 0 && unit > Engine::TimeSpan(); }
    // The time since the cycle began. Logs an error and returns no value if the time is unknown.
    std::optional<Engine::TimeSpan> TimeInCycle(NetworkTime now) const;
};

// An event with a start and an end, as the server sends it.
class LibEventSchedulerSingle : public JsonRecord {
public:
    Engine::DateTime StartDate() const { return start_; }
    Engine::DateTime EndDate() const { return end_; }
    std::int32_t Generation() const { return generation_; }

    bool IsVisible(NetworkTime now) const { return now && start_ <= *now && *now <= end_; }
    Engine::TimeSpan TimeLeft(NetworkTime now) const;
    // These return 0 if the start is over, or isn't reached yet.
    Engine::TimeSpan TimeUntil(NetworkTime now) const;
    Engine::TimeSpan TimeFrom(NetworkTime now) const;
    // The number of this event, or a negative number while it is closed.
    std::int32_t GetCurrentGeneration(NetworkTime now) const;

protected:
    void Fields(JsonFields& f) override;

private:
    std::int32_t generation_ = 0;
    Engine::DateTime start_, end_;
};

class AssaultSchedule final : public LibEventSchedulerSingle {
public:
    AssaultId Id() const { return id_; }
    AffinityDomain Affinity() const { return affinity_; }
    Engine::DateTime ClearanceDate() const { return clearance_; }
    // The time in which players can still collect their rewards.
    Engine::TimeSpan ClearanceTimeLeft(NetworkTime now) const;

private:
    void Fields(JsonFields& f) override;

    AssaultId id_ = AssaultId::Pibbin;
    Engine::DateTime clearance_;
    AffinityDomain affinity_ = AffinityDomain::Neutral;
};

class InvasionSchedule final : public LibEventSchedulerSingle {
public:
    InvasionId Id() const { return id_; }

private:
    void Fields(JsonFields& f) override;

    InvasionId id_ = InvasionId::Slime;
};

}  // namespace Qarn::GameConfigs
