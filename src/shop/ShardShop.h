#pragma once

#include <cstdint>
#include <string_view>

#include "cards/CardRarity.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/rewards/RewardItem.h"

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// What players can do with the shards of an assault: forge its cards, buy what is missing, and exchange what is left
// when it is over. Whatever takes and gives something is one change of the player's save.
class ShardShop {
public:
    // The shards that a card takes.
    static std::int32_t ForgeCost();
    // Forges a card from its shards. Returns false, and changes nothing, if the player has too few.
    static bool Forge(const FuseEvolveCardIdent& card);
    // How many cards of the rarity the player has forged in the assault that the shards belong to.
    static std::int32_t GetForgedCount(CardRarity rarity);

    // Shards for gems. While the assault runs, there are some packs each day, and each costs more than the one before.
    // Until the shop closes, players can then buy once what is missing for a card.
    struct GemOffer {
        CardRarity rarity = CardRarity::UNDEFINED;
        bool isDaily = false;
        std::int32_t shards = 0, gems = 0;
        std::int32_t left = 0, total = 0;      // how often it can be bought; a total of 0 means that there is no offer
        std::int32_t requiredAvatarLevel = 0;  // if the player hasn't reached it, and so has no offer yet
    };
    static GemOffer GetGemOffer(CardRarity rarity);
    // To be called when the player has paid for the offer.
    static void GiveGemOffer(const GemOffer& offer);

    // Whether a card's badge asks the player to look, after the assault and before the shop closes: there are shards to
    // use, or the missing ones can still be bought.
    static bool HasBadge(CardRarity rarity);

    // Shards for real money. An assault has only some packs of each kind.
    static std::int32_t GetPacksLeft(const GameConfigs::LibShopItem& pack);
    // To be called when the player gets one. So a purchase that is cancelled or fails uses none up.
    static void CountPack(std::string_view productId);

    // Whether the assault is over to which the player's shards belong. What makes a card has to be forged first.
    static bool CanConvert(CardRarity rarity);
    // What the player gets for all shards of the card's rarity: as much of the price of a duplicate as they are of the
    // card.
    static RewardItemList GetConversionRewards(const FuseEvolveCardIdent& card);
    // Takes these shards and gives the rewards.
    static RewardItemList Convert(const FuseEvolveCardIdent& card);
};

}  // namespace Qarn
