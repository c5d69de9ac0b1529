/*
 * Holds the list of avatar improvements as JSON data and picks those of one level.
 */
#include "config/LibAvatarImprovementsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

std::vector<LibAvatarImprovement> LibAvatarImprovementsData::GetAvatarImprovementsForLevel(std::int32_t level) const {
    // Works on a copy, so the configured list stays whole; matches keep their order, and a level
    // without improvements gives an empty list.
    std::vector<LibAvatarImprovement> found = improvements_;
    std::erase_if(found, [&](const auto& improvement) { return improvement.level != level; });
    return found;
}

void LibAvatarImprovement::Fields(JsonFields& f) {
    f("Level", level)("TextKey", textKey)("Picture", picture).OmitEmpty("CampaignId", campaignId);
}

void LibAvatarImprovementsData::Fields(JsonFields& f) { f("AvatarImprovements", improvements_).SortKeys(); }

}  // namespace Qarn::GameConfigs
