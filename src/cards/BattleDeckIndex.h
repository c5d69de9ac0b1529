#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The decks that a player can save.
ENGINE_ENUM(BattleDeckIndex, std::int32_t, Autoplay, Neutral, Sun, Moon, Cloud, Assault)

}  // namespace Qarn
