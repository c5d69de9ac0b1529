#pragma once

#include <string>
#include <utility>

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

using InboxMessagesModifiedEvent = NamedEvent<"InboxMessagesModified">;
using LoginIncentiveReceivedEvent = NamedEvent<"LoginIncentiveReceived">;
// The server has told which invasions, assaults, timed offers or gifts there are.
using EventSchedulesChangedEvent = NamedEvent<"EventSchedulesChanged">;

class UpdateGooglePlayStoreAccountIdEvent : public NamedEvent<"UpdateGooglePlayStoreAccountIdEvent"> {
public:
    explicit UpdateGooglePlayStoreAccountIdEvent(std::string userId) : userId_(std::move(userId)) {}
    const std::string& UserId() const { return userId_; }

private:
    std::string userId_;
};

}  // namespace Qarn
