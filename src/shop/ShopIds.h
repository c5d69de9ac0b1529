#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The categories of the shop, in the order of its tabs.
ENGINE_ENUM(ShopCategory, std::int32_t, Undefined, Offers, Chests, Gems, ClanShop, Shards, Vip)

ENGINE_ENUM(PaymentMethodType, std::int32_t, IAP, Gems)

// The kinds of content that a purchase can give.
ENGINE_ENUM(AwardedContentType, std::int32_t, ShopGemsItem, ShopGemsAnnuity, ShopCreditsItem, ShopShardsItem)

}  // namespace Qarn
