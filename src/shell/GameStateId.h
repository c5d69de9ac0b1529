#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The game's screens. Deep links use these names, too.
ENGINE_ENUM(GameStateId, std::int32_t, Bootstrap, Reload, Dashboard, Battle, Campaigns, WorldMap, Scavenge, Raid, Cards,
            Inventory, AvatarView, Quests, Missions, Chests, Clans, ClanQuests, Merchant, Shop, Bestiary, Invasion,
            Login, VIP, Assault, ChestsProbability)

}  // namespace Qarn
