/*
 * Routes each event by its id to a channel that is created by the first subscription and kept even
 * when its last listener leaves. Triggering and unsubscribing only look channels up, so they
 * create none.
 */
#include "framework/events/Notifier.h"

#include <utility>

namespace Brimwick::Events {

void Notifier::Trigger(const Event& event) {
    // Counts before the listeners run, so a listener that reads the count finds the current event
    // included.
    ++eventCounts_.GetOrAdd(event.ID());
    if (Channel* channel = GetChannelFor(event.ID())) channel->Trigger(event);
}

std::shared_ptr<Subscription> Notifier::SubscribeOn(std::string_view id, Listener listener) {
    auto& channel = channels_.GetOrAdd(id);
    if (!channel) channel = std::make_unique<Channel>(id);
    return channel->Subscribe(std::move(listener));
}

void Notifier::UnSubscribeFor(std::string_view id, const Listener& listener) {
    if (Channel* channel = GetChannelFor(id)) channel->UnSubscribe(listener);
}

void Notifier::UnSubscribeAllOn(std::string_view id) {
    if (Channel* channel = GetChannelFor(id)) channel->UnSubscribeAll();
}

int Notifier::GetEventCount(std::string_view id) const {
    const int* count = eventCounts_.Find(id);
    return count ? *count : 0;
}

Channel* Notifier::GetChannelFor(std::string_view id) const {
    const auto* channel = channels_.Find(id);
    return channel ? channel->get() : nullptr;
}

}  // namespace Brimwick::Events
