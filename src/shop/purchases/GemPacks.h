#pragma once

#include <vector>

namespace Qarn {

namespace GameConfigs {
struct LibShopItem;
}

// Returns the packs of gems and the subscriptions that the shop shows. Some may not be sold in the player's country.
// There are none if nothing is sold for real money, as on a server of the player's own.
std::vector<const GameConfigs::LibShopItem*> GetGemPacks();

// Whether players can get gems in the shop: for money, or for the offers of partners.
bool CanGetGemsInShop();

// False on a server that sells nothing for real money. Players can't become VIPs there by themselves.
bool SellsForMoney();

}  // namespace Qarn
