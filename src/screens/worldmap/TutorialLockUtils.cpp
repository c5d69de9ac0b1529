#include "screens/worldmap/TutorialLockUtils.h"

#include <memory>

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/CutSceneLocation.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/battle/StartBattle.h"
#include "screens/worldmap/CampaignUtils.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

static const GameConfigs::LibCampaignsData& Campaigns() { return Configuration().CampaignsData(); }

bool TutorialLockUtils::IsDashboardLocked() {
    const CampaignProgress* campaign =
        PlayerSave().GetCampaignModeProgress().GetCampaignProgress(Campaigns().DashboardRequiredCampaignId());
    const MapNodeProgress* node =
        campaign ? campaign->worldProgress.GetMapNodeProgress(Campaigns().DashboardRequiredCompletedMapNodeIndex())
                 : nullptr;
    return !node || node->StarsEarned() < 1;
}

void TutorialLockUtils::ForceOpenWorldMap() {
    const GameConfigs::LibCampaign& campaign =
        *Campaigns().GetCampaignWithCampaignId(Campaigns().DashboardRequiredCampaignId());
    const CampaignProgress* progress = PlayerSave().GetCampaignModeProgress().GetCampaignProgress(campaign.campaignId);
    if (progress && progress->seen) return CampaignUtils::OpenCampaign(campaign);

    // The way back from the scene leads to the map of the last campaign. Only then the player has seen it: who closes
    // the game during the scene sees the scene again.
    GameStateManager& screens = *GameManager::Instance()->GameStateManager();
    screens.MimicGoTo(GameStateId::Campaigns, GameStateId::WorldMap, std::make_shared<WorldMapGameStateData>());
    screens.MimicStateExit(GameStateId::WorldMap);
    StartBattle(std::make_shared<CutSceneLocation>("level/opening"));
}

}  // namespace Qarn
