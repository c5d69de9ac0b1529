#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/localization/LocTextConfig.h"

namespace Qarn {

// Something that opens with a level of the avatar, and what it looks like.
struct LevelPerk {
    Brimwick::LocTextConfig text;
    std::string picture;  // a sprite
    bool isCardSlot = false;
    Brimwick::LocTextConfig condition = {};  // what the player has to do first, besides reaching the level
};

// What has just opened to the player. A campaign isn't listed while an earlier one is missing.
std::vector<LevelPerk> GetUnlockedPerks(std::int32_t avatarLevel);
// What each level from 1 to `lastLevel` promises, in this order. Many promise nothing.
std::vector<std::vector<LevelPerk>> GetPerksOfLevels(std::int32_t lastLevel);

}  // namespace Qarn
