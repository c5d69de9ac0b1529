/*
 * Filters the configured starter kits down to those with no recorded purchase whose product is in
 * the store's loaded list. The result is therefore empty until the store has answered.
 */
#include "shop/offers/StarterKits.h"

#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

std::vector<const GameConfigs::LibStarterKit*> GetAvailableStarterKits() {
    std::vector<const GameConfigs::LibStarterKit*> kits;
    for (const auto& kit : Configuration().StarterKitsData().GetAllStarterKits()) {
        const bool isBought = PlayerSave().GetPlayerTracker().PurchaseCount(kit.iapId) > 0;
        if (!isBought && IAPManager::IsSold(kit.iapId)) kits.push_back(&kit);
    }
    return kits;
}

}  // namespace Qarn
