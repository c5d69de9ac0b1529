#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The categories of the shop, in the order of its tabs.
ENGINE_ENUM(ShopCategory, std::int32_t, Undefined, Offers, Chests, Gems, ClanShop, Shards, Vip)

// The kinds of products in the device's store. Its own names for them.
ENGINE_ENUM(StoreProductType, std::int32_t, Consumable, NonConsumable, Subscription)

ENGINE_ENUM(PaymentMethodType, std::int32_t, IAP, Gems)

// The kinds of content that a purchase can give.
ENGINE_ENUM(AwardedContentType, std::int32_t, ShopGemsItem, ShopGemsAnnuity, ShopCreditsItem, ShopShardsItem)

}  // namespace Qarn
