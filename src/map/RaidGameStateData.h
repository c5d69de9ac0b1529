#pragma once

#include "config/LibRaidsData.h"
#include "shell/GameState.h"

namespace Qarn {

// The raid that the raid screen shows first.
struct RaidGameStateData final : IGameStateData {
    explicit RaidGameStateData(const GameConfigs::LibRaid& raid) : raid(raid) {}

    const GameConfigs::LibRaid& raid;
};

}  // namespace Qarn
