/*
 * Reads and writes the campaigns, grouped by difficulty, with their islands and unlock conditions,
 * and answers lookups on them. The lookups build on each other: the search by id goes through the
 * list of all campaigns, which is joined from the lists of each difficulty. The filter for
 * available campaigns sits in the innermost one and so applies to all three. Results point into
 * this record's own storage and mustn't outlive it.
 */
#include "config/LibCampaignsData.h"

#include <algorithm>

#include "config/FindBy.h"
#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

const LibCampaignMilestone* LibCampaign::GetMilestone(std::int32_t mapNode) const {
    return FindBy(milestones, mapNode, &LibCampaignMilestone::mapNode);
}

LibCampaignsData::Campaigns LibCampaignsData::GetCampaignsWithDifficulty(CampaignDifficulty difficulty) const {
    Campaigns found;
    const std::vector<LibCampaign>* campaigns = campaigns_.Find(difficulty);
    // A difficulty without an entry in the data counts as one without campaigns.
    if (!campaigns) return found;
    for (const LibCampaign& campaign : *campaigns) {
        if (campaign.available) found.push_back(&campaign);
    }
    return found;
}

LibCampaignsData::Campaigns LibCampaignsData::GetAllCampaigns() const {
    Campaigns all;
    // The order of the enum's values becomes the order of the result, so reordering them would
    // reorder the campaigns.
    for (const CampaignDifficulty difficulty : Engine::Enum::Values<CampaignDifficulty>()) {
        const Campaigns campaigns = GetCampaignsWithDifficulty(difficulty);
        all.insert(all.end(), campaigns.begin(), campaigns.end());
    }
    return all;
}

// The id of an unavailable campaign gives null, just like an unknown one. Each call builds the
// full list anew, and the first match wins if an id occurs twice.
const LibCampaign* LibCampaignsData::GetCampaignWithCampaignId(std::string_view id) const {
    const Campaigns all = GetAllCampaigns();
    const auto found = std::ranges::find(all, id, &LibCampaign::campaignId);
    return found == all.end() ? nullptr : *found;
}

void LibCampaignMilestone::Fields(JsonFields& f) {
    f("Title", title)("MapNode", mapNode)("CardPool", cardPool)("Reward", rewardItemList);
}

void LibCampaign::Fields(JsonFields& f) {
    f("Difficulty", difficulty)("CampaignID", campaignId)("CampaignTitle", campaignTitle)("Standard", standard);
    f("Island", island)("At", at)("File", file)("RequiredAvatarLevel", requiredAvatarLevel);
    f("RequiredCampaignIds", requiredCampaignIds)("RewardsLayerCategoryIcon", rewardsLayerCategoryIcon);
    f("RewardPerfect", rewardPerfect)("Milestones", milestones)("Available", available);
}

void LibCampaignIsland::Fields(JsonFields& f) {
    f("IslandSpriteName", islandSpriteName)("BackgroundColor", backgroundColor);
    f("SurroundingColor", surroundingColor)("CloudColor", cloudColor);
}

void LibCampaignsData::Fields(JsonFields& f) {
    f("Campaigns", campaigns_)("CampaignsIslands", islands_);
    f("DashboardRequiredCampaignId", dashboardCampaignId_);
    f("DashboardRequiredCompletedMapNodeIndex", dashboardMapNode_);
    f("DifficultySwitchRequiredCampaignId", difficultySwitchCampaignId_);
    f("VorrelCampaignRequiredAvatarLevel", vorrelAvatarLevel_);
    f("NightmareCampaignRequiredAvatarLevel", nightmareAvatarLevel_).SortKeys();
}

}  // namespace Qarn::GameConfigs
