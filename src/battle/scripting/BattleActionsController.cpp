/*
 * Picks the level's actions that match a moment or a tag and runs them, at once or after their
 * delay. An action with a delay goes through Wait, which hands it to a tween tied to this object.
 * When an action has run, those with its spawn tag are picked in the same way, so calls nest, and
 * the depth and the count belong to the whole chain.
 */
#include "battle/scripting/BattleActionsController.h"

#include <algorithm>

#include "battle/hub/FightController.h"
#include "engine/base/Errors.h"
#include "engine/tween/Tween.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

void BattleActionsController::RunActions(std::int32_t when) {
    RunAll([=](const BattleAction& action) { return action.when == when; });
}

void BattleActionsController::RunCountdownActions(std::int32_t when) {
    RunAll([=](const BattleAction& action) { return action.when == when && !action.isOnCall; });
}

void BattleActionsController::RunOnCallActions(std::int32_t when) {
    RunAll([=](const BattleAction& action) { return action.when == when && action.isOnCall; });
}

void BattleActionsController::RunActionsWithTag(std::int32_t tag) {
    RunAll([=](const BattleAction& action) { return action.tag == tag; });
}

void BattleActionsController::RunActionsWithTagLater(std::int32_t tag) {
    Wait(0, [this, tag] { RunActionsWithTag(tag); });
}

template <class Predicate>
void BattleActionsController::RunAll(Predicate isMeant) {
    BeginCall();
    for (const auto& action : fight_.Level().Actions()) {
        if (isMeant(*action)) HandleAction(*action);
    }
}

void BattleActionsController::HandleAction(BattleAction& action) {
    if (action.delay == 0 && action.delayRandom == 0) return RunAction(action);
    // With a delay of 2, a random part of 3 and a draw of 0.5 it waits 3.5 seconds; a sum below
    // zero waits 0.
    float seconds = action.delay;
    if (action.delayRandom > 0) seconds += action.delayRandom * fight_.Random().Float();
    Wait(std::max(seconds, 0.0f), [this, &action] {
        // A delayed action starts a count of its own, so a chain with pauses in it isn't held to
        // one limit.
        BeginCall();
        RunAction(action);
    });
}

void BattleActionsController::Wait(float seconds, auto then) {
    if (waitingActions_ >= MAX_WAITING_ACTIONS) {
        return Logging::LogErrorFormat("More than {0} battle actions wait", MAX_WAITING_ACTIONS);
    }
    ++waitingActions_;
    Engine::Tween::Call(seconds, this, [this, then] {
        // Gives its place back first, so that what runs now can wait again even at the limit.
        --waitingActions_;
        then();
    });
}

void BattleActionsController::BeginCall() {
    if (depth_ > 0) return;  // an action of the same call asks for others
    actionsOfCall_ = 0;
    isTooDeep_ = false;
}

void BattleActionsController::RunAction(BattleAction& action) {
    // The action that brings the count to 10001 logs the error; later ones of the same call end
    // here without another.
    if (actionsOfCall_ > MAX_ACTIONS_OF_CALL) return;
    if (++actionsOfCall_ > MAX_ACTIONS_OF_CALL) {
        return Logging::LogErrorFormat("More than {0} battle actions run at once", MAX_ACTIONS_OF_CALL);
    }
    if (depth_ >= MAX_DEPTH) {
        if (!isTooDeep_) Logging::LogErrorFormat("Battle actions max depth reached, breaking possoble loop.");
        isTooDeep_ = true;
        return;
    }
    if (filterTags_.Contains(action.tag)) return;

    ++depth_;
    // An error in one action mustn't keep the battle from beginning or ending.
    Engine::CatchAndReport([&] { action.Execute(fight_); });
    // Some kinds choose the tag when they run.
    if (action.spawnTag != 0) RunActionsWithTag(action.spawnTag);
    --depth_;
}

void BattleActionsController::SetFilter(bool mute, const Engine::OrderedSet<std::int32_t>& tags) {
    for (const std::int32_t tag : tags) mute ? filterTags_.Add(tag) : filterTags_.Remove(tag);
}

void BattleActionsController::DropWaitingActions() {
    Engine::Tween::KillAll(*this);
    // Killed calls don't reach their own decrement.
    waitingActions_ = 0;
}

void BattleActionsController::ResetBattle() {
    DropWaitingActions();
    filterTags_.Clear();
}

}  // namespace Qarn
