/*
 * Names the JSON keys of the shop, annuity and merchant records, and answers a few questions about
 * them once they are filled. The lookups hand out pointers into the records' own vectors, so these
 * stay valid only while the vectors aren't refilled.
 */
#include "config/LibShopItemsData.h"

#include <algorithm>

#include "data/json/JsonFields.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

// Takes the first item in file order that matches. The pointer leads into items_, and the caller
// doesn't own it.
const LibShopItem* LibShopItemsData::FindShopGemsAnnuityShopItem(std::string_view gemsAnnuityId) const {
    const auto isSought = [&](const LibShopItem& item) {
        // The type is compared too, so an item of another kind doesn't match even if its annuity
        // id is the same.
        return item.content.type == AwardedContentType::ShopGemsAnnuity && item.content.gemsAnnuityId == gemsAnnuityId;
    };
    const auto found = std::ranges::find_if(items_, isSought);
    if (found == items_.end()) return nullptr;
    // The search goes on behind the first match, so the condition fails exactly if a second item
    // sells the same annuity.
    Brimwick::Logging::AssertFormat(
        std::none_of(found + 1, items_.end(), isSought),
        "Unexpected count of found shop items when finding gems annuity shop item, gems annuity id {0}.",
        gemsAnnuityId);
    return &*found;
}

// The lists take turns by day. With 3 lists and an offset of 1, day 20000 gives 20001 % 3 = 0, the
// first list, and day 20001 the second.
std::vector<const LibMerchantItem*> LibMerchantData::GetItemsForGeneration(std::int32_t generation) const {
    std::vector<const LibMerchantItem*> found;
    // Without lists the remainder below would be a division by zero.
    if (items_.empty()) return found;
    // The cast to unsigned keeps the index within the vector even if the sum is negative.
    const auto& items = items_[static_cast<std::uint32_t>(generation + epochDayOffset_) % items_.size()];
    for (const LibMerchantItem& item : items) {
        // cmp_less compares by value although one side is signed: a negative limit gives no items,
        // where a plain < would turn it into a huge one.
        if (std::cmp_less(found.size(), itemsPerGeneration_)) found.push_back(&item);
    }
    return found;
}

// Compares prices per piece with the dearest offer of the same goods in the same currency, on
// whatever day. If 20 pieces cost 300 here (15 each) and 5 cost 100 elsewhere (20 each), the
// result is 100 * (1 - 15 / 20) = 25.
std::int32_t LibMerchantData::DiscountOf(const LibMerchantItem& item) const {
    const auto priceOfOne = [](const LibMerchantItem& sold) {
        // A count below 1 is taken as 1, so the division is never by zero.
        return static_cast<float>(sold.cost) / static_cast<float>(std::max(sold.reward.count, 1));
    };
    const float price = priceOfOne(item);
    // Starting from the item's own price means that usual can't be lower than price. So the
    // discount isn't negative, and it is 0 if no other offer is dearer.
    float usual = price;
    for (const auto& items : items_) {
        for (const LibMerchantItem& other : items) {
            const bool isSame = other.reward.type == item.reward.type && other.reward.id == item.reward.id;
            if (isSame && other.currencyType == item.currencyType) usual = std::max(usual, priceOfOne(other));
        }
    }
    // Goods that are free in each list would give 0 / 0, so they have no discount.
    return usual > 0 ? Engine::ToInt(Engine::RoundAway(100 * (1 - price / usual))) : 0;
}

void LibShopItem::Fields(JsonFields& f) {
    f("ProductType", productType)("TitleKey", titleKey)("ProductIdentifier", productIdentifier);
    f("SpriteName", spriteName).Required("Content", content)("VipPoints", vipPoints);
}

void LibShopItemsData::Fields(JsonFields& f) { f("ShopItems", items_); }

void LibGemsAnnuity::Fields(JsonFields& f) {
    f("Id", id)("DurationDays", durationDays)("GemsPerDay", gemsPerDay);
    // Runs after the keys are read, so it sees the value from the file. The field starts at 0, so
    // a duration that was never set is refused too.
    if (durationDays < 1) throw JsonError("DurationDays: a subscription without a day");
}

void LibAnnuitiesData::Fields(JsonFields& f) { f("GemsAnnuities", annuities_); }

void LibMerchantItem::Fields(JsonFields& f) {
    f("VipSlots", vipSlots)("CurrencyType", currencyType)("Cost", cost)("CostIncrement", costIncrement);
    f("PurchaseQuota", purchaseQuota).Required("Reward", reward);
}

void LibMerchantData::Fields(JsonFields& f) {
    f("Items", items_)("RequiredAvatarLevel", requiredAvatarLevel_)("EpochDayOffset", epochDayOffset_);
    f("ItemsPerGeneration", itemsPerGeneration_).SortKeys();
}

}  // namespace Qarn::GameConfigs
