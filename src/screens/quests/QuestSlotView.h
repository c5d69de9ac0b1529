#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

class QuestManager;
struct Quest;
namespace GameConfigs {
struct LibQuestSlot;
}

// Component of screens/Quests/Slot: a note on the notice board, which shows what an open quest slot has. It follows the
// slot: a quest can be completed, and the next one can come, while the player looks at it.
class QuestSlotView final : public Engine::Component {
public:
    void Init(const std::string& slotKey);
    // Shows the slot if it has changed, and how long the player has to wait.
    void Draw();

    void OnCreate() override;

private:
    enum class State { Completed, InProgress, Waiting, Unavailable };
    struct Look {
        State state;
        std::string quest = {};
        bool operator==(const Look&) const = default;
    };

    void SetActive(std::string_view part, bool isActive) const;
    const GameConfigs::LibQuestSlot& SlotData() const;

    static State StateOf(const std::string& slotKey);
    Look CurrentLook() const;
    void DrawQuest(Quest& quest, bool isCompleted) const;
    void DrawWaiting() const;
    void Claim();
    void Abandon();

    std::string slotKey_;
    std::optional<Look> drawn_;
};

}  // namespace Qarn
