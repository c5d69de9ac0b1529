#pragma once

#include <initializer_list>
#include <utility>

#include "data/json/JsonText.h"
#include "network/NetworkTimeManager.h"
#include "shell/GameManager.h"
#include "shop/offers/ScheduleManager.h"

namespace Qarn {

// Makes these timed offers and gifts last from yesterday until tomorrow, whatever day it is, and ends all others.
inline void SetSchedules(std::initializer_list<const char*> offers, std::initializer_list<const char*> gifts) {
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    Json schedules = Json::Array();
    const auto add = [&](const char* id, const char* type) {
        schedules.Append(Json::Object("Id", id, "StartDate", (now - Engine::TimeSpan::FromDays(1)).ToText(), "EndDate",
                                      (now + Engine::TimeSpan::FromDays(1)).ToText(), "Type", type));
    };
    for (const char* id : offers) add(id, "TimedOfferSchedule");
    for (const char* id : gifts) add(id, "SpecialGiftSchedule");
    GameManager::Instance()->ScheduleManager()->SetSchedules(Json::Object("schedules", std::move(schedules)));
}

}  // namespace Qarn
