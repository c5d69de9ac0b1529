#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// Rows of level files that end in "_normal", "_hard", "_vorrel" or "_nightmare" only count at that difficulty.
ENGINE_ENUM(LevelDifficulty, std::int32_t, Normal, Hard, Vorrel, Nightmare)

}  // namespace Qarn
