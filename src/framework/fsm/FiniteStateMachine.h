#pragma once

#include <optional>
#include <utility>

#include "framework/fsm/State.h"
#include "framework/fsm/StateBuilder.h"

namespace Brimwick::FSM {

// A finite state machine: events lead from one state to the next and run actions. An event takes effect at once, also
// when an action fires it.
template <class StateKey, class EventKey>
class FiniteStateMachine {
public:
    FiniteStateMachine() = default;
    FiniteStateMachine(const FiniteStateMachine&) = delete;

    void DefineState(StateKey id) { states_.Define(id); }
    StateBuilder<StateKey, EventKey> In(StateKey id) { return {states_, states_.Get(id)}; }

    // Enters the first state. Later calls do nothing, even if the first has thrown because there is no such state.
    void Initialize(StateKey start) {
        if (!std::exchange(isInitialized_, true)) Enter(states_.Get(start));
    }
    bool IsInitialized() const { return isInitialized_; }
    // Returns StateKey() before the first state.
    StateKey CurrentState() const { return current_ ? current_->id : StateKey(); }

    // Returns false if the current state has no transition for the event. Otherwise runs the event's actions, then the
    // exit actions of the current state, and, once all promises of the transition are resolved, its awaited actions and
    // the entry actions of the target.
    bool FireEvent(EventKey event) {
        auto* transition = current_ ? current_->transitions.Find(event) : nullptr;
        if (!transition) return false;
        State* target = transition->target;
        transition->wait.Reset();
        transition->actions.Run();
        if (target) {
            current_->exitActions.Run();
            transition->wait.Resolve([this, target] { Enter(*target); });
        }
        return true;
    }

    // Runs the entry actions of the current state again.
    void ReEnterToCurrentState() {
        if (current_) current_->entryActions.Run();
    }

    // Returns the first event that leads from one state to the other.
    std::optional<EventKey> TryFindReverse(StateKey from, StateKey to) {
        for (const auto& [event, transition] : states_.Get(from).transitions) {
            if (transition.target && transition.target->id == to) return event;
        }
        return std::nullopt;
    }

private:
    using State = FSM::State<StateKey, EventKey>;

    void Enter(State& state) {
        current_ = &state;
        state.entryActions.Run();
    }

    StateHolder<StateKey, EventKey> states_;
    State* current_ = nullptr;
    bool isInitialized_ = false;
};

}  // namespace Brimwick::FSM
