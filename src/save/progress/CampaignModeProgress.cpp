/*
 * Keeps what the player has done in each campaign and answers from it which campaigns are open,
 * how many stars are won and which rewards wait. Progress is held by campaign id, while
 * milestones, level requirements and rewards come from the configuration, so most methods look up
 * both and treat a campaign without progress as not begun. The queries change nothing. The claim
 * methods set the claimed mark first, then log and give the reward, so a repeated claim gives
 * nothing.
 */
#include "save/progress/CampaignModeProgress.h"

#include <array>

#include "cards/rewards/RewardsGiver.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "map/WorldMapData.h"
#include "save/PlayerLogEntries.h"
#include "shell/Game.h"

namespace Qarn {

static const GameConfigs::LibCampaignsData& Campaigns() { return Configuration().CampaignsData(); }

void CampaignProgress::Fields(JsonFields& f) {
    f("World", worldProgress)("ClaimedPerfectReward", claimedPerfectReward_)("Seen", seen);
}

// Calls the hook only when the value really changes, so setting the same value again doesn't mark
// the save as modified.
void CampaignProgress::SetClaimedPerfectReward(bool claimed) {
    if (claimed == claimedPerfectReward_) return;
    claimedPerfectReward_ = claimed;
    modified_();
}

void CampaignModeProgress::Fields(JsonFields& f) {
    // The factory gives each loaded campaign this object's hook, so that later changes inside it
    // are reported as well.
    f("CampaignProgress", campaigns_, [this] { return CampaignProgress(modified_); });
    f("LastPlayedCampaignId", lastPlayedCampaignId).EnumOr("Difficulty", currentDifficulty, CampaignDifficulty::NORMAL);
}

// Adding an empty record doesn't call the hook here. It is left to the change that the caller
// makes next.
CampaignProgress& CampaignModeProgress::GetOrCreateCampaignProgress(const std::string& campaignId) {
    CampaignProgress* progress = campaigns_.Find(campaignId);
    return progress ? *progress : campaigns_.Add(campaignId, CampaignProgress(modified_));
}

// --- Which campaigns are open

bool CampaignModeProgress::IsCampaignLocked(const LibCampaign& campaign) const {
    return !CheckEnoughAvatarLevelForCampaign(campaign) || !GetUnfulfilledRequiredCampaignIds(campaign).empty();
}

bool CampaignModeProgress::CheckEnoughAvatarLevelForCampaign(const LibCampaign& campaign) {
    return AvatarLevel() >= campaign.requiredAvatarLevel;
}

// The result keeps the order of the configuration, and an empty one means that nothing stands in
// the way. IsCampaignLocked relies on that.
std::vector<std::string> CampaignModeProgress::GetUnfulfilledRequiredCampaignIds(const LibCampaign& campaign) const {
    const auto isFulfilled = [&](const std::string& id) {
        const LibCampaign* required = Campaigns().GetCampaignWithCampaignId(id);
        const CampaignProgress* progress = GetCampaignProgress(id);
        // A required campaign that is unknown, not begun or without milestones counts as
        // unfulfilled, so it keeps the dependent campaign locked.
        if (!required || !progress || required->milestones.empty()) return false;
        // Only the last milestone decides. With milestones at nodes 5, 12 and 20, node 20 must be
        // passed or have a star, and 5 and 12 aren't looked at.
        const MapNodeProgress* last = progress->worldProgress.GetMapNodeProgress(required->milestones.back().mapNode);
        return last && (last->IsPassed() || last->StarsEarned() > 0);
    };
    std::vector<std::string> unfulfilled;
    for (const std::string& id : campaign.requiredCampaignIds) {
        if (!isFulfilled(id)) unfulfilled.push_back(id);
    }
    return unfulfilled;
}

bool CampaignModeProgress::IsMapNodePassed(std::string_view campaignId, std::int32_t mapNodeTag) const {
    const CampaignProgress* progress = GetCampaignProgress(campaignId);
    return progress && progress->worldProgress.CheckMapNodeWon(mapNodeTag);
}

// --- Counts

std::int32_t CampaignModeProgress::GetCampaignTotalStars() const {
    std::int32_t stars = 0;
    // Goes through the configured campaigns rather than the saved ones, so stars saved for a
    // campaign that isn't configured don't count.
    for (const LibCampaign* campaign : Campaigns().GetAllCampaigns()) {
        if (const auto* progress = GetCampaignProgress(campaign->campaignId))
            stars += progress->worldProgress.GetTotalStar();
    }
    return stars;
}

Json CampaignModeProgress::GetCurrentCampaignInfoForAnalytics() const {
    constexpr std::array Names{"StarsTotal", "StarsPlayer", "MapsTotal", "MapsPlayer"};
    // The position in this list is cast to CampaignDifficulty below, so the order must match the
    // values of that enum. Likewise, the rows of counts follow the order of Names.
    constexpr std::array Difficulties{"Normal", "Hard", "Vorrel", "Nightmare"};
    std::int32_t counts[Names.size()][Difficulties.size()] = {};
    for (std::size_t difficulty = 0; difficulty < Difficulties.size(); ++difficulty) {
        for (const LibCampaign* campaign :
             Campaigns().GetCampaignsWithDifficulty(static_cast<CampaignDifficulty>(difficulty))) {
            const WorldMapData& map = WorldMapData::Get(campaign->file);
            // The totals are added before the check for progress, so campaigns that the player
            // hasn't begun still count towards them.
            counts[0][difficulty] += map.GetMaxStars();
            counts[2][difficulty] += map.GetNLevels();
            const CampaignProgress* progress = GetCampaignProgress(campaign->campaignId);
            if (!progress) continue;
            counts[1][difficulty] += progress->worldProgress.GetTotalStar();
            for (const MapNodeData& node : map.MapNodes()) {
                // The condition adds 1 or 0. Nodes of other types are left out even when they are
                // won, as this number is set against the number of levels.
                counts[3][difficulty] +=
                    node.type == MapNodeType::LEVEL && progress->worldProgress.CheckMapNodeWon(node.tag);
            }
        }
    }
    Json info = Json::Object();
    for (std::size_t name = 0; name < Names.size(); ++name) {
        for (std::size_t difficulty = 0; difficulty < Difficulties.size(); ++difficulty) {
            // Joins both names to the key, so counts[1][0] is stored as StarsPlayerNormal. All
            // sixteen pairs are written, also those that are zero.
            info.Add(std::string(Names[name]) + Difficulties[difficulty], counts[name][difficulty]);
        }
    }
    return info;
}

// --- Rewards

std::optional<CampaignModeProgress::UnclaimedCampaignMilestoneInfo>
CampaignModeProgress::GetUnclaimedCompletedMilestone() const {
    // Campaigns are searched in configured order. If the first milestone is claimed, the second
    // has a star but isn't claimed and the third has none, the second is returned. A milestone
    // without stars ends the search in its campaign only, and the next campaign follows.
    for (const LibCampaign* campaign : Campaigns().GetAllCampaigns()) {
        const CampaignProgress* progress = GetCampaignProgress(campaign->campaignId);
        if (!progress) continue;
        for (const LibCampaignMilestone& milestone : campaign->milestones) {
            const MapNodeProgress* node = progress->worldProgress.GetMapNodeProgress(milestone.mapNode);
            if (!node || node->StarsEarned() < 1) break;  // milestones are reached one after the other
            if (!progress->worldProgress.IsMilestoneCompleted(milestone.mapNode)) {
                // Both pointers refer to records of the configuration, which the caller doesn't
                // own.
                return UnclaimedCampaignMilestoneInfo{campaign, &milestone};
            }
        }
    }
    return std::nullopt;
}

const GameConfigs::LibCampaign* CampaignModeProgress::GetUnclaimedPerfectCampaign() const {
    for (const LibCampaign* campaign : Campaigns().GetAllCampaigns()) {
        const CampaignProgress* progress = GetCampaignProgress(campaign->campaignId);
        // The star count must equal the maximum of the map: 57 of 60 stars don't suffice.
        if (progress && !progress->IsPerfectRewardClaimed() &&
            progress->worldProgress.GetTotalStar() == WorldMapData::Get(campaign->file).GetMaxStars()) {
            return campaign;
        }
    }
    return nullptr;
}

// Doesn't check that the milestone has been reached, so callers must pass one that is, such as the
// result of GetUnclaimedCompletedMilestone. An empty list means that it was claimed before.
RewardItemList CampaignModeProgress::ClaimMilestoneReward(const std::string& campaignId,
                                                          const LibCampaignMilestone& milestone) {
    WorldProgress& world = GetOrCreateCampaignProgress(campaignId).worldProgress;
    if (world.IsMilestoneCompleted(milestone.mapNode)) return {};
    world.AddCompletedMilestone(milestone.mapNode);
    PlayerLogEntries::Add({.command = "ClaimCampaignMilestoneReward",
                           .target1 = campaignId,
                           .target2 = std::to_string(milestone.mapNode)});
    return RewardsGiver::GiveRewards(milestone.rewardItemList);
}

RewardItemList CampaignModeProgress::ClaimPerfectCampaignReward(const std::string& campaignId) {
    const LibCampaign* campaign = Campaigns().GetCampaignWithCampaignId(campaignId);
    // Checked before the progress is fetched, so that an unknown id doesn't leave an empty record
    // in the save. As with milestones, the stars aren't counted here.
    if (!campaign) return {};
    CampaignProgress& progress = GetOrCreateCampaignProgress(campaignId);
    if (progress.IsPerfectRewardClaimed()) return {};
    progress.SetClaimedPerfectReward(true);
    PlayerLogEntries::Add({.command = "ClaimPerfectCampaignReward", .target1 = campaignId});
    return RewardsGiver::GiveRewards(campaign->rewardPerfect);
}

}  // namespace Qarn
