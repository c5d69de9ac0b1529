/*
 * Picks the popup that explains the next reward of a battle location, according to the location's
 * type. Campaigns and invasions open the list of milestones, and the other types show a single
 * reward, taken from the next goal.
 */
#include "screens/worldmap/MilestoneRewardPopup.h"

#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "levels/locations/InvasionBattleLocation.h"
#include "screens/worldmap/MilestoneRewardsPopup.h"
#include "ui/rewards/ItemViewDetailPopup.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {

void OpenMilestoneRewardPopup(const BattleLocation& location) {
    switch (location.Type()) {
        case BattleLocationType::Raid: {
            const RewardItem reward = location.NextGoal()->reward;
            RewardLook look = LookOf(reward);
            // Only the title and the text are replaced. The rest of the look still comes from the
            // reward.
            look.titleKey = "UI_MAPSCENELAYER_MILESTONE_REWARD_RAID_TITLE";
            look.textKey = "UI_MAPSCENELAYER_MILESTONE_REWARD_RAID_TEXT";
            OpenItemViewDetailPopup(reward, look);
            break;
        }
        case BattleLocationType::Campaign: {
            // The type must match the class, because a dynamic_cast to a reference throws if it
            // doesn't.
            const auto& campaign = dynamic_cast<const CampaignBattleLocation&>(location).Campaign();
            return OpenMilestoneRewardsPopup(
                CampaignMilestoneRewardsPopupConfig{campaign.campaignId, campaign.difficulty});
        }
        case BattleLocationType::Invasion: {
            const auto& invasion = dynamic_cast<const InvasionBattleLocation&>(location);
            return OpenMilestoneRewardsPopup(
                InvasionMilestoneRewardsPopupConfig{invasion.Invasion().id, invasion.InvasionGrade().id});
        }
        case BattleLocationType::Assault:
            // Without a next goal nothing opens. The reward's id must hold a FuseEvolveCardIdent,
            // or std::get throws.
            if (const auto goal = location.NextGoal()) OpenShardPopup(std::get<FuseEvolveCardIdent>(goal->reward.id));
            break;
        default:
            if (const auto goal = location.NextGoal()) OpenItemViewDetailPopup(goal->reward, LookOf(goal->reward));
    }
}

}  // namespace Qarn
