#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The difficulties at which a player can play the campaign.
ENGINE_ENUM(CampaignDifficulty, std::int32_t, NORMAL, HARD, VORREL, NIGHTMARE)

}  // namespace Qarn
