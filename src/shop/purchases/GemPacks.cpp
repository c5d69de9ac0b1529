/*
 * Lists the gem products of the shop and answers whether gems can be had at all. HasStoreGems
 * narrows the list of GetGemPacks to what the store has loaded, and CanGetGemsInShop adds the
 * offerwall, which alone is enough even where nothing is sold for money.
 */
#include "shop/purchases/GemPacks.h"

#include <algorithm>
#include <string_view>

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "network/DefaultApiServer.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using GameConfigs::LibShopItem;

std::vector<const LibShopItem*> GetGemPacks() {
    constexpr std::string_view SoldElsewhere[] = {"qarn_2020_180days", "qarn_2020_365days"};
    std::vector<const LibShopItem*> packs;
    if (!SellsForMoney()) return packs;
    for (const LibShopItem& item : Configuration().ShopItemsData().ShopItems()) {
        const bool givesGems = item.content.type == AwardedContentType::ShopGemsItem ||
                               item.content.type == AwardedContentType::ShopGemsAnnuity;
        // Both listed ids are left out here even if their content is gems.
        if (givesGems && std::ranges::count(SoldElsewhere, item.productIdentifier) == 0) packs.push_back(&item);
    }
    return packs;
}

bool HasStoreGems() {
    return std::ranges::any_of(GetGemPacks(),
                               [](const LibShopItem* pack) { return IAPManager::IsSold(pack->productIdentifier); });
}

bool CanGetGemsInShop() { return OfferwallManager::Instance().IsOfferwallAvailable() || HasStoreGems(); }

bool SellsForMoney() {
    const DefaultApiServer* server = GameManager::Instance()->ApiServer();
    // Without a server object the answer is true, so packs are listed before there is a
    // connection.
    return !server || server->ChecksReceipts();
}

}  // namespace Qarn
