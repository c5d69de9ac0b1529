#pragma once

#include <cstdint>
#include <optional>

#include "config/LibEventScheduler.h"
#include "config/LibInvasionsData.h"
#include "data/json/Json.h"

namespace Qarn {

// Knows which invasion runs and which comes next, as the server has scheduled them.
class InvasionManager {
    using LibInvasion = GameConfigs::LibInvasion;

public:
    explicit InvasionManager(const GameConfigs::LibInvasionsData& invasions) : invasions_(invasions) {}

    // Takes the server's answer. An event that it doesn't have, or that can't be read, isn't scheduled.
    void SetSchedules(const Json& answer);

    // These return null if there is none. Before the server has told the time, no invasion begins or ends.
    const LibInvasion* GetActiveInvasion();
    const LibInvasion* GetUpcomingInvasion();
    bool IsInvasionEnabled() { return GetActiveInvasion() || GetUpcomingInvasion(); }

    // The number of the event, or -1 if there is none.
    std::int32_t GetCurrentGeneration() const;
    std::int32_t GetUpcomingGeneration() const;
    Engine::TimeSpan GetTimeLeftFromInvasion() const;
    Engine::TimeSpan GetTimeUntilInvasion() const;
    // The avatar level from which on the player can play one of the grades.
    static std::int32_t GetMinimumAvatarLevel(const LibInvasion& invasion);

private:
    const GameConfigs::LibInvasionsData& invasions_;
    std::optional<GameConfigs::InvasionSchedule> current_, upcoming_;
};

}  // namespace Qarn
