#pragma once

#include <cstdint>
#include <memory>

#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

class BattleLocation;
class WorldMapData;
struct MapNodeData;
namespace GameConfigs {
struct LibCampaign;
}

// The first screen of the lobby: the levels of the first campaign. A level can be chosen once the player has won at the
// other end of a road to it.
class DashboardController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HandleEscKey() override;

    // Begins the chosen battle, if the player has enough energy.
    void Fight();

    void Fields(Engine::FieldReader& f) override;

private:
    void CreateLevels();
    std::shared_ptr<const BattleLocation> LocationOf(const MapNodeData& node) const;
    std::int32_t StarsAt(std::int32_t tag) const;
    bool IsOpen(const MapNodeData& node) const;
    void Choose(const MapNodeData& node);
    void ShowLevels();

    const GameConfigs::LibCampaign* campaign_ = nullptr;
    const WorldMapData* map_ = nullptr;
    const MapNodeData* chosen_ = nullptr;
    Engine::Template nodePrefab_;
    Engine::Ref<Engine::SceneObject> nodesParent_;
};

}  // namespace Qarn
