#pragma once

#include <string_view>

#include "framework/events/Event.h"

namespace Qarn {

class CustomClosablePopup;

using Brimwick::Events::NamedEvent;

// Base class of events about a popup.
class PopupEvent : public Brimwick::Events::Event {
public:
    PopupEvent(std::string_view id, CustomClosablePopup& popup) : Event(id), popup_(popup) {}
    CustomClosablePopup& Popup() const { return popup_; }

private:
    CustomClosablePopup& popup_;
};

using PopupOpenStartedEvent = NamedEvent<"PopupOpenStarted", PopupEvent>;
using PopupCloseStartedEvent = NamedEvent<"PopupCloseStarted", PopupEvent>;
using PopupCloseFinishedEvent = NamedEvent<"PopupCloseFinished", PopupEvent>;

// The lobby has shown all its prompts to the player.
using AllPromptsShownEvent = NamedEvent<"AllPromptsShown">;

}  // namespace Qarn
