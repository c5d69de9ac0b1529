#pragma once

#include <string>
#include <vector>

#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"
#include "screens/quests/QuestSlotView.h"

namespace Qarn {

// The notice board with the player's quests, in the order of the configuration. Locked slots come last.
class QuestsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Slots {
        std::vector<std::string> open, locked;
        bool operator==(const Slots&) const = default;
    };
    static Slots ListSlots();

    void Rebuild();
    void DrawSlots();

    Engine::TemplateOf<QuestSlotView> questSlotPrefab_;
    Engine::Template lockedSlotPrefab_, columnPrefab_, visitorPrefab_;
    Engine::Ref<Engine::SceneObject> columnsRoot_;
    Slots shown_;
    std::vector<QuestSlotView*> notes_;
};

}  // namespace Qarn
