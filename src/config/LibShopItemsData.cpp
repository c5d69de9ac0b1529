#include "config/LibShopItemsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

const LibShopItem* LibShopItemsData::FindShopGemsAnnuityShopItem(std::string_view gemsAnnuityId) const {
    for (const LibShopItem& item : items_) {
        const bool isAnnuity = item.content.type == AwardedContentType::ShopGemsAnnuity;
        if (isAnnuity && item.content.gemsAnnuityId == gemsAnnuityId) return &item;
    }
    return nullptr;
}

std::vector<const LibMerchantItem*> LibMerchantData::GetItemsForGeneration(std::int32_t generation) const {
    std::vector<const LibMerchantItem*> found;
    if (items_.empty()) return found;
    const auto& items = items_[static_cast<std::uint32_t>(generation + epochDayOffset_) % items_.size()];
    for (const LibMerchantItem& item : items) {
        if (std::cmp_less(found.size(), itemsPerGeneration_)) found.push_back(&item);
    }
    return found;
}

void LibShopItem::Fields(JsonFields& f) {
    f("ProductType", productType)("TitleKey", titleKey)("ProductIdentifier", productIdentifier);
    f("SpriteName", spriteName).Required("Content", content)("VipPoints", vipPoints);
}

void LibShopItemsData::Fields(JsonFields& f) { f("ShopItems", items_); }

void LibGemsAnnuity::Fields(JsonFields& f) { f("Id", id)("DurationDays", durationDays)("GemsPerDay", gemsPerDay); }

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
