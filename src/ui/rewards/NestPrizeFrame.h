#pragma once

#include <cstdint>
#include <string>

#include "cards/MaterialId.h"

namespace Qarn {

namespace GameConfigs {
class LibRewardItemBranch;
}

// Returns the frame of a material of a category and tier. Logs other categories and tiers, and returns an empty name.
std::string GetMaterialFrameSpriteName(MaterialCategory category, std::int32_t tier);

// Returns the frame that all rewards of a tree share, or an empty name if they differ: the player may know how good the
// prize will be, but not which. Branches with further branches need materials of their own to count.
std::string GetNestPrizeFrameSpriteName(const GameConfigs::LibRewardItemBranch& prize);

}  // namespace Qarn
