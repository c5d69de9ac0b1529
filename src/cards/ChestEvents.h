/*
 * Declares the events about chests. Those built on ChestEvent tell which chest they concern, while
 * the events for the count and the unlock panel name no chest.
 */
#pragma once

#include <string_view>

#include "cards/ChestId.h"
#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

// Base class of events about a chest.
class ChestEvent : public Brimwick::Events::Event {
public:
    ChestEvent(std::string_view id, ChestId chestId) : Event(id), chestId_(chestId) {}
    // Returns the chest's id, not the event's `id`, which the constructor passes on to Event.
    ChestId Id() const { return chestId_; }

private:
    ChestId chestId_;
};

using ChestCoverClickedEvent = NamedEvent<"ChestCoverClicked", ChestEvent>;
using ChestItemScrollToFocusFinishedEvent = NamedEvent<"ChestItemScrollToFocusFinished", ChestEvent>;
using ChestUnlockedEvent = NamedEvent<"ChestUnlocked", ChestEvent>;

using ChestCountChangedEvent = NamedEvent<"ChestCountChangedEvent">;
using ChestUnlockPanelShownEvent = NamedEvent<"ChestUnlockPanelShown">;
using ChestUnlockPanelHiddenEvent = NamedEvent<"ChestUnlockPanelHidden">;

}  // namespace Qarn
