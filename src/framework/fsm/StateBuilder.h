#pragma once

#include <stdexcept>
#include <utility>

#include "framework/fsm/State.h"

namespace Brimwick::FSM {

// Defines the actions and transitions of a state. Each call takes effect at once:
//
//   machine.In(A).ExecuteOnEntry(a).ExecuteOnExit(b).On(e).GoTo(B).Execute(c).Await(p).AwaitedExecute(d);
template <class StateKey, class EventKey>
class StateBuilder {
public:
    using State = FSM::State<StateKey, EventKey>;

    StateBuilder(StateHolder<StateKey, EventKey>& states, State& state) : states_(states), state_(state) {}

    StateBuilder& ExecuteOnEntry(Action action) { return Add(state_.entryActions, std::move(action)); }
    StateBuilder& ExecuteOnEntryOnce(Action action) { return AddOnce(state_.entryActions, std::move(action)); }
    StateBuilder& ExecuteOnExit(Action action) { return Add(state_.exitActions, std::move(action)); }
    StateBuilder& ExecuteOnExitOnce(Action action) { return AddOnce(state_.exitActions, std::move(action)); }

    // Selects the event that the following calls are about.
    StateBuilder& On(EventKey event) {
        transition_ = &state_.transitions.GetOrAdd(event);
        return *this;
    }
    // Sets the state that the event leads to. Without this call the event only runs its actions.
    StateBuilder& GoTo(StateKey id) {
        State& target = states_.Get(id);
        if (&target == lastTarget_) {
            throw std::invalid_argument("Can't Go to the same state! ID: " + Engine::Enum::Describe(id));
        }
        lastTarget_ = Transition().target = &target;
        return *this;
    }
    // Adds an action that runs before the exit actions of the old state.
    StateBuilder& Execute(Action action) { return Add(Transition().actions, std::move(action)); }
    StateBuilder& ExecuteOnce(Action action) { return AddOnce(Transition().actions, std::move(action)); }
    // Delays the entry of the target until the promise has been resolved after the event.
    StateBuilder& Await(Promise& promise) {
        Transition().wait.Chain(promise);
        return *this;
    }
    // Adds an action that runs after the wait, right before the target is entered.
    StateBuilder& AwaitedExecute(Action action) {
        Transition().wait.Done(std::move(action));
        return *this;
    }

private:
    StateBuilder& Add(ActionList& list, Action action) {
        list.Add(std::move(action));
        return *this;
    }
    StateBuilder& AddOnce(ActionList& list, Action action) {
        list.AddOnce(std::move(action));
        return *this;
    }
    typename State::Transition& Transition() const {
        if (!transition_) throw std::logic_error("a transition begins with On");
        return *transition_;
    }

    StateHolder<StateKey, EventKey>& states_;
    State& state_;
    typename State::Transition* transition_ = nullptr;
    const State* lastTarget_ = nullptr;
};

}  // namespace Brimwick::FSM
