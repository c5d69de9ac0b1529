#pragma once

#include "framework/Singleton.h"
#include "framework/events/Notifier.h"

namespace Qarn {

// The game's event bus. Each subsystem defines its events in its folder: battle/BattleEvents.h and so on.
class GlobalNotifier final : public Brimwick::Singleton<GlobalNotifier>, public Brimwick::Events::Notifier {};

}  // namespace Qarn
