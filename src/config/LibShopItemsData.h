#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "cards/CurrencyType.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "shop/AwardedContent.h"

namespace Qarn::GameConfigs {

// An item that is sold through the device's store.
struct LibShopItem final : JsonRecord {
    StoreProductType productType = StoreProductType::Consumable;  // unused: the store knows it
    std::string titleKey;
    std::string productIdentifier;
    std::string spriteName;
    AwardedContent content;
    std::int32_t vipPoints = 0;

private:
    void Fields(JsonFields& f) override;
};

class LibShopItemsData final : public JsonRecord {
public:
    const std::vector<LibShopItem>& ShopItems() const { return items_; }
    // The item that sells this annuity. Returns null if there is none.
    const LibShopItem* FindShopGemsAnnuityShopItem(std::string_view gemsAnnuityId) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibShopItem> items_;
};

// Pays gems each day for some days.
struct LibGemsAnnuity final : JsonRecord {
    std::string id;
    std::int32_t durationDays = 0;
    std::int32_t gemsPerDay = 0;

private:
    void Fields(JsonFields& f) override;
};

class LibAnnuitiesData final : public JsonRecord {
public:
    const Engine::OrderedMap<std::string, LibGemsAnnuity>& GemsAnnuities() const { return annuities_; }
    // Returns null if there is no such annuity.
    const LibGemsAnnuity* GetGemsAnnuity(std::string_view id) const { return annuities_.Find(id); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<std::string, LibGemsAnnuity> annuities_;
};

struct LibMerchantItem final : JsonRecord {
    std::int32_t vipSlots = 0;  // merchant slots that the player's VIP level must have
    CurrencyType currencyType = CurrencyType::Gold;
    std::int32_t cost = 0;
    std::int32_t costIncrement = 0;  // each further purchase of the day costs so much more
    std::int32_t purchaseQuota = 0;  // purchases in a day
    RewardItem reward;

private:
    void Fields(JsonFields& f) override;
};

// The merchant, who has other goods each day.
class LibMerchantData final : public JsonRecord {
public:
    std::int32_t RequiredAvatarLevel() const { return requiredAvatarLevel_; }
    std::int32_t ItemsPerGeneration() const { return itemsPerGeneration_; }
    // The goods of a day, which is counted from 1970.
    std::vector<const LibMerchantItem*> GetItemsForGeneration(std::int32_t generation) const;
    // How much cheaper an item is than the same goods on other days, in percent.
    std::int32_t DiscountOf(const LibMerchantItem& item) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<std::vector<LibMerchantItem>> items_;  // one list after the other is on sale
    std::int32_t requiredAvatarLevel_ = 0;
    std::int32_t epochDayOffset_ = 0;
    std::int32_t itemsPerGeneration_ = 0;
};

}  // namespace Qarn::GameConfigs
