/*
 * Declares the notifications about what is on the screen: loading screen transitions, game states,
 * loaded scenes and popups. Events with the same data share a base class, and the structs derived
 * from it add only a name. States and popups are passed as pointers or references to objects that
 * the events don't own, so a listener that keeps one has to make sure that it still exists.
 */
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "framework/events/Event.h"

namespace Brimwick::UI::QuorlPopups {
class IPopup;
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

class IGameState;

// The loading screen covers the way from one screen to another.
class LoadingScreenTransitionEvent : public Brimwick::Events::Event {
public:
    LoadingScreenTransitionEvent(std::string_view id, IGameState* fromState, IGameState* toState)
        : Event(id), fromState_(fromState), toState_(toState) {}
    // Can be null, because the constructor takes a plain pointer and doesn't check it. The same
    // goes for ToState().
    IGameState* FromState() const { return fromState_; }
    IGameState* ToState() const { return toState_; }

private:
    IGameState* fromState_;
    IGameState* toState_;
};

struct LoadingScreenTransitionStartedEvent
    : NamedEvent<"LoadingScreenTransitionStarted", LoadingScreenTransitionEvent> {
    using NamedEvent::NamedEvent;
};
struct LoadingScreenTransitionFinishedEvent
    : NamedEvent<"LoadingScreenTransitionFinished", LoadingScreenTransitionEvent> {
    using NamedEvent::NamedEvent;
};

class GameStateEvent : public Brimwick::Events::Event {
public:
    GameStateEvent(std::string_view id, IGameState* state) : Event(id), state_(state) {}
    IGameState* State() const { return state_; }

private:
    IGameState* state_;
};

// The player sees another screen.
struct TransitionFinishedEvent : NamedEvent<"TransitionFinished", GameStateEvent> {
    using NamedEvent::NamedEvent;
};

// A screen's scene is there: "Lobby", "Battle" or "Reload".
class GameStateSceneLoadedEvent : public NamedEvent<"GameStateSceneLoadedEvent"> {
public:
    // Moves the name into the event, which can therefore be read even when the scene is gone.
    explicit GameStateSceneLoadedEvent(std::string sceneName) : sceneName_(std::move(sceneName)) {}
    const std::string& SceneName() const { return sceneName_; }

private:
    std::string sceneName_;
};

class PopupEvent : public Brimwick::Events::Event {
public:
    // Takes a reference instead of a pointer, so there is always a popup to name; it must exist as
    // long as the event is used.
    PopupEvent(std::string_view id, Brimwick::UI::QuorlPopups::IPopup& popup) : Event(id), popup_(popup) {}
    Brimwick::UI::QuorlPopups::IPopup& Popup() const { return popup_; }

private:
    Brimwick::UI::QuorlPopups::IPopup& popup_;
};

struct PopupOpenStartedEvent : NamedEvent<"PopupOpenStarted", PopupEvent> {
    using NamedEvent::NamedEvent;
};
struct PopupCloseStartedEvent : NamedEvent<"PopupCloseStarted", PopupEvent> {
    using NamedEvent::NamedEvent;
};
struct PopupCloseFinishedEvent : NamedEvent<"PopupCloseFinished", PopupEvent> {
    using NamedEvent::NamedEvent;
};

// The lobby has shown all that it wanted to tell the player.
struct AllPromptsShownEvent : NamedEvent<"AllPromptsShown"> {};

}  // namespace Qarn
