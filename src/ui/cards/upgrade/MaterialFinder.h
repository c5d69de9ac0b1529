#pragma once

#include "cards/MaterialId.h"

namespace Qarn {

namespace GameConfigs {
struct LibScavengeLevel;
}

// Leads players to what their cards lack: into raids, to places where they can scavenge, or into the shop.
class MaterialFinder {
public:
    // Whether there is a way that the player can take now.
    static bool IsWithinReach(MaterialId material);
    // Leads there, or says what keeps the player from it.
    static void Find(MaterialId material);
};

// Says what the player has to win before the place can be searched.
void OpenScavengeLockedPopup(const GameConfigs::LibScavengeLevel& level);

}  // namespace Qarn
