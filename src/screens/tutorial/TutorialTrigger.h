#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "framework/events/Slot.h"

namespace Qarn {

namespace GameConfigs {
struct LibTutorialCondition;
struct LibTutorialTrigger;
}  // namespace GameConfigs

struct TutorialConditionUtils {
    // Conditions about a battle aren't met outside of one.
    static bool CheckCondition(const GameConfigs::LibTutorialCondition& condition);
    static bool AllConditionsSatisfied(const std::vector<GameConfigs::LibTutorialCondition>& conditions);
};

// Waits for an event of the game, from its constructor on, and calls back each time that it comes while the conditions
// are met. The callback may destroy the trigger.
class TutorialTrigger final {
public:
    TutorialTrigger(const GameConfigs::LibTutorialTrigger& data, std::function<void()> onTriggered);

private:
    void HandleEvent(const Brimwick::Events::Event& event) const;

    const GameConfigs::LibTutorialTrigger& data_;
    const std::function<void()> onTriggered_;
    Brimwick::Events::Slot slot_;
};

}  // namespace Qarn
