#pragma once

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// Opens a raid of the configuration, or closes it until the next century, whatever day it is.
inline const GameConfigs::LibRaid& SetOpen(std::string_view raidId, bool isOpen) {
    const auto& raid = *GameManager::Instance()->LibraryManager()->RaidsData().GetRaid(raidId);
    auto& scheduler = const_cast<GameConfigs::LibEventSchedulerPeriodic&>(raid.scheduler);
    scheduler.part = isOpen ? 0 : 1;
    scheduler.total = 2;
    scheduler.unit = Engine::TimeSpan::FromDays(40'000);
    scheduler.timeBeforeVisible = scheduler.unit;
    return raid;
}

// Closes a raid, and doesn't announce the next time.
inline void Hide(std::string_view raidId) {
    const_cast<GameConfigs::LibEventSchedulerPeriodic&>(SetOpen(raidId, false).scheduler).timeBeforeVisible = {};
}

}  // namespace Qarn
