#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/events/Notifier.h"

namespace Brimwick::Events {

// The subscriptions of one owner, cancelled when the slot goes or is disposed of. Without a notifier it does nothing.
//
//   Slot slot{GlobalNotifier::Instance()};
//   ...
//   slot.SubscribeOn(this, &GoldBar::HandleGoldUpdated);  // void HandleGoldUpdated(const GoldUpdatedEvent&)
//   slot.SubscribeOn(BattleStartEvent::Name, {this, &GoldBar::Redraw});
class Slot {
public:
    Slot() = default;
    explicit Slot(Notifier& notifier) : notifier_(&notifier) {}
    Slot(Slot&&) noexcept = default;
    Slot& operator=(Slot other) noexcept {
        std::swap(notifier_, other.notifier_);
        std::swap(subscriptions_, other.subscriptions_);
        return *this;
    }
    ~Slot() { Dispose(); }

    bool IsValid() const { return notifier_ != nullptr; }

    std::shared_ptr<Subscription> SubscribeOn(std::string_view id, Listener listener);
    // To the events that the method takes.
    template <class T, class Class, class EventClass>
    std::shared_ptr<Subscription> SubscribeOn(T* object, void (Class::*method)(const EventClass&)) {
        return SubscribeOn(EventClass::Name, Listener(object, method));
    }

    // All that this slot subscribed of the listener.
    void UnSubscribeFor(std::string_view id, const Listener& listener);
    void UnSubscribeAllOn(std::string_view id);
    void Dispose();

private:
    Engine::Ref<Notifier> notifier_;
    std::vector<std::shared_ptr<Subscription>> subscriptions_;
};

}  // namespace Brimwick::Events
