/*
 * Steps through the world maps of the campaigns, each in three stages of progress, with invented
 * results. A GameManager and a loaded player are needed before the object "NextMap" is switched
 * on. ShowNext then removes the old map, fills in the progress and creates the screen from that
 * data.
 */
#include "gallery/Maps.h"

#include <cstddef>
#include <vector>

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "data/json/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/CampaignUtils.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(Maps);

void Maps::OnStart() {
    if (GameManager::Instance()) StartRoutine(LoadPlayer());
}

Engine::Routine Maps::LoadPlayer() {
    if (!GameManager::PlayerSave()) co_await GameManager::Instance()->LoadPlayer();
    Object().Find("NextMap")->SetActive(true);
    ShowNext();
}

void Maps::ShowNext() {
    constexpr int Stages = 3;
    const auto& campaigns = Configuration().CampaignsData().GetAllCampaigns();
    // Values 0 to 2 of next_ give the first campaign, 3 to 5 the second, and so on; the remainder
    // below is the stage. After the last campaign it starts again with the first.
    const auto campaign = static_cast<std::size_t>(next_ / Stages) % campaigns.size();
    const int stage = next_++ % Stages;
    if (map_) {
        map_->Require<WorldMapGameStateController>().HideMenu();
        Destroy(*map_);
    }
    const auto data = CampaignUtils::Visit(*campaigns[campaign]);
    WorldProgress& progress = *data->battleLocation->WorldProgress();
    progress.Load(Json::Object());
    const std::vector<MapNodeData>& nodes = data->battleLocation->WorldMapData()->MapNodes();
    // Stage 0 opens no nodes, 1 the first half and 2 all of them: of 7 nodes 0, 3 and 7. The stars
    // go round as 1, 2, 3.
    for (std::size_t i = 0; i < nodes.size() * static_cast<std::size_t>(stage) / 2; ++i) {
        MapNodeProgress& node = progress.GetOrCreateMapNodeProgress(nodes[i].tag);
        node.SetIsShown(true);
        node.SetIsPassed(true);
        node.SetStarsEarned(1 + static_cast<int>(i) % 3);
    }
    auto& screen = Instantiate(
        Engine::TemplateOf<WorldMapGameStateController>(Engine::Template::Require("screens/WorldMap/WorldMap")));
    map_ = &screen.Object();
    screen.ObtainData(data);
    screen.ShowMenu();
}

void Maps::Fields(Engine::FieldReader& f) { f.Operation("ShowNext", &Maps::ShowNext); }

}  // namespace Gallery
