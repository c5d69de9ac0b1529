#pragma once

#include <vector>

namespace Qarn {

namespace GameConfigs {
struct LibStarterKit;
}

// Returns the starter kits that the player can buy. Each can be bought once.
std::vector<const GameConfigs::LibStarterKit*> GetAvailableStarterKits();

}  // namespace Qarn
