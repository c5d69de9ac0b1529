#pragma once

#include "config/LibAssaultsData.h"
#include "shell/GameState.h"

namespace Qarn {

// The assault that the assault screen shows.
struct AssaultGameStateData final : IGameStateData {
    explicit AssaultGameStateData(const GameConfigs::LibAssault& assault) : assault(assault) {}

    const GameConfigs::LibAssault& assault;
};

}  // namespace Qarn
