/*
 * Puts the game before, in or after an invasion by handing InvasionManager the JSON that a server
 * would send. All dates are counted from the network clock, so that clock and the GameManager must
 * exist first.
 */
#pragma once

#include <string_view>

#include "config/LibraryManager.h"
#include "data/json/Json.h"
#include "map/InvasionManager.h"
#include "network/NetworkTimeManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// Makes the server's answer to when invasions run: one of slimes that began yesterday.
inline const GameConfigs::LibInvasion& RunInvasion(std::int32_t generation,
                                                   Engine::TimeSpan left = Engine::TimeSpan::FromDays(1)) {
    GameManager& game = *GameManager::Instance();
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    // With the default `left` the invasion lasts two days, from one day ago until one day from
    // now.
    game.InvasionManager()->SetSchedules(
        Json::Object("CurrentInvasion",
                     Json::Object("InvasionId", "Slime", "Generation", generation, "StartDate",
                                  (now - Engine::TimeSpan::FromDays(1)).ToText(), "EndDate", (now + left).ToText())));
    // Comes from the configuration, which must therefore be loaded and contain this invasion.
    return *game.LibraryManager()->InvasionsData().GetInvasion(InvasionId::Slime);
}

// One that begins tomorrow.
inline void AnnounceInvasion(std::int32_t generation) {
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    // It would last seven days, from day 1 to day 8.
    GameManager::Instance()->InvasionManager()->SetSchedules(
        Json::Object("UpcomingInvasion", Json::Object("InvasionId", "Slime", "Generation", generation, "StartDate",
                                                      (now + Engine::TimeSpan::FromDays(1)).ToText(), "EndDate",
                                                      (now + Engine::TimeSpan::FromDays(8)).ToText())));
}

// Sends an answer with neither a current nor an upcoming invasion.
inline void EndInvasion() { GameManager::Instance()->InvasionManager()->SetSchedules(Json::Object()); }

}  // namespace Qarn
