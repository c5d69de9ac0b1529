#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

ENGINE_ENUM(CampaignDifficulty, std::int32_t, NORMAL, HARD, VORREL, NIGHTMARE)

}  // namespace Qarn
