/*
 * Lists the quest slots and lays them out in columns. ShowMenu forgets the last list, so that
 * DrawSlots builds the board anew; after that a timer calls DrawSlots, which rebuilds only if the
 * list has changed and lets each note redraw itself.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"
#include "screens/quests/QuestSlotView.h"

namespace Qarn {

// The notice board with the player's quests, in the order of the configuration.
class QuestsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Slot {
        std::string key;
        bool isLocked;
        // Includes isLocked, so a slot that gets unlocked also causes a rebuild.
        bool operator==(const Slot&) const = default;
    };
    static std::vector<Slot> ListSlots();

    void Rebuild();
    void DrawSlots();

    Engine::TemplateOf<QuestSlotView> questSlotPrefab_;
    Engine::Template lockedSlotPrefab_, columnPrefab_, visitorPrefab_;
    Engine::Ref<Engine::SceneObject> columnsRoot_;
    std::vector<Slot> shown_;
    // Points to objects under columnsRoot_, so it has to be cleared whenever those are destroyed.
    std::vector<QuestSlotView*> notes_;
};

}  // namespace Qarn
