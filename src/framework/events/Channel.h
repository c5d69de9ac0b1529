#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/events/Subscription.h"

namespace Brimwick::Events {

// All subscriptions to one event id, oldest first.
class Channel : public Engine::WeakTarget {
public:
    explicit Channel(std::string_view id) : id_(id) {}
    Channel(const Channel&) = delete;

    // A listener that subscribes twice is called twice.
    std::shared_ptr<Subscription> Subscribe(Listener listener);
    // Takes the latest subscription of this listener off.
    void UnSubscribe(const Listener& listener);
    void UnSubscribeAll();
    void Remove(const Subscription& subscription);

    // Calls the newest first. Listeners may subscribe, cancel and trigger meanwhile: whoever was there at the start and
    // still is gets called once.
    void Trigger(const Event& event);

private:
    class Walk;

    void RemoveAt(std::size_t index);

    std::string id_;
    std::vector<std::shared_ptr<Subscription>> subscriptions_;
    Walk* innermostWalk_ = nullptr;
};

}  // namespace Brimwick::Events
