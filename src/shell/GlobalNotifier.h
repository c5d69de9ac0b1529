#pragma once

#include "framework/Singleton.h"
#include "framework/events/Notifier.h"

namespace Qarn {

// The bus on which all parts of the game tell each other what happened. Each subsystem has its events in its folder:
// battle/BattleEvents.h and so on.
class GlobalNotifier final : public Brimwick::Singleton<GlobalNotifier>, public Brimwick::Events::Notifier {};

}  // namespace Qarn
