#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "cards/affinity/AffinityDomain.h"
#include "engine/base/TimeSpan.h"
#include "framework/localization/LocTextConfig.h"
#include "map/RaidIds.h"

namespace Qarn {

// What a button at the side of the home screen says about a game mode that isn't always open.
struct DashboardMode {
    std::string name;  // of the button
    Brimwick::LocTextConfig title = {};
    std::string icon;                             // a sprite
    std::string background = "ui/menu_board";     // another one, behind it
    std::function<void()> open = {};              // what a tap does
    bool isOpen = false;                          // buttons of other modes are grey
    std::int32_t requiredLevel = 0;               // shown instead of the time while the player's level is lower
    std::function<Engine::TimeSpan()> time = {};  // until the mode closes, or until it opens; empty while unknown
    std::string textKey = {};                     // shown instead of the time
    bool isDone = false;                          // nothing is left to win
    bool isNew = false;                           // the player hasn't seen it yet
    std::optional<AffinityDomain> affinity = {};  // which it favours
    bool hasCardPool = false;                     // it allows only some cards
    std::int32_t day = 0;                         // of an event that changes daily, else 0
    std::string emblem = {};                      // of the player's clan, if the mode belongs to it
};

// These return none if there is no such event.
std::optional<DashboardMode> GetClanQuestsMode();
std::optional<DashboardMode> GetInvasionMode();
std::optional<DashboardMode> GetAssaultMode();
DashboardMode GetRaidsMode(RaidTier tier);

// Returns the modes that are there now, in the order of their buttons: four at most. Those that the player's level
// doesn't open yet are among them.
std::vector<DashboardMode> ListDashboardModes();

}  // namespace Qarn
