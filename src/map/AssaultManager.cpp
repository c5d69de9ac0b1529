/*
 * Keeps the current and the next assault as the server scheduled them, and moves them on by the
 * server's time when somebody asks. GetActiveShardShop and GetUpcomingAssault promote or drop
 * schedules; the functions for times only read them, so they reflect the state after the last such
 * call.
 */
#include "map/AssaultManager.h"

#include <algorithm>
#include <limits>

#include "map/EventSchedules.h"

namespace Qarn {

void AssaultManager::SetSchedules(const Json& answer) {
    current_ = TryLoadSchedule<GameConfigs::AssaultSchedule>("Assault", answer["CurrentAssault"]);
    upcoming_ = TryLoadSchedule<GameConfigs::AssaultSchedule>("Assault", answer["UpcomingAssault"]);
}

const GameConfigs::LibAssault* AssaultManager::GetActiveAssault() {
    const GameConfigs::LibAssault* assault = GetActiveShardShop();
    const GameConfigs::NetworkTime now = ServerTime();
    // After the end date only the shop is left: this returns null while GetActiveShardShop still
    // returns the assault.
    return assault && now && *now > current_->EndDate() ? nullptr : assault;
}

const GameConfigs::LibAssault* AssaultManager::GetActiveShardShop() {
    BeginUpcoming(current_, upcoming_);
    const GameConfigs::NetworkTime now = ServerTime();
    // The later date counts, so a clearance date before the end can't cut the assault short.
    if (current_ && now && *now > std::max(current_->EndDate(), current_->ClearanceDate())) current_.reset();
    return current_ ? assaults_.GetAssault(current_->Id()) : nullptr;
}

const GameConfigs::LibAssault* AssaultManager::GetUpcomingAssault() {
    if (BeginUpcoming(current_, upcoming_)) return nullptr;
    return upcoming_ ? assaults_.GetAssault(upcoming_->Id()) : nullptr;
}

Engine::TimeSpan AssaultManager::GetTimeLeftFromAssault() const {
    return current_ ? current_->TimeLeft(ServerTime()) : Engine::TimeSpan();
}
Engine::TimeSpan AssaultManager::GetTimeFromAssaultStart() const {
    return current_ ? current_->TimeFrom(ServerTime()) : Engine::TimeSpan();
}
Engine::TimeSpan AssaultManager::GetTimeLeftFromClearance() const {
    return current_ ? current_->ClearanceTimeLeft(ServerTime()) : Engine::TimeSpan();
}
Engine::TimeSpan AssaultManager::GetTimeUntilAssault() const {
    return upcoming_ ? upcoming_->TimeUntil(ServerTime()) : Engine::TimeSpan();
}

std::int32_t AssaultManager::GetMinimumAvatarLevel(const LibAssault& assault) {
    // Grades that need levels 10 and 25 give 10. Without grades the largest integer remains.
    std::int32_t level = std::numeric_limits<std::int32_t>::max();
    for (const auto& [id, grade] : assault.grades) level = std::min(level, grade.requiredAvatarLevel);
    return level;
}

}  // namespace Qarn
