/*
 * Maps a purchase's content to JSON, with a set of fields that depends on its type.
 */
#include "shop/AwardedContent.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void AwardedContent::Fields(JsonFields& f) {
    // The type has to come first: when a record is read, the switch below relies on it to choose
    // the remaining fields.
    f("Type", type);
    switch (type) {
        case AwardedContentType::ShopGemsItem:
            f("BaseQuantity", baseQuantity)("MinorQuantity", minorQuantity)("MajorQuantity", majorQuantity);
            break;
        case AwardedContentType::ShopGemsAnnuity:
            f("GemsAmountOnPurchase", gemsAmountOnPurchase)("GemsAnnuityId", gemsAnnuityId);
            break;
        case AwardedContentType::ShopCreditsItem:
            f("BaseQuantity", baseQuantity);
            break;
        case AwardedContentType::ShopShardsItem:
            f("BaseQuantity", baseQuantity)("Stock", stock)("Rarity", rarity);
            break;
    }
}

}  // namespace Qarn
