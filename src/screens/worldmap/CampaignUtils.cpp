/*
 * Chooses campaigns from the configuration by the player's progress, and prepares the data with
 * which the world map opens. OpenCampaign goes through Visit, so opening a map also records the
 * campaign as seen and as the last one played, which is what GetLastPlayedCampaign reads later.
 */
#include "screens/worldmap/CampaignUtils.h"

#include <algorithm>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/WorldMapData.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

void CampaignUtils::OpenCampaign(const LibCampaign& campaign) {
    GameManager::Instance()->ChangeGameState(GameStateId::WorldMap, Visit(campaign));
}

const GameConfigs::LibCampaign& CampaignUtils::GetLastPlayedCampaign() {
    const GameConfigs::LibCampaignsData& campaigns = Configuration().CampaignsData();
    const std::string& id = PlayerSave().GetCampaignModeProgress().lastPlayedCampaignId;
    const LibCampaign* last = campaigns.GetCampaignWithCampaignId(id);
    // An id that the configuration doesn't know leads to the first campaign. The list must not be
    // empty, since front() needs an element.
    return last ? *last : *campaigns.GetAllCampaigns().front();
}

const GameConfigs::LibCampaign* CampaignUtils::FindNewCampaign() {
    const auto campaigns = Configuration().CampaignsData().GetAllCampaigns();
    const auto found = std::ranges::find_if(
        campaigns, [](const LibCampaign* campaign) { return BadgeUtils::IsNewCampaign(*campaign); });
    return found == campaigns.end() ? nullptr : *found;
}

std::shared_ptr<WorldMapGameStateData> CampaignUtils::Visit(const LibCampaign& campaign) {
    CampaignModeProgress& progress = PlayerSave().GetCampaignModeProgress();
    bool& seen = progress.GetOrCreateCampaignProgress(campaign.campaignId).seen;
    // The comparison has to come before the two assignments, which would hide any change. A
    // repeated visit to the same campaign doesn't mark the save data as changed.
    if (!seen || progress.lastPlayedCampaignId != campaign.campaignId) PlayerSave().SetDirty();
    seen = true;
    progress.lastPlayedCampaignId = campaign.campaignId;
    auto data = std::make_shared<WorldMapGameStateData>();
    data->battleLocation = std::make_shared<CampaignBattleLocation>(campaign, WorldMapData::Get(campaign.file),
                                                                    campaign.difficulty, CardLibrary());
    return data;
}

}  // namespace Qarn
