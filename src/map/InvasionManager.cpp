/*
 * Keeps the schedules of the current and the next invasion and looks up their library entries by
 * id. SetSchedules replaces both. GetActiveInvasion and GetUpcomingInvasion first bring them up to
 * date, which is why they aren't const. The generation and time getters only read what those calls
 * left behind, so call GetActiveInvasion before them if an invasion may have begun or ended since.
 */
#include "map/InvasionManager.h"

#include <algorithm>
#include <limits>

#include "map/EventSchedules.h"

namespace Qarn {

void InvasionManager::SetSchedules(const Json& answer) {
    current_ = TryLoadSchedule<GameConfigs::InvasionSchedule>("Invasion", answer["CurrentInvasion"]);
    upcoming_ = TryLoadSchedule<GameConfigs::InvasionSchedule>("Invasion", answer["UpcomingInvasion"]);
}

const GameConfigs::LibInvasion* InvasionManager::GetActiveInvasion() {
    BeginUpcoming(current_, upcoming_);
    const GameConfigs::NetworkTime now = ServerTime();
    // At exactly the end date the invasion still counts as active; only a later time clears it.
    if (current_ && now && *now > current_->EndDate()) current_.reset();
    return current_ ? invasions_.GetInvasion(current_->Id()) : nullptr;
}

const GameConfigs::LibInvasion* InvasionManager::GetUpcomingInvasion() {
    if (BeginUpcoming(current_, upcoming_)) return nullptr;
    return upcoming_ ? invasions_.GetInvasion(upcoming_->Id()) : nullptr;
}

std::int32_t InvasionManager::GetCurrentGeneration() const { return current_ ? current_->Generation() : -1; }
std::int32_t InvasionManager::GetUpcomingGeneration() const { return upcoming_ ? upcoming_->Generation() : -1; }

Engine::TimeSpan InvasionManager::GetTimeLeftFromInvasion() const {
    return current_ ? current_->TimeLeft(ServerTime()) : Engine::TimeSpan();
}
Engine::TimeSpan InvasionManager::GetTimeUntilInvasion() const {
    return upcoming_ ? upcoming_->TimeUntil(ServerTime()) : Engine::TimeSpan();
}

std::int32_t InvasionManager::GetMinimumAvatarLevel(const LibInvasion& invasion) {
    // The lowest requirement wins: grades that need 12, 8 and 20 give 8. Without grades the result
    // stays at the largest 32-bit number.
    std::int32_t level = std::numeric_limits<std::int32_t>::max();
    for (const GameConfigs::LibInvasionGrade& grade : invasion.grades)
        level = std::min(level, grade.requiredAvatarLevel);
    return level;
}

}  // namespace Qarn
