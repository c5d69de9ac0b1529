/*
 * Numbers the types of damage, which index the tables of NumberTable.
 */
#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(DamageType, std::int32_t, PHYSICAL, MAGIC, POISON, PURE)

}  // namespace Qarn
