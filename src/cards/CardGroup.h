#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// A unit is a hero.
ENGINE_ENUM(CardGroup, std::int32_t, TOWER, SPELL, UNIT, EQUIPMENT)

}  // namespace Qarn
