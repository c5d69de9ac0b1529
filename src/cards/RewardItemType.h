#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of rewards.
ENGINE_ENUM(RewardItemType, std::int32_t, GOLD, GEMS, ENERGY, VIP, CLAN_QUESTS_CREDITS, CARD, SET_PRIZE, CHEST,
            MATERIAL, NEST_PRIZE, MATERIAL_MISSING)

}  // namespace Qarn
