#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"
#include "framework/Singleton.h"
#include "framework/events/Notifier.h"

namespace Qarn {

// The game's event bus. Each subsystem defines its events in its folder: combat/BattleEvents.h and so on.
class GlobalNotifier final : public Brimwick::Singleton<GlobalNotifier>, public Brimwick::Events::Notifier {
public:
    // Reports an error of a listener, instead of passing it to the caller as Trigger does. Used after changes of the
    // player's save: a screen that can't show a reward must not cost the player the others.
    template <class EventClass>
    void TriggerAndReport(const EventClass& event) {
        if (held_) return held_->push_back([this, event] { TriggerAndReport(event); });
        Engine::CatchAndReport([&] { Trigger(event); });
    }

    // While this exists, the events of TriggerAndReport wait. So listeners, who may also store the player's save, see
    // all of a change that must not be divided, or nothing of it.
    class Hold {
    public:
        Hold() : outer_(std::exchange(Instance().held_, &events_)) {}
        Hold(const Hold&) = delete;
        ~Hold() {
            Instance().held_ = outer_;
            for (const auto& trigger : events_) trigger();
        }

    private:
        std::vector<std::function<void()>> events_;
        std::vector<std::function<void()>>* outer_;
    };

private:
    std::vector<std::function<void()>>* held_ = nullptr;
};

}  // namespace Qarn
