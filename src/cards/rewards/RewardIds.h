#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// Rewards that are drawn by chance when they are granted: from a table with weights ...
ENGINE_ENUM(NestPrizeId, std::int32_t, LEVELUP_ALL_1, LEVELUP_ALL_2, LEVELUP_ALL_3, LEVELUP_ALL_4, EVOLVE_ALL_1,
            EVOLVE_ALL_2, EVOLVE_ALL_3, EVOLVE_ALL_4, LEVELUP_BATTLE_1, LEVELUP_BATTLE_2, LEVELUP_BATTLE_3,
            LEVELUP_BATTLE_4, LEVELUP_EQUIPMENT_1, LEVELUP_EQUIPMENT_2, LEVELUP_EQUIPMENT_3, LEVELUP_EQUIPMENT_4,
            REPLAY_0, REPLAY_1000, REPLAY_2000, REPLAY_3000, REPLAY_4000, RESOURCE_CHEST)
// ... or from materials, of which the player more likely gets those that are missing.
ENGINE_ENUM(MaterialMissingTableId, std::int32_t, level_up_tier_1, level_up_tier_2, level_up_tier_3, level_up_tier_4,
            evolve_tier_1, evolve_tier_2, evolve_tier_3, evolve_tier_4)

}  // namespace Qarn
