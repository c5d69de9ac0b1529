#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"
#include "engine/base/TimeSpan.h"

namespace Qarn {

namespace GameConfigs {
struct LibScavengeLevel;
}

// What the player can do at a place.
enum class ScavengeState {
    Locked,      // must be won in its campaign first
    Open,        // can be searched
    Resettable,  // was searched, and can be searched again for gems
    VipLocked,   // could be with a higher VIP level
    Spent,       // has nothing more today
};

// The rules of scavenging: instead of fighting, players spend energy to search places of the campaigns. Each place can
// be searched a few times a day, and a few times more for gems.
class ScavengeManager {
    using LibScavengeLevel = GameConfigs::LibScavengeLevel;

public:
    static ScavengeState GetState(const LibScavengeLevel& level);
    static bool CheckScavengeLevelUnlocked(const LibScavengeLevel& level);
    static bool IsAnyLevelUnlocked();

    // Begins a new day, in which all places can be searched again, if it is time for one. To be called before the
    // player sees, searches or pays for anything. Returns whether it was time.
    static bool ResetIfDue();
    // How often the player can still search the place today. Never negative.
    static std::int32_t GetPlaysLeft(const LibScavengeLevel& level);
    // Until all places can be searched again. It is zero before the first search of a day.
    static Engine::TimeSpan TimeUntilReset();

    // Takes the energy, and gives and returns what the player has found. There must be enough energy and a play left.
    static RewardItemList Scavenge(const LibScavengeLevel& level);

    // How often the player has paid today to search a place again, and the gems that it costs next time.
    static std::int32_t GetResetCount();
    static std::int32_t GetResetCost();
    // Returns the VIP level that allows one more, or 0 if none does.
    static std::int32_t GetVipLevelForNextReset();
    // Lets the player search the place again. They must have paid.
    static void Reset(const LibScavengeLevel& level);
};

}  // namespace Qarn
