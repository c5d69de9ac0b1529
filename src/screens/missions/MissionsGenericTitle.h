#pragma once

#include <string>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

// Missions have no names of their own: they are called after their loot.
class MissionsGenericTitle {
public:
    static constexpr std::int32_t GOLD_STACK_THRESHOLD = 30000;  // from here on it is a hoard

    // Returns the key of the title.
    static std::string GetKey(const RewardItemList& rewards);
    static std::string GetKey(const RewardItem& reward);
};

}  // namespace Qarn
