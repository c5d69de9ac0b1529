#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// What players can watch a video ad for.
ENGINE_ENUM(VideoAdType, std::int32_t, VIDEO_CHEST, ENERGY, REDUCE_ENEMY_STRENGTH, CLAN_QUEST_ARENA_REFRESH,
            BATTLE_DECK)

}  // namespace Qarn
