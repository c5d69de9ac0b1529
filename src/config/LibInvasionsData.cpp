/*
 * Picks the affinity factors for an invasion's battles, finds invasions by id and binds the
 * invasion records to JSON. The factors depend on the grade and on the generation number.
 */
#include "config/LibInvasionsData.h"

#include "config/FindBy.h"
#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

AffinityFactors LibInvasion::GetAffinityFactorsOverride(std::int32_t generation, InvasionGradeId grade) const {
    const bool hasCycle = affinityFactorsOverrideFunc == InvasionAffinityFactorsOverrideFunc::SimpleCycle;
    // Without a cycle, and for the Normal grade, the result is a default-constructed
    // AffinityFactors and the generation plays no part.
    if (!hasCycle || grade == InvasionGradeId::Normal) return {};
    const bool isNightmare = grade == InvasionGradeId::Nightmare;
    const float strong = isNightmare ? 1.2f : 1.3f;
    const float weak = isNightmare ? 0.4f : 0.7f;
    // The cast keeps the remainder within 0 to 2 for negative generations too, which stand for a
    // closed event: -1 becomes 4294967295 and picks case 0, while a signed remainder of -1 would
    // fall to the default. Generation 7 on Nightmare gives 7 % 3 = 1, so the factors are 1, 1, 1.2
    // and 0.4.
    switch (static_cast<std::uint32_t>(generation) % 3) {
        case 0:
            return {1, strong, weak, 1};
        case 1:
            return {1, 1, strong, weak};
        default:
            return {1, weak, 1, strong};
    }
}

const LibInvasion* LibInvasionsData::GetInvasion(InvasionId id) const {
    return FindBy(invasions_, id, &LibInvasion::id);
}

void LibInvasionGrade::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey)("WorldFilePath", worldFilePath)("Milestones", milestones);
    f("RewardPerfect", rewardPerfect)("Difficulty", difficulty)("RequiredAvatarLevel", requiredAvatarLevel);
    f("PreviewChest", previewChestId)("Available", available)("UseCardPool", useCardPool);
}

void LibInvasion::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey).OmitEmpty("DashboardFeatureImage", dashboardFeatureImage);
    f("DashboardButtonBackground", dashboardButtonBackground)("DashboardButtonIcon", dashboardButtonIcon);
    f("RewardsLayerIcon", rewardsLayerIcon).OmitEmpty("DashboardFeatureChestAdImage", chestAdImage);
    f.OmitEmpty("DashboardFeatureChestAdTitleKey", chestAdTitleKey);
    f.OmitEmpty("DashboardFeatureChestAdTextKey", chestAdTextKey);
    f("ChestId", chestId)("AffinityFactorsOverrideFunc", affinityFactorsOverrideFunc)("Grades", grades);
    f("CardPools", cardPools);
}

void LibInvasionsData::Fields(JsonFields& f) {
    f("Invasions", invasions_)("UpcomingInvasionInterval", upcomingInterval_).SortKeys();
}

}  // namespace Qarn::GameConfigs
