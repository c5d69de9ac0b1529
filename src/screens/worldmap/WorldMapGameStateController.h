#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "framework/events/Slot.h"
#include "levels/SpriteObjectsData.h"
#include "levels/minimap/MiniMapController.h"
#include "levels/scene/LevelController.h"
#include "screens/MenuGameStateController.h"
#include "screens/worldmap/CloudsController.h"
#include "screens/worldmap/WorldMapLevelBuilder.h"
#include "shell/GameState.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {

class BattleLocation;
class MapCloudView;
class MapNodeView;
class WorldMapCameraController;
struct MapNodeData;
namespace GameConfigs {
struct LibCampaign;
}

// What the map of a campaign or an event needs to know.
struct WorldMapGameStateData final : IGameStateData {
    std::shared_ptr<Qarn::BattleLocation> battleLocation;  // without it, that of the last campaign
};

// The map of a campaign or an event, on which the player chooses a battle. Clouds hide what the player hasn't reached.
// After a victory the map reveals what has opened. Without data it shows the last campaign.
class WorldMapGameStateController final : public MenuGameStateController {
public:
    // New players have nowhere else to go.
    MenuViewConfig ViewConfig() const override;

    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    // Draws the pictures of levels that have opened.
    Engine::Promise<> Prepare() override;
    void ShowMenu() override;
    void HideMenu() override;
    void HandleEscKey() override;

    // Its node is the one that the player has chosen last, at first the next battle of the campaign.
    BattleLocation& GetBattleLocation() const { return *location_; }
    // The pictures of levels.
    Qarn::MiniMapController& MiniMapController() { return *miniMaps_; }
    // Shows what the level at a node holds. From there the player goes to battle.
    void HandleMapNodeSelected(const MapNodeData& node);

    // For the tutorial: where a node is on the screen, in the space of the UI. None if the map doesn't have it.
    std::optional<Engine::Vec2> GetMapNodeUiPoint(std::int32_t tag) const;
    void SetPanPinchEnabled(bool isEnabled);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Tells the player that a campaign has opened.
    void CheckBackButtonAttentionGrabber() const;
    Engine::Routine DrawMiniMaps(Engine::Promise<> done);
    void CreateCamera();
    void CreateWorld();
    void ShowGoal();
    // The main button leads to a land that has just opened. Otherwise it has the name of the next battle, and opens it.
    void ShowWayOnward();
    void GoOnward();
    const GameConfigs::LibCampaign* FindNewCampaign() const;
    // Whether the player sees a road that leads directly from one to the other.
    bool HasRoad(const MapNodeView& from, const MapNodeView& to) const;
    void PlaceHero(const Engine::Vec2& position);
    void WalkHeroTo(const Engine::Vec2& position);
    // These show what the player has reached, and then what has opened since the last time. The delay grows by the time
    // that it takes.
    void DrawNodes(float& delay);
    void Reveal(float& delay);
    void AddCloudMesh();
    void DrawClouds();
    void ShowNextLandmark();
    void ClearCloud(const MapNodeView& view, bool animate);
    // Some battles open by themselves: the one that was revealed, or else the next one.
    void HandleRevealed(const MapNodeData* revealed);

    void HandleWorldMapPressed(const Engine::Vec2& point);
    void HandleWorldMapReleased();
    void FocusMapNode(MapNodeView* view);

    std::string ProgressText() const;

    std::shared_ptr<BattleLocation> location_;
    std::string drawnProgress_;  // what the player has done on the map that is shown; empty if it has to be built

    Engine::TemplateOf<WorldMapLocationHolder> worldPrefab_;
    Engine::Ref<WorldMapLocationHolder> world_;
    Engine::Ref<WorldMapCameraController> camera_;
    std::optional<SpriteObjectsData> spriteObjects_;
    std::optional<Qarn::MiniMapController> miniMaps_;
    std::optional<LevelController> levelController_;
    std::optional<WorldMapLevelBuilder> levelBuilder_;

    CloudsController clouds_;
    Engine::Rect cloudyArea_;
    Engine::Ref<MapCloudView> cloudView_;

    Engine::Ref<ScmlNode> hero_;  // stands at the next battle
    Engine::Ref<MapNodeView> tappedMapNode_, newlyDiscoveredMapNode_;
    Engine::Tween reveal_;
    std::optional<PromptManager::Hold> holdPrompts_;  // while the map reveals something
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
