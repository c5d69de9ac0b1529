/*
 * Works out what a merchant slot offers the player from the item's configuration, the purchases
 * saved for that slot and the VIP level.
 */
#include "shop/MerchantUtils.h"

#include <algorithm>

#include "config/LibShopItemsData.h"
#include "save/PlayerSaveData.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "shop/VipManager.h"

namespace Qarn {

MerchantSlot MerchantSlot::Of(const GameConfigs::LibMerchantItem& item, std::int32_t index) {
    const std::int32_t bought = PlayerSave().GetMerchantSaveData().GetCountForSlot(index);
    MerchantSlot slot;
    slot.left = std::max(item.purchaseQuota - bought, 0);
    // With cost 50, increment 10 and 2 bought, the next one costs 70.
    slot.cost = item.cost + bought * item.costIncrement;
    // Set only if the player's VIP level opens fewer slots than the item needs; otherwise it stays
    // empty and the stock alone decides.
    if (VipManager::CurrentVip().merchantSlots < item.vipSlots) {
        slot.missingVipLevel = VipManager::LevelWith(&GameConfigs::LibVIP::merchantSlots, item.vipSlots);
    }
    return slot;
}

std::int32_t MerchantUtils::GetGeneration() { return (Now() - Constants::UnixEpochStart).Days(); }

}  // namespace Qarn
