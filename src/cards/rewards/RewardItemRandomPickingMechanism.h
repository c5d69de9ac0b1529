#pragma once

#include <optional>

#include "cards/CardRarity.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/rewards/RewardItem.h"
#include "engine/base/Random.h"

namespace Qarn {

// Draws what the player gets for a reward that leaves it to chance: a card without a rarity, or a prize.
class RewardItemRandomPickingMechanism {
public:
    // Returns any other reward unchanged. Logs an error and returns no value if there is nothing to draw, such as for a
    // card that doesn't exist.
    static std::optional<RewardItem> GetReward(const RewardItem& reward, Engine::Random& random);

    // The same for rewards of a certain type, which RewardKind names.
    static std::optional<RewardItem> DrawCard(const RewardItem& reward, Engine::Random& random);
    static std::optional<RewardItem> DrawFromSet(const RewardItem& reward, Engine::Random& random);
    static std::optional<RewardItem> DrawFromNest(const RewardItem& reward, Engine::Random& random);
    // The fewer the player has of a material, the more likely it is drawn. The one of which the player has fewest is as
    // likely as all others together; so are several if the player has equally few of them.
    static std::optional<RewardItem> DrawMissingMaterial(const RewardItem& reward, Engine::Random& random);

    // Most cards are common.
    static CardRarity GetRandomCardRarity(Engine::Random& random);
    // Draws a rarity for the card. If it doesn't exist at this one, it gets the next higher one at which it does, or
    // else the next lower one. If it exists at none, the result is an empty identity.
    static FuseEvolveCardIdent GetRandomRarityCardIdent(CardBaseId baseId, Engine::Random& random);
};

}  // namespace Qarn
