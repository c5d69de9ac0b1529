#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The family that a unit belongs to.
ENGINE_ENUM(FactionType, std::int32_t, NONE = -2, ALL, UNKNOWN, MINO, UNDEAD, BIRD, IRON, RAT, SLIME, YETI, LAVA, ORC,
            BOAR, CAT, CNYRAT, BEE, CNYCAT)

}  // namespace Qarn
