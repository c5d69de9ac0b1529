#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/events/Notifier.h"

namespace Brimwick::Events {

// The event bus subscriptions of one owner. They are cancelled when the slot is destroyed or disposed. A slot without a
// notifier does nothing.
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
    // Subscribes a method to the event that it takes as its parameter.
    template <class T, class Class, class EventClass>
    std::shared_ptr<Subscription> SubscribeOn(T* object, void (Class::*method)(const EventClass&)) {
        return SubscribeOn(EventClass::Name, Listener(object, method));
    }

    // Cancels all subscriptions that this slot made for the listener.
    void UnSubscribeFor(std::string_view id, const Listener& listener);
    void UnSubscribeAllOn(std::string_view id);
    void Dispose();

private:
    Engine::Ref<Notifier> notifier_;
    std::vector<std::shared_ptr<Subscription>> subscriptions_;
};

}  // namespace Brimwick::Events
