#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The slots in which the avatar wears equipment.
ENGINE_ENUM(EquipmentSlot, std::int32_t, HELMET, ARMOR, WEAPON, SHIELD, BOOTS, ACCESSORY)

}  // namespace Qarn
