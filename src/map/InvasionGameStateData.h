#pragma once

#include "config/LibInvasionsData.h"
#include "shell/GameState.h"

namespace Qarn {

// The invasion that the invasion screen shows.
struct InvasionGameStateData final : IGameStateData {
    explicit InvasionGameStateData(const GameConfigs::LibInvasion& invasion) : invasion(invasion) {}

    const GameConfigs::LibInvasion& invasion;
};

}  // namespace Qarn
