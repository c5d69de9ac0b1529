/*
 * Brings special offers, gifts, timed offers and starter kits into one form that the shop can
 * show. The overloads of Of copy what a tile needs from the save, the configuration and the
 * schedules, and GetAll joins the results in the shop's order. A ShopOffer is therefore a
 * snapshot, and FindCurrent builds the list again to learn whether it still holds. What the player
 * has seen is kept in the save, not in the offer.
 */
#include "shop/offers/ShopOffer.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/VipManager.h"
#include "shop/offers/ScheduleManager.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/offers/StarterKits.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/purchases/GemPacks.h"

namespace Qarn {

namespace {

SpecialOffersSaveData& SpecialOffers() { return PlayerSave().GetSpecialOffersSaveData(); }
PlayerSaveTracker& Tracker() { return PlayerSave().GetPlayerTracker(); }

// Gives a date that isn't set if nothing with this id is active now. For gifts, Of takes that as a
// sign that the gift isn't there.
Engine::DateTime EndOf(ScheduledType type, std::string_view id) {
    const ScheduledEntity* schedule = GameManager::Instance()->ScheduleManager()->FindActive(type, id);
    return schedule ? schedule->endDate : Engine::DateTime();
}

bool IsForNextRank(const RewardItem& item) {
    const MaterialDescriptor* material = FindMaterial(item);
    return material && material->materialCategory == MaterialCategory::EVOLVE;
}

// What is most precious comes first: cards, chests, gems and gold, then materials for a card's next rank, and then
// those of which there are most.
RewardItemList SortedGoods(RewardItemList goods) {
    constexpr RewardItemType Order[] = {RewardItemType::CARD, RewardItemType::CHEST, RewardItemType::GEMS,
                                        RewardItemType::GOLD};
    // Compares place in Order, then next-rank materials, then amount. Types missing from Order
    // share the place after gold, and false sorts before true. So 5 evolve materials, (4, false,
    // -5), come before 900 others, (4, true, -900), and these before 20, (4, true, -20). Cards,
    // chests, gems and gold get 0 as their amount, and the stable sort leaves equal ones in their
    // given order.
    std::ranges::stable_sort(goods, {}, [&](const RewardItem& item) {
        const bool isMaterial = item.type == RewardItemType::MATERIAL;
        return std::tuple(std::ranges::find(Order, item.type), !IsForNextRank(item), isMaterial ? -item.count : 0);
    });
    return goods;
}

// Sets only the store's product; the other fields keep the defaults of PaymentMethod.
PaymentMethod StorePayment(const std::string& productId) {
    PaymentMethod payment;
    payment.iapId = productId;
    return payment;
}

}  // namespace

std::optional<ShopOffer> ShopOffer::Of(SpecialOfferSlot slot) {
    const SpecialOfferSlotSaveData* offer = SpecialOffers().Slots().Find(slot);
    const auto item = offer && offer->IsActive() ? offer->content.GetItem() : std::nullopt;
    // An item exists only if the slot was found and is active, so offer can't be null below this
    // line. Offers paid through the store are left out where nothing is sold for money, while
    // those with another payment stay.
    if (!item || (item->paymentMethod.type == PaymentMethodType::IAP && !SellsForMoney())) return std::nullopt;
    return ShopOffer{.type = OfferType::SpecialOffer,
                     .id = std::string(Engine::Enum::Name(slot)),
                     .titleKey = "SHOP_SPECIAL_OFFER",
                     .textKey = item->titleKey,
                     .theme = "purple",
                     .rewards = SortedGoods(item->goods.ToRewards()),
                     .payment = item->paymentMethod,
                     .savingPercent = item->savingPercent,
                     .vipPoints = item->vipPoints,
                     .endDate = offer->expirationDate,
                     .slot = slot,
                     .content = offer->content};
}

std::optional<ShopOffer> ShopOffer::Of(const GameConfigs::LibSpecialGift& gift) {
    const Engine::DateTime end = EndOf(ScheduledType::SpecialGiftSchedule, gift.id);
    if (!end.IsSet() || PlayerSave().GetSpecialGiftsSaveData().IsItemClaimed(gift.id)) return {};
    // A gift above the player's VIP level is still shown where the shop sells for money, and left
    // out where it doesn't.
    if (VipManager::VipLevel() < gift.requiredVipLevel && !SellsForMoney()) return {};
    return ShopOffer{.type = OfferType::SpecialGift,
                     .id = gift.id,
                     .titleKey = gift.titleKey,
                     .textKey = gift.textKey,
                     .theme = "green",
                     .rewards = gift.rewards,
                     .requiredVipLevel = gift.requiredVipLevel,
                     .endDate = end};
}

ShopOffer ShopOffer::Of(const std::string& productId, const GameConfigs::LibTimedOffer& offer) {
    // Purchases are counted by package, although the offer's id and payment use the store's
    // product. With a buyCount of 3 and 1 purchase, the stock is 2. A sold-out offer would also
    // get 0, which means unlimited in ShopOffer, so pass only offers that can still be bought.
    const std::int32_t left = offer.buyCount - Tracker().PurchaseCount(offer.packageId);
    return {.type = OfferType::TimedOffer,
            .id = productId,
            .titleKey = offer.titleKey,
            .textKey = offer.textKey,
            .theme = offer.themeName,
            .rewards = offer.rewards,
            .payment = StorePayment(productId),
            .savingPercent = offer.saveValue,
            .vipPoints = offer.vipPoints,
            .stock = offer.buyCount > 0 ? left : 0,
            .endDate = EndOf(ScheduledType::TimedOfferSchedule, offer.packageId)};
}

// Leaves endDate unset, since a kit isn't tied to a schedule here.
ShopOffer ShopOffer::Of(const GameConfigs::LibStarterKit& kit) {
    return {.type = OfferType::StarterKit,
            .id = kit.iapId,
            .titleKey = kit.titleKey,
            .textKey = kit.textKey,
            .theme = kit.themeName,
            .rewards = kit.rewards,
            .payment = StorePayment(kit.iapId),
            .savingPercent = kit.savingPercent,
            .vipPoints = kit.vipPoints};
}

std::vector<ShopOffer> ShopOffer::GetAll() {
    std::vector<ShopOffer> offers;
    for (const auto* gift : SpecialGifts::GetAvailableGifts()) {
        // This overload and the one for slots can decline, so their results are tested. For gifts
        // it adds the rule about VIP levels, which GetAvailableGifts doesn't apply.
        if (auto offer = Of(*gift)) offers.push_back(std::move(*offer));
    }
    for (const auto& [productId, offer] : GameManager::Instance()->TimedOfferManager()->GetAvailableOffers()) {
        offers.push_back(Of(productId, *offer));
    }
    for (const SpecialOfferSlot slot : SpecialOffers().GetActiveOffers()) {
        if (auto offer = Of(slot)) offers.push_back(std::move(*offer));
    }
    for (const auto* kit : GetAvailableStarterKits()) offers.push_back(Of(*kit));
    return offers;
}

std::optional<ShopOffer> ShopOffer::FindCurrent() const {
    std::vector<ShopOffer> offers = GetAll();
    // Compares type, id and content, so the result may differ from this offer in stock or end
    // date. Use the returned one for current values.
    const auto found = std::ranges::find_if(offers, [this](const ShopOffer& offer) { return IsSame(offer); });
    return found == offers.end() ? std::nullopt : std::optional(std::move(*found));
}

// An offer that ended 30 seconds ago gives zero, not minus 30 seconds.
Engine::TimeSpan ShopOffer::TimeLeft() const { return std::max(endDate - Now(), Engine::TimeSpan()); }

bool ShopOffer::HasBeenSeen() const {
    switch (type) {
        case OfferType::SpecialOffer:
            return SpecialOffers().HasSeenItem(slot);
        case OfferType::TimedOffer:
            return Tracker().HasSeenOffer(id);
        case OfferType::StarterKit:
            // All starter kits share one flag, so seeing one marks them all.
            return SpecialOffers().HasSeenStarterKits();
        default:
            // With a required level of 3, a player of level 2 has nothing to take, so the gift
            // counts as seen. From level 3 on it counts as unseen while it is in the list.
            return VipManager::VipLevel() < requiredVipLevel;  // a gift that can be taken isn't forgotten
    }
}

void ShopOffer::MarkSeen() const {
    // Gifts have no mark in the save, because HasBeenSeen works theirs out from the VIP level.
    // Leaving early for offers already seen also keeps the event below from being sent without a
    // change.
    if (type == OfferType::SpecialGift || HasBeenSeen() || !AccountManager::CanChangePlayerSave()) return;
    if (type == OfferType::SpecialOffer) SpecialOffers().AddSeenItem(slot);
    if (type == OfferType::TimedOffer) Tracker().AddSeenActiveOffer(id);
    if (type == OfferType::StarterKit) SpecialOffers().SetHasSeenStarterKits(true);
    GlobalNotifier::Instance().TriggerAndReport(ShopOffersBadgeCountChangedEvent());
}

}  // namespace Qarn
