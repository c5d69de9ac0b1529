#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "cards/ChestId.h"
#include "cards/rewards/RewardItem.h"

namespace Qarn {

// Opens the player's chests. The chests, their rewards, the exchange of duplicates and the wait for the next chest are
// one change of the save, so that a game that ends at any moment loses and doubles nothing. Screens only show it.
class ChestOpener {
public:
    struct Loot {
        RewardItemList rewards = {};    // in the order of the chests
        RewardItemList exchanged = {};  // what duplicates were exchanged for, each kind once
    };
    // Opens chests that give one reward each: at most `count`, and as many as the player has.
    static Loot Open(ChestId id, std::int32_t count);

    // All that is in the player's next chest, of which the player may take some.
    struct Choice {
        ChestId id = ChestId::UNDEFINED;
        std::int32_t seed = 0;
        std::size_t picks = 0;
        RewardItemList rewards = {};
    };
    static Choice Show(ChestId id);
    // Opens that chest and gives these of its rewards. Gives nothing if the player doesn't have the chest any more, for
    // example because it was opened on another device, or if the number of rewards is wrong.
    static Loot Take(const Choice& choice, const std::vector<std::size_t>& picked);

private:
    static Loot Give(ChestId id, std::int32_t count, const RewardItemList& rewards);
};

}  // namespace Qarn
