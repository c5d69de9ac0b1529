#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/Color.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "map/CampaignDifficulty.h"

namespace Qarn::GameConfigs {

// A reward for winning the level at a node of a map.
struct LibCampaignMilestone final : JsonRecord {
    std::string title;
    std::int32_t mapNode = 0;
    std::vector<CardBaseId> cardPool;  // the only cards that may be played on the way there; empty for all
    RewardItemList rewardItemList;

private:
    void Fields(JsonFields& f) override;
};

struct LibCampaign final : JsonRecord {
    CampaignDifficulty difficulty = CampaignDifficulty::NORMAL;
    std::string campaignId;
    std::string campaignTitle;
    std::string file;      // the world map
    std::string standard;  // sprite of its button
    std::int32_t island = 0;
    Engine::Vec2 at{0, 0};  // position of its button on the island
    std::int32_t requiredAvatarLevel = 0;
    std::vector<std::string> requiredCampaignIds;
    std::string rewardsLayerCategoryIcon;
    RewardItemList rewardPerfect;  // for all stars
    std::vector<LibCampaignMilestone> milestones;
    bool available = false;

    // Returns null if there is none at this node.
    const LibCampaignMilestone* GetMilestone(std::int32_t mapNode) const;

private:
    void Fields(JsonFields& f) override;
};

// An island, on which campaigns are chosen.
struct LibCampaignIsland final : JsonRecord {
    std::string islandSpriteName;
    Engine::Color backgroundColor, surroundingColor, cloudColor;

private:
    void Fields(JsonFields& f) override;
};

class LibCampaignsData final : public JsonRecord {
public:
    using Campaigns = std::vector<const LibCampaign*>;

    // These leave out the campaigns that aren't available.
    Campaigns GetCampaignsWithDifficulty(CampaignDifficulty difficulty) const;
    // From easy to hard.
    Campaigns GetAllCampaigns() const;
    // Returns null if there is no such campaign.
    const LibCampaign* GetCampaignWithCampaignId(std::string_view id) const;

    const std::vector<LibCampaignIsland>& CampaignIslands() const { return islands_; }
    // The dashboard opens once the player has a star at this node of this campaign.
    const std::string& DashboardRequiredCampaignId() const { return dashboardCampaignId_; }
    std::int32_t DashboardRequiredCompletedMapNodeIndex() const { return dashboardMapNode_; }
    // The difficulty can be chosen once this campaign is open.
    const std::string& DifficultySwitchRequiredCampaignId() const { return difficultySwitchCampaignId_; }
    std::int32_t VorrelCampaignRequiredAvatarLevel() const { return vorrelAvatarLevel_; }
    std::int32_t NightmareCampaignRequiredAvatarLevel() const { return nightmareAvatarLevel_; }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<CampaignDifficulty, std::vector<LibCampaign>> campaigns_;
    std::vector<LibCampaignIsland> islands_;
    std::string dashboardCampaignId_;
    std::int32_t dashboardMapNode_ = 0;
    std::string difficultySwitchCampaignId_;
    std::int32_t vorrelAvatarLevel_ = 0;
    std::int32_t nightmareAvatarLevel_ = 0;
};

}  // namespace Qarn::GameConfigs
