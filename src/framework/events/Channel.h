#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/events/Subscription.h"

namespace Brimwick::Events {

// The subscriptions to one event id, oldest first.
class Channel : public Engine::WeakTarget {
public:
    explicit Channel(std::string_view id) : id_(id) {}
    Channel(const Channel&) = delete;

    // A listener that subscribes twice is called twice.
    std::shared_ptr<Subscription> Subscribe(Listener listener);
    // Removes the listener's latest subscription.
    void UnSubscribe(const Listener& listener);
    void UnSubscribeAll();
    void Remove(const Subscription& subscription);

    // Calls the listeners, newest first. They may subscribe, cancel and trigger meanwhile: each subscription that was
    // there at the start is called once, unless it has been cancelled.
    void Trigger(const Event& event);

private:
    class Iteration;

    void RemoveAt(std::size_t index);

    std::string id_;
    std::vector<std::shared_ptr<Subscription>> subscriptions_;
    Iteration* innermostIteration_ = nullptr;
};

}  // namespace Brimwick::Events
