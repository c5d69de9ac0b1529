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

// A bus: whoever triggers an event calls all who subscribed to its id, at once and the newest first.
class Notifier : public Engine::WeakTarget {
public:
    // What a listener throws reaches the sender, and the others aren't called.
    void Trigger(const Event& event);
    // An event that says no more than its id.
    void Trigger(std::string_view id) { Trigger(Event(id)); }

    std::shared_ptr<Subscription> SubscribeOn(std::string_view id, Listener listener);
    // Takes the latest subscription of this listener off.
    void UnSubscribeFor(std::string_view id, const Listener& listener);
    void UnSubscribeAllOn(std::string_view id);

    // How often each event was triggered, whether or not anybody listened.
    const Engine::OrderedMap<std::string, int>& GetEventCounts() const { return eventCounts_; }
    int GetEventCount(std::string_view id) const;

    // None if nobody ever subscribed to the id.
    Channel* GetChannelFor(std::string_view id) const;

private:
    Engine::OrderedMap<std::string, std::unique_ptr<Channel>> channels_;
    Engine::OrderedMap<std::string, int> eventCounts_;
};

}  // namespace Brimwick::Events
