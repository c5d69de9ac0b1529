#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "framework/events/Event.h"

namespace Brimwick::Events {

class Channel;

// What is called with an event. Two are equal if they call the same method of the same object. The method may take the
// class of event that it expects, any Event, or nothing.
using Listener = Engine::Delegate<void(const Event&)>;

// A listener's place in a channel, until it is cancelled.
class Subscription {
public:
    Subscription(Channel& channel, std::string_view eventID, Listener action);

    const std::string& EventID() const { return eventID_; }
    const Listener& Action() const { return action_; }

    // False if there is nobody to call, or if the event isn't the one that was subscribed to.
    bool Invoke(const Event& event) const;
    void Cancel();

private:
    Engine::Ref<Channel> channel_;
    std::string eventID_;
    Listener action_;
};

}  // namespace Brimwick::Events
