#pragma once

#include <cstdint>

#include "shell/GameState.h"

namespace Qarn {

// For GameStateId::Bestiary: the power level of the enemies whose values are shown. A battle gives its own.
struct BestiaryGameStateData final : IGameStateData {
    static constexpr std::int32_t DEFAULT_BESTIARY_POWER_LEVEL = 1;

    explicit BestiaryGameStateData(std::int32_t level = DEFAULT_BESTIARY_POWER_LEVEL) : powerLevel(level) {}

    std::int32_t powerLevel;
};

}  // namespace Qarn
