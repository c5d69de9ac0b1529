#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/rewards/ResourceCollections.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "shop/PaymentMethod.h"
#include "shop/SpecialOfferIds.h"

namespace Qarn {
struct FuseEvolveCardDescriptor;
}

namespace Qarn::GameConfigs {

class LibMaterialDescriptorsData;

// A node of a campaign's map, which a player must have won.
struct SpecialOfferCampaignInfo final : JsonRecord {
    std::string campaignId;
    std::int32_t mapNodeTag = 0;

private:
    void Fields(JsonFields& f) override;
};

// An offer in one of the shop's slots, for a limited time.
struct LibSpecialOfferItem final : JsonRecord {
    std::string id;
    std::int32_t weight = 0;  // how likely it is chosen, compared to the others of its slot
    SpecialOfferSlot slot = SpecialOfferSlot::Daily;
    std::string titleKey;
    std::int32_t savingPercent = 0;
    bool repeatable = false;  // can come again
    Engine::TimeSpan expirationDuration;
    // Who gets the offer. 0 stands for no limit.
    std::int32_t avatarLevelMin = 0;
    std::int32_t avatarLevelMax = 0;
    std::optional<SpecialOfferCampaignInfo> campaignInfo;
    SpecialOfferCustomer customer = SpecialOfferCustomer::Any;
    PaymentMethod paymentMethod;
    std::int32_t vipPoints = 0;
    RewardBundle goods;

    std::int32_t Weight() const { return weight; }
    // An offer without goods is neither shown nor sold. One with a pool of cards gets a card from it when it is shown.
    bool HasGoods() const;

    // These create the offers that aren't in the file: what a card needs for its second rank, materials that a player
    // lacks, and a copy of an offer with a card added. There is no value if the offer would be empty.
    static std::optional<LibSpecialOfferItem> CreateCardSpecialOfferItem(const FuseEvolveCardDescriptor& card,
                                                                         const LibMaterialDescriptorsData& materials);
    static std::optional<LibSpecialOfferItem> CreatMaterialSpecialOfferItem(RewardBundle goods, PaymentMethod payment);
    static LibSpecialOfferItem CreateChurningSpecialOfferItem(LibSpecialOfferItem base,
                                                              const FuseEvolveCardIdent& card);

private:
    void Fields(JsonFields& f) override;
};

class LibSpecialOffersData final : public JsonRecord {
public:
    using Items = std::vector<const LibSpecialOfferItem*>;

    const std::vector<LibSpecialOfferItem>& GetItems() const { return items_; }
    // These leave out offers without goods.
    Items GetItemsForSlot(SpecialOfferSlot slot) const;
    Items GetItemsByPaymentType(PaymentMethodType type) const;
    // These return null if there is no such offer.
    const LibSpecialOfferItem* GetItem(std::string_view id) const;
    const LibSpecialOfferItem* GetItemForIapId(std::string_view iapId) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibSpecialOfferItem> items_;
};

// An offer that is on sale while the server says so.
struct LibTimedOffer final : JsonRecord {
    std::string packageId;
    std::string titleKey, textKey;
    std::string themeName;
    std::int32_t saveValue = 0;  // in percent
    std::int32_t buyCount = 0;   // purchases by each player
    std::int32_t vipPoints = 0;
    RewardItemList rewards;

private:
    void Fields(JsonFields& f) override;
};

// Timed offers. The store knows them by other ids, and may have several for one offer.
class LibTimedOffersData final : public JsonRecord {
public:
    std::int32_t RequiredAvatarLevel() const { return requiredAvatarLevel_; }
    const std::vector<LibTimedOffer>& GetOffers() const { return offers_; }
    // Returns null if there is no such offer.
    const LibTimedOffer* GetOfferWithPackageId(std::string_view packageId) const;
    // Logs an error and returns null if the store's id is no timed offer.
    const LibTimedOffer* GetOfferWithIapId(std::string_view iapId) const;
    // The store's ids and their offers, which may be null.
    std::vector<std::pair<std::string, const LibTimedOffer*>> GetAvailableOffers() const;
    // Returns the offer's id for that of the store, or null if there is none.
    const std::string* FindPackageId(std::string_view iapId) const { return packageIds_.Find(iapId); }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibTimedOffer> offers_;
    std::int32_t requiredAvatarLevel_ = 0;
    Engine::OrderedMap<std::string, std::string> packageIds_;  // by the store's id
};

// An offer for new players, which each can buy once.
struct LibStarterKit final : JsonRecord {
    std::string iapId;
    std::string titleKey, textKey;
    std::string themeName;
    std::int32_t savingPercent = 0;
    std::int32_t vipPoints = 0;
    RewardItemList rewards;

private:
    void Fields(JsonFields& f) override;
};

class LibStarterKitsData final : public JsonRecord {
public:
    const std::vector<LibStarterKit>& GetAllStarterKits() const { return kits_; }
    // Returns null if there is no such kit.
    const LibStarterKit* GetStarterKitWithIAPId(std::string_view iapId) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibStarterKit> kits_;
};

// A gift for players with a VIP level, while the server says so.
struct LibSpecialGift final : JsonRecord {
    std::string id;
    std::string titleKey, textKey;
    std::int32_t requiredVipLevel = 0;
    RewardItemList rewards;

private:
    void Fields(JsonFields& f) override;
};

class LibSpecialGiftsData final : public JsonRecord {
public:
    const std::vector<LibSpecialGift>& GetGifts() const { return gifts_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibSpecialGift> gifts_;
};

}  // namespace Qarn::GameConfigs
