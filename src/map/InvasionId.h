#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The invasions and their difficulties. Invasions are timed events with their own map.
ENGINE_ENUM(InvasionId, std::int32_t, Slime, Yeti, Mines, Splash, Halloween, Xmas, Cny, Easter, Bird, Dragonboat,
            Island, Mooncake, Fairytale, Carnival, Aurora, Blackjack, Ironworks, Urban, Velcor, Bedlam, Ruinland,
            Wingedterror)
ENGINE_ENUM(InvasionGradeId, std::int32_t, Normal, Hard, Vorrel, Nightmare)

// Which affinities an invasion favours: another one each time, or none.
ENGINE_ENUM(InvasionAffinityFactorsOverrideFunc, std::int32_t, SimpleCycle, Neutral)

}  // namespace Qarn
