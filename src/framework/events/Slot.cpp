/*
 * Remembers each subscription it makes, so that they can be cancelled by id, by listener or all
 * together. Cancelled ones stay in the list until Dispose, which does no harm, since cancelling
 * twice has no further effect.
 */
#include "framework/events/Slot.h"

namespace Brimwick::Events {

std::shared_ptr<Subscription> Slot::SubscribeOn(std::string_view id, Listener listener) {
    if (!notifier_) return nullptr;
    return subscriptions_.emplace_back(notifier_->SubscribeOn(id, std::move(listener)));
}

void Slot::UnSubscribeFor(std::string_view id, const Listener& listener) {
    for (auto& subscription : subscriptions_) {
        if (subscription->EventID() == id && subscription->Action() == listener) subscription->Cancel();
    }
}

void Slot::UnSubscribeAllOn(std::string_view id) {
    for (auto& subscription : subscriptions_) {
        if (subscription->EventID() == id) subscription->Cancel();
    }
}

void Slot::Dispose() {
    for (auto& subscription : std::exchange(subscriptions_, {})) subscription->Cancel();
    // From here on SubscribeOn returns null.
    notifier_ = nullptr;
}

}  // namespace Brimwick::Events
