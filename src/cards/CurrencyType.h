#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The currencies that a player owns.
ENGINE_ENUM(CurrencyType, std::int32_t, Gold, Gems, Energy, BattleTicket, ClanQuestsCredits, FriendGold)

}  // namespace Qarn
