#pragma once

#include "cards/EquipmentSlot.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

class Card;

// The equipment that an avatar wears. Empty slots aren't in the map.
using EquipmentSetup = Engine::OrderedMap<EquipmentSlot, const Card*>;

}  // namespace Qarn
