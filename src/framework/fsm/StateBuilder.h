#pragma once

#include <stdexcept>
#include <utility>

#include "framework/fsm/State.h"

namespace Brimwick::FSM {

// Says what a state does and where its events lead. Each call takes effect at once:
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

    // What follows is about this event, whatever was said of it before.
    StateBuilder& On(EventKey event) {
        transition_ = &state_.transitions.GetOrAdd(event);
        return *this;
    }
    // Without it the event only runs its actions.
    StateBuilder& GoTo(StateKey id) {
        State& target = states_.Get(id);
        if (&target == lastTarget_) {
            throw std::invalid_argument("Can't Go to the same state! ID: " + Engine::Enum::Describe(id));
        }
        lastTarget_ = Transition().target = &target;
        return *this;
    }
    // Before the old state is left.
    StateBuilder& Execute(Action action) { return Add(Transition().actions, std::move(action)); }
    StateBuilder& ExecuteOnce(Action action) { return AddOnce(Transition().actions, std::move(action)); }
    // The target isn't entered until the promise has been resolved after the event.
    StateBuilder& Await(Promise& promise) {
        Transition().wait.Chain(promise);
        return *this;
    }
    // After the wait, right before the target is entered.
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
