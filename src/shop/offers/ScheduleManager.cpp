#include "shop/offers/ScheduleManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"
#include "shell/Game.h"

namespace Qarn {

void ScheduledEntity::Fields(JsonFields& f) {
    f("Id", id).Required("StartDate", startDate).Required("EndDate", endDate)("Type", type);
}

bool ScheduledEntity::IsActive() const {
    const Engine::DateTime now = Now();
    return startDate < now && now < endDate;
}

Engine::TimeSpan ScheduledEntity::TimeLeft(Engine::DateTime now) const {
    return std::max(endDate - now, Engine::TimeSpan());
}

void ScheduleManager::SetSchedules(const Json& answer) {
    schedules_.Clear();
    for (const Json& json : answer["schedules"].Values()) {
        try {
            ScheduledEntity schedule;
            schedule.Load(json);
            schedules_.GetOrAdd(schedule.type).Set(schedule.id, schedule);
        } catch (const std::exception& error) {
            Brimwick::Logging::LogErrorFormat("Failed to parse Scheduled Entity data from server: {0}: {1}",
                                              PrintJson(json), error.what());
        }
    }
}

const ScheduledEntity* ScheduleManager::FindActive(ScheduledType type, std::string_view id) const {
    const auto* ofType = schedules_.Find(type);
    const ScheduledEntity* schedule = ofType ? ofType->Find(id) : nullptr;
    return schedule && schedule->IsActive() ? schedule : nullptr;
}

Engine::DateTime ScheduleManager::NextChange() const {
    const Engine::DateTime now = Now();
    Engine::DateTime next;
    for (const auto& [type, ofType] : schedules_) {
        for (const auto& [id, schedule] : ofType) {
            for (const Engine::DateTime change : {schedule.startDate, schedule.endDate}) {
                if (change > now && (!next.IsSet() || change < next)) next = change;
            }
        }
    }
    return next;
}

Engine::TimeSpan ScheduleManager::TimeUntilQuery() const {
    const Engine::DateTime now = Now();
    // Offers and gifts change for everybody at once, but not all players may ask in the same second.
    const auto delay = Engine::TimeSpan::FromSeconds(Engine::Chance::Range(5.0f, 65.0f));
    const Engine::DateTime change = NextChange();
    Engine::TimeSpan wait = change.IsSet() ? change - now + delay : Engine::TimeSpan::Max();
    for (const auto& [type, ofType] : schedules_) {
        for (const auto& [id, schedule] : ofType) {
            // The server's clock may be behind, and what comes next isn't in its answer yet. Doubling the time after
            // the end each time soon stops the questions if the server goes on telling of what is over.
            if (schedule.endDate <= now) wait = std::min(wait, std::max(now - schedule.endDate, delay));
        }
    }
    return wait;
}

}  // namespace Qarn
