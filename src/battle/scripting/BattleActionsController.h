#pragma once

#include <cstdint>

#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

namespace Qarn {

class BattleAction;
class FightController;

// Runs the actions of the level's script: at moments of the battle, or by their tags. An action and all that follows it
// are finished before the next one of the level runs, except for actions that wait.
class BattleActionsController final : public Engine::WeakTarget {
public:
    // Mistakes in a level mustn't stop the game, so these limits end what calls itself again and again.
    static constexpr int MAX_DEPTH = 64;  // of actions that follow each other without waiting
    static constexpr int MAX_ACTIONS_OF_CALL = 10'000;
    static constexpr int MAX_WAITING_ACTIONS = 1000;

    explicit BattleActionsController(FightController& fight) : fight_(fight) {}

    // These run the actions of a wave, by its index, or of another moment from Constants::WaveIndex.
    void RunActions(std::int32_t when);
    void RunCountdownActions(std::int32_t when);  // those for the time when the wave is announced
    void RunOnCallActions(std::int32_t when);     // those for the time when it comes

    void RunActionsWithTag(std::int32_t tag);
    // The same in the next step, for callers that aren't ready for everything that a script can do.
    void RunActionsWithTagLater(std::int32_t tag);

    // Actions with a muted tag don't run, and neither does what would follow them.
    void SetFilter(bool mute, const Engine::OrderedSet<std::int32_t>& tags);

    // What still waits will never run.
    void DropWaitingActions();
    void ResetBattle();

private:
    template <class Predicate>
    void RunAll(Predicate isMeant);
    void HandleAction(BattleAction& action);
    void RunAction(BattleAction& action);
    void Wait(float seconds, auto then);
    void BeginCall();

    FightController& fight_;
    Engine::OrderedSet<std::int32_t> filterTags_;
    int waitingActions_ = 0;
    // How deep the actions that run now were called by others, and how many have run so far.
    int depth_ = 0;
    int actionsOfCall_ = 0;
    bool isTooDeep_ = false;
};

}  // namespace Qarn
