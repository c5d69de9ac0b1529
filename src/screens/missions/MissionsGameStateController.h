#pragma once

#include <string>
#include <vector>

#include "engine/templates/Template.h"
#include "quests/MissionsManager.h"
#include "screens/MenuGameStateController.h"
#include "screens/missions/MissionItemView.h"

namespace Qarn {

// The map table, from which the player sends cards on missions.
class MissionsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void ClaimAll();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // What the list is sorted by: first come missions that the player can do something about.
    struct MissionItemSort {
        MissionState state;
        const GameConfigs::LibMission* mission;
        std::string slotKey;
        bool operator==(const MissionItemSort&) const = default;
    };
    static std::vector<MissionItemSort> ListMissions();

    void Rebuild();
    void SelectMissionSlot(const std::string& slotKey);

    Engine::TemplateOf<MissionItemView> missionItemPrefab_;
    Engine::Ref<Engine::SceneObject> missionSlotItemsRoot_;
    std::vector<MissionItemSort> shown_;
    std::vector<MissionItemView*> missionItems_;
};

}  // namespace Qarn
