/*
 * Builds special offers at run time and searches the configured offers, timed offers and starter
 * kits. A generated offer is filled with goods first and is given up if none remain; the card
 * offer also gets its price from the worth of those goods. Searches by slot or payment type pass
 * over offers without goods, while a search by id doesn't. The results point into the lists held
 * here, so they last only as long as those lists stay unchanged.
 */
#include "config/LibOffersData.h"

#include <algorithm>

#include "cards/library/FuseEvolveCardDescriptor.h"
#include "cards/rewards/RewardWorth.h"
#include "config/FindBy.h"
#include "config/LibMaterialData.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

using Engine::TimeSpan;

bool LibSpecialOfferItem::HasGoods() const {
    // A card pool that isn't empty counts as goods by itself. Otherwise at least one reward must
    // have a count above 0, so a bundle whose entries are all zero counts as empty.
    const bool hasPool = goods.cardPool && !goods.cardPool->IsEmpty();
    return hasPool || std::ranges::any_of(goods.ToRewards(), [](const auto& reward) { return reward.count > 0; });
}

// Offers what the upgrade of a card from rank 1 to 2 costs, with some amounts raised, at a price
// reduced from its worth in gems. Returns no value if the card has no such cost, which is also
// logged, or if the cost comes to nothing.
std::optional<LibSpecialOfferItem> LibSpecialOfferItem::CreateCardSpecialOfferItem(
    const FuseEvolveCardDescriptor& card, const LibMaterialDescriptorsData& materials) {
    const auto cost = card.GetRank1To2UpgradeCost();
    if (!cost) {
        Brimwick::Logging::LogError("Failed to get upgrade cost for card special offer item card descriptor.");
        return {};
    }
    LibSpecialOfferItem offer;
    double worth = 0;
    // The materials are optional in a bundle, so they must exist before the loop adds to them.
    offer.goods.materials.emplace();
    for (const auto& [id, count] : cost->materials) {
        const MaterialDescriptor* material = materials.GetDescriptor(id);
        const bool isBestStone =
            material && material->materialTier == 4 && material->materialCategory == MaterialCategory::LEVEL_UP;
        // Level-up materials of tier 4 are offered tenfold: a cost of 3 becomes 30, while 3 of
        // another material stay 3.
        const std::int32_t offered = isBestStone ? count * 10 : count;
        offer.goods.materials->Add(id, offered);
        // The worth counts the offered amount, not the cost, so the price follows the tenfold
        // materials. A material without a descriptor is still offered but adds nothing to the
        // price.
        if (material) worth += WorthInGems(*material) * offered;
    }
    // Rounds up to full thousands: 1200 gives 2199 / 1000 = 2, so 2000 gold, while 1000 stays 1000
    // and 0 stays 0. The worth below uses the rounded amount.
    const std::int32_t gold = (cost->gold + 999) / 1000 * 1000;
    offer.goods.currencies.emplace().Add(CurrencyType::Gold, gold);
    worth += WorthInGems({RewardItemType::GOLD, gold, {}});
    if (!offer.HasGoods()) return {};

    offer.slot = SpecialOfferSlot::Card;
    offer.titleKey = "SHOP_SPECIAL_OFFER_RANK_UP_MATERIALS";
    offer.expirationDuration = TimeSpan::FromHours(1);
    offer.repeatable = true;
    offer.savingPercent = GeneratedOfferSaving;
    // The saving must be set before this line, as the price is computed from it.
    offer.paymentMethod = PaymentMethod(ReducedPrice(worth, offer.savingPercent));
    return offer;
}

// Wraps goods and a payment chosen by the caller in an offer that lasts four hours. The payment is
// taken as it is: the saving is only recorded beside it and doesn't change it. Returns no value if
// the bundle holds no goods.
std::optional<LibSpecialOfferItem> LibSpecialOfferItem::CreatMaterialSpecialOfferItem(RewardBundle goods,
                                                                                      PaymentMethod payment) {
    LibSpecialOfferItem offer;
    offer.slot = SpecialOfferSlot::Material;
    offer.titleKey = "SHOP_SPECIAL_OFFER_SPECIFIC_MATERIALS";
    offer.expirationDuration = TimeSpan::FromHours(4);
    offer.repeatable = true;
    offer.savingPercent = GeneratedOfferSaving;
    offer.paymentMethod = std::move(payment);
    offer.goods = std::move(goods);
    if (!offer.HasGoods()) return {};
    return offer;
}

// Works on its own copy of the base offer, so a configured offer passed in stays unchanged. The
// card is added to the goods that the base already has, and its price, title and id are kept.
LibSpecialOfferItem LibSpecialOfferItem::CreateChurningSpecialOfferItem(LibSpecialOfferItem base,
                                                                        const FuseEvolveCardIdent& card) {
    if (!base.goods.cards) base.goods.cards.emplace();
    base.goods.cards->Add(card, 1);
    return base;
}

