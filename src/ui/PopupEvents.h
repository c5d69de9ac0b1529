#pragma once

#include <string_view>

#include "framework/events/Event.h"

namespace Brimwick::UI::QuorlPopups {
class IPopup;
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

// Base class of events about a popup.
class PopupEvent : public Brimwick::Events::Event {
public:
    PopupEvent(std::string_view id, Brimwick::UI::QuorlPopups::IPopup& popup) : Event(id), popup_(popup) {}
    Brimwick::UI::QuorlPopups::IPopup& Popup() const { return popup_; }

private:
    Brimwick::UI::QuorlPopups::IPopup& popup_;
};

using PopupOpenStartedEvent = NamedEvent<"PopupOpenStarted", PopupEvent>;
using PopupCloseStartedEvent = NamedEvent<"PopupCloseStarted", PopupEvent>;
using PopupCloseFinishedEvent = NamedEvent<"PopupCloseFinished", PopupEvent>;

// The lobby has shown all its prompts to the player.
using AllPromptsShownEvent = NamedEvent<"AllPromptsShown">;

}  // namespace Qarn
