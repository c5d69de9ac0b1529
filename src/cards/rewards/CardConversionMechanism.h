#pragma once

#include "cards/rewards/RewardItem.h"

namespace Qarn {

struct FuseEvolveCardDescriptor;

// Says what the player gets for a duplicate of a card.
class CardConversionMechanism {
public:
    // Returns the card's own materials, then the rewards that all cards of its rarity bring.
    static RewardItemList GetCardConversionRewards(const FuseEvolveCardDescriptor& card);
};

}  // namespace Qarn
