#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

class IGameState;

// Base class of events about the loading screen between two screens.
class LoadingScreenTransitionEvent : public Brimwick::Events::Event {
public:
    LoadingScreenTransitionEvent(std::string_view id, IGameState* fromState, IGameState* toState)
        : Event(id), fromState_(fromState), toState_(toState) {}
    IGameState* FromState() const { return fromState_; }
    IGameState* ToState() const { return toState_; }

private:
    IGameState* fromState_;
    IGameState* toState_;
};

using LoadingScreenTransitionStartedEvent = NamedEvent<"LoadingScreenTransitionStarted", LoadingScreenTransitionEvent>;
using LoadingScreenTransitionFinishedEvent =
    NamedEvent<"LoadingScreenTransitionFinished", LoadingScreenTransitionEvent>;

// Base class of events about a screen.
class GameStateEvent : public Brimwick::Events::Event {
public:
    GameStateEvent(std::string_view id, IGameState* state) : Event(id), state_(state) {}
    IGameState* State() const { return state_; }

private:
    IGameState* state_;
};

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
