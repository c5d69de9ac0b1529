#pragma once

#include "cards/rewards/RewardItem.h"

namespace Qarn {

// What rewards are worth in gold.
double ValueOf(const RewardItem& reward);
double ValueOf(const RewardItemList& rewards);

}  // namespace Qarn
