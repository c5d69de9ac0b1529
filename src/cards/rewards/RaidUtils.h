#pragma once

#include <string_view>

#include "cards/MaterialId.h"

namespace Qarn {

// Raids are battles for the materials that cards need to evolve: "generic", "tower", "unit", "spell" and "equipment".
class RaidUtils {
public:
    // These assert that there is such a raid, and return an empty name if not.
    static std::string_view GetRaidButtonSpriteName(std::string_view raidId);
    static std::string_view GetCombinedRaidButtonSpriteName(std::string_view raidId);

    // Returns the raid for the material of one group of cards. All others have an empty one.
    static std::string_view FindCorrectRaid(MaterialId material);
    // Whether it is a material that all groups of cards need.
    static bool RaidIsGeneric(MaterialId material);
    static bool EvolveMaterialIsLegendary(MaterialId material);
};

}  // namespace Qarn
