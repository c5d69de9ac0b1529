#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "framework/events/Event.h"

namespace Brimwick::Events {

class Channel;

// The function or method that an event calls. Two listeners are equal if they call the same method of the same object.
// The method may take the subclass of Event that it expects, any Event, or nothing.
using Listener = Engine::Delegate<void(const Event&)>;

// The subscription of one listener to one event id, which can be cancelled.
class Subscription {
public:
    Subscription(Channel& channel, std::string_view eventID, Listener action);

    const std::string& EventID() const { return eventID_; }
    const Listener& Action() const { return action_; }

    // Returns false if the listener's object is gone, or if the event has another id.
    bool Invoke(const Event& event) const;
    void Cancel();

private:
    Engine::Ref<Channel> channel_;
    std::string eventID_;
    Listener action_;
};

}  // namespace Brimwick::Events
