#pragma once

#include "cards/MaterialId.h"

namespace Qarn {

// Leads players to what their cards lack: into raids, to places where they can scavenge, or into the shop.
class MaterialFinder {
public:
    // Whether there is a way that the player can take now.
    static bool IsWithinReach(MaterialId material);
    // Leads there, or says what keeps the player from it.
    static void Find(MaterialId material);
};

}  // namespace Qarn
