#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// What a command of the server gives the player.
ENGINE_ENUM(AdminCommandType, std::int32_t, GIVE_REWARD_ITEM_LIST, GIVE_CURRENCY, GIVE_IAP, GIVE_VIP)

}  // namespace Qarn
