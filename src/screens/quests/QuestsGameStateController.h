#pragma once

#include <vector>

#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"
#include "screens/quests/QuestSlotView.h"

namespace Qarn {

// The notice board with the player's quests.
class QuestsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void CreateSlots();
    void DrawSlots();

    Engine::TemplateOf<QuestSlotView> questSlotPrefab_;
    Engine::Ref<Engine::SceneObject> questSlotsRoot_;
    std::vector<QuestSlotView*> slots_;
};

}  // namespace Qarn
