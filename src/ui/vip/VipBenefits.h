#pragma once

#include <cstdint>
#include <set>
#include <string_view>
#include <vector>

namespace Qarn {

// Something that a VIP level has, and a lower one hasn't, or has less of.
struct VipBenefit {
    std::string_view key;    // of its text, whose argument is the total
    std::string_view icon;   // path of a sprite
    std::int32_t total = 0;  // what the higher level has; 1 for what there is only one of
};

struct VipBenefits {
    std::vector<VipBenefit> newFeatures, dailyPerks;
};

// Sorts the benefits of VIP levels. Some are a new feature at the first level that has them, and a daily perk at those
// that have more of them. So a categorizer is asked for one level after another.
class VipBenefitCategorizer {
public:
    VipBenefits GetNewFeaturesAndDailys(std::int32_t lowerLevel, std::int32_t higherLevel);
    // Prepares it for the level that a player has just reached.
    void SkipToLevel(std::int32_t level);

private:
    std::set<std::string_view> seenOneTimeFeatures_;
};

}  // namespace Qarn
