#pragma once

#include <cstdint>
#include <optional>

#include "clans/ClanQuestsSetupData.h"

namespace Qarn {

// The arenas in which the player can fight for the clan's quests, each once. Every half an hour there are new ones, and
// more often for gems or a video. All functions are about the player's save.
class ClanQuestsArenas {
public:
    // Returns the arenas, also those where the player has fought, or none if the player has no board. Somebody who has
    // asked for new ones keeps them when the half hour ends, until all are played.
    static std::optional<ClanQuestsSetup> Get();
    static bool IsPlayed(std::int32_t arena);

    // Whether new ones have opened since the player got these.
    static bool IsRefreshFree();
    // Whether the player may still pay for new ones today, and how many gems they cost.
    static bool CanRefreshForGems();
    static std::int32_t RefreshCost();
    // The VIP level with which the player could do so more often, or 0.
    static std::int32_t VipLevelForRefresh();
    // Counts one that was paid with gems.
    static void CountPaidRefresh();

    // Gives the player new arenas.
    static void Refresh();
};

}  // namespace Qarn
