#pragma once

#include "cards/ChestId.h"
#include "map/InvasionId.h"

namespace Qarn {

class ChestsUtils {
public:
    // Whether the player can get such chests now.
    static bool IsAvailable(ChestAvailabilityType type);
    // Whether this invasion runs.
    static bool IsInvasionChestAvailable(InvasionId invasion);
    // Whether such chests belong to the invasion that runs.
    static bool IsCurrentInvasionChest(ChestAvailabilityType type);
    // Whether the shop and badges leave out such chests. There are none at present.
    static bool IsIgnoredChest(ChestId id);
};

}  // namespace Qarn
