#pragma once

#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

namespace GameConfigs {
struct LibSpecialGift;
}

// Gifts that each player can claim once, while the server says so. Some need a VIP level.
class SpecialGifts {
public:
    using LibSpecialGift = GameConfigs::LibSpecialGift;

    // Returns the gifts that the player hasn't claimed, also those that need a higher VIP level.
    static std::vector<const LibSpecialGift*> GetAvailableGifts();
    // Returns the gift that ends first of those that the player can claim. Null if there is none.
    static const LibSpecialGift* GetSpecialGiftForDashboardBox();
    // Gives the gift to the player and returns what they got: nothing if they may not claim it.
    static RewardItemList Claim(std::string_view id);

private:
    static bool CanClaim(const LibSpecialGift& gift);
};

}  // namespace Qarn
