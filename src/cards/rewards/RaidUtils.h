#pragma once

#include <cstdint>
#include <string_view>

#include "cards/MaterialId.h"
#include "config/LibEventScheduler.h"

namespace Qarn {

namespace GameConfigs {
class LibRaidsData;
struct LibRaid;
}  // namespace GameConfigs

// Raids are battles for the materials that cards need to evolve.
class RaidUtils {
public:
    // These assert that there is such a raid, and return an empty name if not.
    static std::string_view GetRaidButtonSpriteName(std::string_view raidId);
    static std::string_view GetCombinedRaidButtonSpriteName(std::string_view raidId);

    // Returns the raid with which the player gets the material first: one that is open, or else the next. Those for
    // which the avatar's level is too low only count if there are no others. Returns null if no raid has it.
    static const GameConfigs::LibRaid* FindCorrectRaid(const GameConfigs::LibRaidsData& raids, MaterialId material,
                                                       std::int32_t avatarLevel, GameConfigs::NetworkTime now);
    static bool EvolveMaterialIsLegendary(MaterialId material);
};

}  // namespace Qarn
