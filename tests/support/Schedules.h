#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <utility>

#include "data/json/JsonText.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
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

// An event for SetEvents: where it is in its time, in days from now.
struct TestEvent {
    double start = 0, end = 0, clearance = end;
};

// Makes an invasion and an assault run, or come next. Events without a time don't exist.
inline void SetEvents(std::optional<TestEvent> invasion, std::optional<TestEvent> assault) {
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    const auto answer = [&](const char* kind, const char* id, const std::optional<TestEvent>& event) {
        if (!event) return Json::Object();
        const auto date = [&](double days) { return (now + Engine::TimeSpan::FromDays(days)).ToText(); };
        return Json::Object((event->start > 0 ? "Upcoming" : "Current") + std::string(kind),
                            Json::Object(kind + std::string("Id"), id, "Generation", 1, "StartDate", date(event->start),
                                         "EndDate", date(event->end), "ClearanceDate", date(event->clearance)));
    };
    GameManager::Instance()->InvasionManager()->SetSchedules(answer("Invasion", "Slime", invasion));
    GameManager::Instance()->AssaultManager()->SetSchedules(answer("Assault", "Pibbin", assault));
}

}  // namespace Qarn
