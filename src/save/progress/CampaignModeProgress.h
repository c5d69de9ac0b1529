#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "map/CampaignDifficulty.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

namespace GameConfigs {
struct LibCampaign;
struct LibCampaignMilestone;
}  // namespace GameConfigs

class CampaignProgress final : public JsonRecord {
public:
    explicit CampaignProgress(ModifiedHook modified) : worldProgress(modified), modified_(std::move(modified)) {}

    Qarn::WorldProgress worldProgress;
    bool seen = false;  // whether the player has opened the campaign

    // Whether the reward for all stars is claimed.
    bool IsPerfectRewardClaimed() const { return claimedPerfectReward_; }
    void SetClaimedPerfectReward(bool claimed);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    bool claimedPerfectReward_ = false;
};

// What the player has done in the campaigns.
class CampaignModeProgress final : public JsonRecord {
    using LibCampaign = GameConfigs::LibCampaign;
    using LibCampaignMilestone = GameConfigs::LibCampaignMilestone;

public:
    explicit CampaignModeProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    CampaignDifficulty currentDifficulty = CampaignDifficulty::NORMAL;  // which the player has chosen
    std::string lastPlayedCampaignId;                                   // empty for none

    // Returns null if the player hasn't opened the campaign.
    CampaignProgress* GetCampaignProgress(std::string_view campaignId) { return campaigns_.Find(campaignId); }
    const CampaignProgress* GetCampaignProgress(std::string_view campaignId) const {
        return campaigns_.Find(campaignId);
    }
    CampaignProgress& GetOrCreateCampaignProgress(const std::string& campaignId);

    bool IsCampaignLocked(const LibCampaign& campaign) const;
    static bool CheckEnoughAvatarLevelForCampaign(const LibCampaign& campaign);
    // Returns the campaigns that the player has to complete first.
    std::vector<std::string> GetUnfulfilledRequiredCampaignIds(const LibCampaign& campaign) const;
    bool IsMapNodePassed(std::string_view campaignId, std::int32_t mapNodeTag) const;
    std::int32_t GetCampaignTotalStars() const;
    // Returns the stars and levels of each difficulty, and how many of them the player has.
    Json GetCurrentCampaignInfoForAnalytics() const;

    struct UnclaimedCampaignMilestoneInfo {
        const LibCampaign* campaign = nullptr;
        const LibCampaignMilestone* milestone = nullptr;
    };
    // These return the first reward that waits for the player.
    std::optional<UnclaimedCampaignMilestoneInfo> GetUnclaimedCompletedMilestone() const;
    const LibCampaign* GetUnclaimedPerfectCampaign() const;
    // These give the reward, unless the player has it already, and return what was given.
    RewardItemList ClaimMilestoneReward(const std::string& campaignId, const LibCampaignMilestone& milestone);
    RewardItemList ClaimPerfectCampaignReward(const std::string& campaignId);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, CampaignProgress> campaigns_;
};

}  // namespace Qarn
