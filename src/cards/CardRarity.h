#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The rarity of cards. File names contain these numbers.
ENGINE_ENUM(CardRarity, std::int32_t, UNDEFINED, COMMON, UNCOMMON, RARE, EPIC, UNIQUE = 9)

}  // namespace Qarn
