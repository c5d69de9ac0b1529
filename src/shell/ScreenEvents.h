#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

class GameState;

// Base class of events about the loading screen between two screens.
class LoadingScreenTransitionEvent : public Brimwick::Events::Event {
public:
    LoadingScreenTransitionEvent(std::string_view id, GameState* fromState, GameState* toState)
        : Event(id), fromState_(fromState), toState_(toState) {}
    GameState* FromState() const { return fromState_; }
    GameState* ToState() const { return toState_; }

private:
    GameState* fromState_;
    GameState* toState_;
};

using LoadingScreenTransitionStartedEvent = NamedEvent<"LoadingScreenTransitionStarted", LoadingScreenTransitionEvent>;
using LoadingScreenTransitionFinishedEvent =
    NamedEvent<"LoadingScreenTransitionFinished", LoadingScreenTransitionEvent>;

// Base class of events about a screen.
class GameStateEvent : public Brimwick::Events::Event {
public:
    GameStateEvent(std::string_view id, GameState* state) : Event(id), state_(state) {}
    GameState* State() const { return state_; }

private:
    GameState* state_;
};

// The player leaves a screen for the given one.
using TransitionStartedEvent = NamedEvent<"TransitionStarted", GameStateEvent>;
// The change to another screen is complete.
using TransitionFinishedEvent = NamedEvent<"TransitionFinished", GameStateEvent>;

// A screen's scene has been loaded: "Lobby", "Battle" or "Reload".
class GameStateSceneLoadedEvent : public NamedEvent<"GameStateSceneLoadedEvent"> {
public:
    explicit GameStateSceneLoadedEvent(std::string sceneName) : sceneName_(std::move(sceneName)) {}
    const std::string& SceneName() const { return sceneName_; }

private:
    std::string sceneName_;
};

}  // namespace Qarn
