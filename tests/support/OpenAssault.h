#pragma once

#include <cstdint>

#include "data/json/Json.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "shell/GameManager.h"

namespace Qarn {

struct OpenedAssault {
    int daysBefore = 0;  // since it began, at midnight
    Engine::TimeSpan left = Engine::TimeSpan::FromDays(30);
    Engine::TimeSpan clearance = Engine::TimeSpan::FromDays(3);  // how much longer its shop is open
    AffinityDomain affinity = AffinityDomain::Neutral;
    std::int32_t generation = 3;
};

// The server decides when there is an assault. This opens one now, until the next login.
inline const GameConfigs::LibAssault& OpenAssault(const OpenedAssault& opened = {}) {
    const Engine::DateTime now = *ServerTime(), end = now + opened.left;
    AssaultManager& assaults = *GameManager::Instance()->AssaultManager();
    assaults.SetSchedules(Json::Object(
        "CurrentAssault", Json::Object("AssaultId", "Pibbin", "Generation", opened.generation, "Affinity",
                                       Engine::Enum::Name(opened.affinity), "StartDate",
                                       (now.Date() - Engine::TimeSpan::FromDays(opened.daysBefore)).ToText(), "EndDate",
                                       end.ToText(), "ClearanceDate", (end + opened.clearance).ToText())));
    return *assaults.GetActiveShardShop();
}

}  // namespace Qarn
