/*
 * Ties one listener to a channel, which drops the subscription when Invoke returns false.
 */
#include "framework/events/Subscription.h"

#include <utility>

#include "framework/events/Channel.h"

namespace Brimwick::Events {

Subscription::Subscription(Channel& channel, std::string_view eventID, Listener action)
    : channel_(&channel), eventID_(eventID), action_(std::move(action)) {}

bool Subscription::Invoke(const Event& event) const {
    if (!action_.CanCall() || event.ID() != eventID_) return false;
    action_(event);
    return true;
}

void Subscription::Cancel() {
    // Both fields are cleared before the channel is asked to remove this subscription, so a second
    // Cancel finds no channel and ends there.
    action_ = nullptr;
    const auto channel = std::exchange(channel_, nullptr);
    if (channel) channel->Remove(*this);  // may destroy this subscription
}

}  // namespace Brimwick::Events
