#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// In the order of the shop's tabs.
ENGINE_ENUM(ShopCategory, std::int32_t, Undefined, Offers, Chests, Gems, ClanShop, Shards, Vip)

ENGINE_ENUM(PaymentMethodType, std::int32_t, IAP, Gems)

// What the player has bought and gets.
ENGINE_ENUM(AwardedContentType, std::int32_t, ShopGemsItem, ShopGemsAnnuity, ShopCreditsItem, ShopShardsItem)

}  // namespace Qarn
