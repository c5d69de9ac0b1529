#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/ChestId.h"
#include "cards/affinity/AffinityFactors.h"
#include "cards/rewards/RewardItem.h"
#include "config/LibAssaultsData.h"
#include "config/LibCampaignsData.h"
#include "data/json/JsonRecord.h"
#include "engine/base/TimeSpan.h"
#include "map/CampaignDifficulty.h"
#include "map/InvasionId.h"

namespace Qarn::GameConfigs {

struct LibInvasionGrade final : JsonRecord {
    InvasionGradeId id = InvasionGradeId::Normal;
    std::string titleKey;
    std::string worldFilePath;
    std::vector<LibCampaignMilestone> milestones;
    RewardItemList rewardPerfect;  // for all stars
    CampaignDifficulty difficulty = CampaignDifficulty::NORMAL;
    std::int32_t requiredAvatarLevel = 0;
    ChestId previewChestId = ChestId::UNDEFINED;
    bool available = false;
    bool useCardPool = false;  // otherwise all towers, heroes and spells may be used

private:
    void Fields(JsonFields& f) override;
};

struct LibInvasion final : JsonRecord {
    InvasionId id = InvasionId::Slime;
    std::string titleKey;
    std::string dashboardFeatureImage, dashboardButtonBackground, dashboardButtonIcon, rewardsLayerIcon;
    // An advertisement for a chest on the dashboard, which is only shown if all three are set.
    std::string chestAdImage, chestAdTitleKey, chestAdTextKey;
    ChestId chestId = ChestId::UNDEFINED;
    InvasionAffinityFactorsOverrideFunc affinityFactorsOverrideFunc = InvasionAffinityFactorsOverrideFunc::SimpleCycle;
    std::vector<LibInvasionGrade> grades;
    std::optional<CardPools> cardPools;

    bool IsChestAd() const { return !chestAdImage.empty() && !chestAdTitleKey.empty() && !chestAdTextKey.empty(); }
    // The factors for the battles of a grade. With SimpleCycle, each generation favours another affinity.
    AffinityFactors GetAffinityFactorsOverride(std::int32_t generation, InvasionGradeId grade) const;

private:
    void Fields(JsonFields& f) override;
};

// Invasions: events that the server schedules, with a map for each grade.
class LibInvasionsData final : public JsonRecord {
public:
    Engine::TimeSpan UpcomingInvasionInterval() const { return upcomingInterval_; }
    const std::vector<LibInvasion>& GetInvasions() const { return invasions_; }
    // Returns null if there is no such invasion.
    const LibInvasion* GetInvasion(InvasionId id) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibInvasion> invasions_;
    Engine::TimeSpan upcomingInterval_;
};

}  // namespace Qarn::GameConfigs