LibSpecialOffersData::Items LibSpecialOffersData::GetItemsForSlot(SpecialOfferSlot slot) const {
    Items found;
    for (const LibSpecialOfferItem& item : items_) {
        // Offers without goods are left out, so the result may be empty even if the slot has
        // entries.
        if (item.slot == slot && item.HasGoods()) found.push_back(&item);
    }
    return found;
}

LibSpecialOffersData::Items LibSpecialOffersData::GetItemsByPaymentType(PaymentMethodType type) const {
    Items found;
    for (const LibSpecialOfferItem& item : items_) {
        if (item.paymentMethod.type == type && item.HasGoods()) found.push_back(&item);
    }
    return found;
}

const LibSpecialOfferItem* LibSpecialOffersData::GetItem(std::string_view id) const {
    return FindBy(items_, id, &LibSpecialOfferItem::id);
}

const LibSpecialOfferItem* LibSpecialOffersData::GetItemForIapId(std::string_view iapId) const {
    // Only offers paid by IAP that have goods are searched, so an empty offer isn't found here
    // although GetItem would return it. If several share an IAP id, the first one wins.
    for (const LibSpecialOfferItem* item : GetItemsByPaymentType(PaymentMethodType::IAP)) {
        if (item->paymentMethod.iapId == iapId) return item;
    }
    return nullptr;
}

const LibTimedOffer* LibTimedOffersData::GetOfferWithPackageId(std::string_view packageId) const {
    return FindBy(offers_, packageId, &LibTimedOffer::packageId);
}

const LibTimedOffer* LibTimedOffersData::GetOfferWithIapId(std::string_view iapId) const {
    // Takes two steps, from IAP id to package id and from there to the offer. Only a failure of
    // the first is logged here; a package id without an offer just gives null.
    if (const std::string* packageId = FindPackageId(iapId)) return GetOfferWithPackageId(*packageId);
    Brimwick::Logging::LogErrorFormat("Cannot find timed offer with IAP ID {0}", iapId);
    return nullptr;
}

std::vector<std::pair<std::string, const LibTimedOffer*>> LibTimedOffersData::GetAvailableOffers() const {
    std::vector<std::pair<std::string, const LibTimedOffer*>> offers;
    // There is one entry for each IAP id, so two ids that share a package give the same offer
    // twice. The pointer is null if no offer has the package id, and callers must check it.
    for (const auto& [iapId, packageId] : packageIds_) offers.emplace_back(iapId, GetOfferWithPackageId(packageId));
    return offers;
}

const LibStarterKit* LibStarterKitsData::GetStarterKitWithIAPId(std::string_view iapId) const {
    return FindBy(kits_, iapId, &LibStarterKit::iapId);
}

void SpecialOfferCampaignInfo::Fields(JsonFields& f) { f("CampaignId", campaignId)("MapNodeTag", mapNodeTag); }

void LibSpecialOfferItem::Fields(JsonFields& f) {
    f("Id", id)("Weight", weight)("Slot", slot)("TitleKey", titleKey)("SavingPercent", savingPercent);
    f("Repeatable", repeatable)("ExpirationDuration", expirationDuration);
    f("AvatarLevelMin", avatarLevelMin)("AvatarLevelMax", avatarLevelMax)("CampaignInfo", campaignInfo);
    // The payment method goes through Required, unlike the other fields of an offer.
    f("Customer", customer).Required("PaymentMethod", paymentMethod)("VipPoints", vipPoints)("Goods", goods);
}

void LibSpecialOffersData::Fields(JsonFields& f) { f("Items", items_).SortKeys(); }

void LibTimedOffer::Fields(JsonFields& f) {
    f("PackageId", packageId)("TitleKey", titleKey)("TextKey", textKey)("ThemeName", themeName);
    f("SaveValue", saveValue)("BuyCount", buyCount)("VipPoints", vipPoints)("Rewards", rewards);
}

void LibTimedOffersData::Fields(JsonFields& f) {
    // IAPMap leads from IAP ids to package ids, which must match the PackageId of an entry in
    // Offers for the lookups to find it.
    f("Offers", offers_)("RequiredAvatarLevel", requiredAvatarLevel_)("IAPMap", packageIds_).SortKeys();
}

void LibStarterKit::Fields(JsonFields& f) {
    f("IAPId", iapId)("TitleKey", titleKey)("TextKey", textKey)("ThemeName", themeName);
    f("SavingPercent", savingPercent)("VipPoints", vipPoints)("Rewards", rewards);
}

void LibStarterKitsData::Fields(JsonFields& f) { f("Kits", kits_).SortKeys(); }

void LibSpecialGift::Fields(JsonFields& f) {
    f("Id", id)("TitleKey", titleKey)("TextKey", textKey)("RequiredVipLevel", requiredVipLevel)("Rewards", rewards);
}

void LibSpecialGiftsData::Fields(JsonFields& f) { f("Gifts", gifts_).SortKeys(); }

}  // namespace Qarn::GameConfigs
