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

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void CreateSlots();

    Engine::TemplateOf<QuestSlotView> questSlotPrefab_;
    Engine::Ref<Engine::SceneObject> questSlotsRoot_;
    std::vector<QuestSlotView*> slots_;
    float secondsSinceRedraw_ = 0;
};

}  // namespace Qarn
