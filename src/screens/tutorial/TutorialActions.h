#pragma once

namespace Qarn {

class TutorialManager;
namespace GameConfigs {
struct LibTutorialAction;
}

// Does what a step of the tutorial's script says. If that isn't possible now, it logs why and does nothing.
void RunTutorialAction(const GameConfigs::LibTutorialAction& action, TutorialManager& tutorial);

}  // namespace Qarn
