/*
 * Finds the campaign of a place by its id and the milestone by its map node, and combines their
 * titles, the landmark's sprite and the sky of the campaign's island.
 */
#include "map/ScavengeLook.h"

#include "config/LibCampaignsData.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "engine/base/Text.h"
#include "framework/Logging.h"
#include "shell/Game.h"

namespace Qarn {

ScavengeLook LookOf(const GameConfigs::LibScavengeLevel& level) {
    const GameConfigs::LibCampaignsData& campaigns = Configuration().CampaignsData();
    const GameConfigs::LibCampaign* campaign = campaigns.GetCampaignWithCampaignId(level.campaignId);
    const GameConfigs::LibCampaignMilestone* milestone = campaign ? campaign->GetMilestone(level.mapNode) : nullptr;
    // Also reached if the campaign itself is unknown. The caller then gets a look with empty
    // texts.
    if (!milestone) {
        Brimwick::Logging::LogErrorFormat("Campaign {0} has no milestone at node {1}", level.campaignId, level.mapNode);
        return {};
    }
    // The milestone's title is used twice, as a text key and, in lower case, as the sprite's name:
    // "OLD_MILL" gives "landmarks/old_mill".
    return {.campaignTitleKey = campaign->campaignTitle,
            .titleKey = milestone->title,
            .landmark = "landmarks/" + Engine::ToLower(milestone->title),
            .sky = campaigns.CampaignIslands().at(campaign->island).backgroundColor};
}

}  // namespace Qarn
