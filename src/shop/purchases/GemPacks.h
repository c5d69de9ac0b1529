#pragma once

#include <vector>

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// Returns the packs of gems and the subscriptions that the shop shows, also those that the device's store doesn't have.
// There are none on a server that sells nothing for real money.
std::vector<const GameConfigs::LibShopItem*> GetGemPacks();

// Whether the store has any of them. False until it has answered.
bool HasStoreGems();

// Whether players can get gems in the shop now: for money, or for the offers of partners.
bool CanGetGemsInShop();

// False on a server that sells nothing for real money. Players can't become VIPs there by themselves.
bool SellsForMoney();

}  // namespace Qarn
