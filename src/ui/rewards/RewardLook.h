#pragma once

#include <string>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

// How a reward looks, and what the player reads about it.
struct RewardLook {
    std::string picture = {};  // paths of sprites: "ui/resource_gold"
    std::string frame = {};    // behind the picture; empty for none
    std::string titleKey = {}, textKey = {};
    std::int32_t smallestAmount = 1;  // smaller ones aren't written
};

// Cards have no picture: ui/Card shows them. Nor has a reward that is a card drawn by chance.
RewardLook LookOf(const RewardItem& reward);

}  // namespace Qarn
