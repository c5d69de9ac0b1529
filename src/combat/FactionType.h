#pragma once

#include <cstdint>
#include <span>

#include "engine/base/Enum.h"

namespace Qarn {

// The factions of units.
ENGINE_ENUM(FactionType, std::int32_t, NONE = -2, ALL, UNKNOWN, MINO, UNDEAD, BIRD, IRON, RAT, SLIME, YETI, LAVA, ORC,
            BOAR, CAT, CNYRAT, BEE, CNYCAT)

// The factions for which damage can be multiplied: all except NONE and ALL.
inline std::span<const FactionType> FactionMultiplierTypes() { return Engine::Enum::Values<FactionType>().subspan(2); }

}  // namespace Qarn
