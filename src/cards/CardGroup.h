#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The groups of cards. UNIT cards are heroes.
ENGINE_ENUM(CardGroup, std::int32_t, TOWER, SPELL, UNIT, EQUIPMENT)

}  // namespace Qarn
