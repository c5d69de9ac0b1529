#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"
#include "framework/events/Channel.h"
#include "framework/events/Event.h"
#include "framework/events/Subscription.h"

namespace Brimwick::Events {

// An event bus: triggering an event calls all listeners that subscribed to its id, at once and the newest first.
class Notifier : public Engine::WeakTarget {
public:
    // If a listener throws, the exception reaches the caller, and the remaining listeners aren't called.
    void Trigger(const Event& event);
    // Triggers an event without data.
    void Trigger(std::string_view id) { Trigger(Event(id)); }

    std::shared_ptr<Subscription> SubscribeOn(std::string_view id, Listener listener);
    // Removes the listener's latest subscription.
    void UnSubscribeFor(std::string_view id, const Listener& listener);
    void UnSubscribeAllOn(std::string_view id);

    // How often each event was triggered, also without listeners.
    const Engine::OrderedMap<std::string, int>& GetEventCounts() const { return eventCounts_; }
    int GetEventCount(std::string_view id) const;

    // Returns null if nothing ever subscribed to the id.
    Channel* GetChannelFor(std::string_view id) const;

private:
    Engine::OrderedMap<std::string, std::unique_ptr<Channel>> channels_;
    Engine::OrderedMap<std::string, int> eventCounts_;
};

}  // namespace Brimwick::Events
