#pragma once

#include <cstdint>
#include <string>

#include "cards/CardRarity.h"
#include "data/json/JsonRecord.h"
#include "shop/ShopIds.h"

namespace Qarn {

// What a purchase in the shop gives. Each type has only some of the fields.
struct AwardedContent final : JsonRecord {
    AwardedContentType type = AwardedContentType::ShopGemsItem;
    std::int32_t baseQuantity = 0;  // gems, clan credits or shards

    // ShopGemsItem: gems for the first purchase of this pack, and for the first of any pack.
    std::int32_t minorQuantity = 0;
    std::int32_t majorQuantity = 0;

    // ShopGemsAnnuity: gems at once, and the annuity that pays from then on.
    std::int32_t gemsAmountOnPurchase = 0;
    std::string gemsAnnuityId;

    // ShopShardsItem: how often it can be bought, and the rarity of the cards that the shards are for.
    std::int32_t stock = 0;
    CardRarity rarity = CardRarity::UNDEFINED;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
