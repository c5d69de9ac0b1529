#pragma once

#include "config/LibRaidsData.h"
#include "shell/GameState.h"

namespace Qarn {

// For GameStateId::Raid: the raid that the screen shows first. The screen keeps here which one the player looks at, so
// that they find it again after a battle.
struct RaidGameStateData final : IGameStateData {
    explicit RaidGameStateData(const GameConfigs::LibRaid& raid) : raid(&raid) {}

    const GameConfigs::LibRaid* raid;
};

}  // namespace Qarn
