#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

struct ClanQuestsSetupSeasonExchangeItem;
namespace GameConfigs {
struct LibShopItem;
}

// One of the clan shop's goods, as the player can buy it now.
struct ClanShopOffer {
    std::int32_t cost = 0;             // of the next one, in clan credits
    std::optional<std::int32_t> left;  // how often it can still be bought this season; none for any number

    bool IsForSale() const { return !left || *left > 0; }

    static ClanShopOffer Of(const ClanQuestsSetupSeasonExchangeItem& item);
};

class ClanShop {
public:
    // Gives the player the item, and counts it. The caller takes the price in the same step.
    static RewardItemList Give(const ClanQuestsSetupSeasonExchangeItem& item);
    // The player wants the item. If they can't have it now, the reason goes into their log.
    static void LogIfRefused(const ClanQuestsSetupSeasonExchangeItem& item);
    // The packs of credits for real money, also those that the store doesn't have.
    static std::vector<const GameConfigs::LibShopItem*> GetCreditPacks();
    // When a new season runs, credits of the last one become gold. Who still has a board of that season is asked,
    // because it can have rewards.
    static void ExchangeOldCredits();
    // The player has entered the shop: they know that the clan has a new board, and new goods for it.
    static void MarkSeen();
    // Whether the shop has a page for the clan's goods.
    static bool IsAvailable();
};

}  // namespace Qarn
