#pragma once

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "framework/fsm/Promise.h"

namespace Brimwick::FSM {

// A state with its actions and its transitions to other states.
template <class StateKey, class EventKey>
struct State {
    struct Transition {
        State* target = nullptr;  // if null, the event only runs the actions
        ActionList actions;
        Deferred wait;
    };

    explicit State(StateKey id) : id(id) {}

    StateKey id;
    ActionList entryActions, exitActions;
    Engine::OrderedMap<EventKey, Transition> transitions;
};

// All states of a machine. Defining a state again adds a new one; existing transitions still lead to the old one.
template <class StateKey, class EventKey>
class StateHolder {
public:
    void Define(StateKey id) { states_.emplace_back(id); }

    State<StateKey, EventKey>& Get(StateKey id) {
        const auto state =
            std::find_if(states_.rbegin(), states_.rend(), [id](const auto& state) { return state.id == id; });
        if (state == states_.rend()) {
            throw std::invalid_argument("No such state exist with ID: " + Engine::Enum::Describe(id));
        }
        return *state;
    }

private:
    std::deque<State<StateKey, EventKey>> states_;
};

}  // namespace Brimwick::FSM
