#pragma once

#include "engine/base/Errors.h"
#include "framework/Singleton.h"
#include "framework/events/Notifier.h"

namespace Qarn {

// The game's event bus. Each subsystem defines its events in its folder: combat/BattleEvents.h and so on.
class GlobalNotifier final : public Brimwick::Singleton<GlobalNotifier>, public Brimwick::Events::Notifier {
public:
    // Reports an error of a listener, instead of passing it to the caller as Trigger does. Used after changes of the
    // player's save: a screen that can't show a reward must not cost the player the others.
    void TriggerAndReport(const Brimwick::Events::Event& event) {
        Engine::CatchAndReport([&] { Trigger(event); });
    }
};

}  // namespace Qarn
