/*
 * Turns saved contents into offers of the shop and records which slots have one, which have to
 * wait, and what was seen, consumed or is being bought. A content holds little more than ids or
 * goods, and GetItem builds the full offer from it each time, which fails once the configuration
 * or card library lacks what it names. CreateSlot prepares an offer, AddSlot stores it, and
 * RemoveSlot frees the slot and forgets that it was seen. A purchase from the Churning slot goes
 * through KeepForPurchase, FindContentForPurchase and RemoveBought, in this order.
 */
#include "save/SpecialOffersSaveData.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/offers/OfferCooldown.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::DateTime;
using GameConfigs::LibSpecialOfferItem;

// --- Contents

SpecialOfferContent SpecialOfferContent::Item(std::string itemId) {
    SpecialOfferContent content;
    content.itemId = std::move(itemId);
    return content;
}

SpecialOfferContent SpecialOfferContent::Card(const FuseEvolveCardIdent& card) {
    SpecialOfferContent content;
    content.type = SpecialOfferContentType::Card;
    content.card = card;
    return content;
}

SpecialOfferContent SpecialOfferContent::Material(MaterialsCollection materials, std::int32_t tenthsOfGems) {
    SpecialOfferContent content;
    content.type = SpecialOfferContentType::Material;
    content.goods.materials = std::move(materials);
    // The division drops the remainder, so 57 tenths cost 5 gems.
    content.paymentMethod.gemsCost = tenthsOfGems / 10;
    return content;
}

SpecialOfferContent SpecialOfferContent::Churning(std::string itemId, const FuseEvolveCardIdent& card) {
    SpecialOfferContent content = Item(std::move(itemId));
    // Item leaves the default type, which has to be replaced because Fields and GetItem choose by
    // it.
    content.type = SpecialOfferContentType::Churning;
    content.card = card;
    return content;
}

void SpecialOfferContent::Fields(JsonFields& f) {
    // The type has to come first: on loading, the switch depends on the value that was just read.
    f("Type", type);
    switch (type) {
        case SpecialOfferContentType::Item:
            f("ItemId", itemId);
            break;
        case SpecialOfferContentType::Card:
            f("FuseEvolveCardId", card);
            break;
        case SpecialOfferContentType::Material:
            f("Goods", goods)("PaymentMethod", paymentMethod);
            break;
        case SpecialOfferContentType::Churning:
            f("ItemId", itemId)("FuseEvolveCardId", card);
            break;
    }
}

std::optional<LibSpecialOfferItem> SpecialOfferContent::GetItem() const {
    const GameManager& game = *GameManager::Instance();
    if (type == SpecialOfferContentType::Material) {
        return LibSpecialOfferItem::CreatMaterialSpecialOfferItem(goods, paymentMethod);
    }
    // Stays null for Item, which has no card. The last line tells Churning from Item by it.
    const FuseEvolveCardDescriptor* descriptor = nullptr;
    if (type != SpecialOfferContentType::Item) {
        descriptor = game.FuseEvolveCardLibrary()->GetCardDescriptor(card);
        if (!descriptor) {
            Brimwick::Logging::LogError("Failed to get card descriptor for card special offer item.");
            return std::nullopt;
        }
    }
    if (type == SpecialOfferContentType::Card) {
        return LibSpecialOfferItem::CreateCardSpecialOfferItem(
            *descriptor, game.LibraryManager()->MaterialData().MaterialDescriptorData());
    }
    const LibSpecialOfferItem* item = game.LibraryManager()->SpecialOffersData().GetItem(itemId);
    if (!item) return std::nullopt;
    // For Churning, the configured offer is combined with the saved card. For Item, it is returned
    // as it is.
    return descriptor ? LibSpecialOfferItem::CreateChurningSpecialOfferItem(*item, card) : *item;
}

void SpecialOfferSlotSaveData::Fields(JsonFields& f) { f("Content", content)("ExpirationDate", expirationDate); }

bool SpecialOfferSlotSaveData::IsActive() const { return expirationDate > Now(); }

// --- Offers

void SpecialOffersSaveData::Fields(JsonFields& f) {
    f("Slots", slots_)("SlotCooldowns", cooldowns_)("ConsumedItems", consumedItems_)("SeenItems", seenItems_);
    f("KeptForPurchases", keptForPurchases_);
    f("HasSeenStarterKits", hasSeenStarterKits_)("HasSeenBRELLCOINStarterKit", hasSeenTokenStarterKit_);
    bool isFromShopWithOffers = true;  // PlayerSaveData asks the document for it
    f("IsFromShopWithOffers", isFromShopWithOffers);
    if (!f.IsLoading()) return;
    // Drops loaded offers that can't be built any more. GetItem needs the game manager with its
    // configuration and card library, so these must be ready before a save with offers is loaded.
    // The loop goes over the values of the enum and not over slots_, because Remove changes that
    // map.
    for (const SpecialOfferSlot slot : Engine::Enum::Values<SpecialOfferSlot>()) {
        const SpecialOfferSlotSaveData* offer = slots_.Find(slot);
        if (!offer || offer->content.GetItem()) continue;
        slots_.Remove(slot);
        // Without this, the next offer in the slot would count as seen already.
        seenItems_.Remove(Engine::Enum::Describe(slot));
    }
}

void SpecialOffersSaveData::SetHasSeenStarterKits(bool seen) {
    hasSeenStarterKits_ = seen;
    modified_();
}

void SpecialOffersSaveData::SetHasSeenBRELLCOINStarterKit(bool seen) {
    hasSeenTokenStarterKit_ = seen;
    modified_();
}

std::optional<SpecialOfferSlotSaveData> SpecialOffersSaveData::CreateSlot(SpecialOfferContent content) {
    // Has to come before content is moved into the offer, as the duration is needed after that.
    const std::optional<LibSpecialOfferItem> item = content.GetItem();
    if (!item) return std::nullopt;
    SpecialOfferSlotSaveData offer;
    offer.content = std::move(content);
    // Saved as a point in time, so a later change of the configured duration doesn't affect an
    // offer that has begun.
    offer.expirationDate = Now() + item->expirationDuration;
    return offer;
}

void SpecialOffersSaveData::AddSlot(SpecialOfferSlot slot, SpecialOfferSlotSaveData offer) {
    slots_.Add(slot, std::move(offer));
    OnSlotChanged();
}

void SpecialOffersSaveData::RemoveSlot(SpecialOfferSlot slot) {
    // The removal itself happens in the argument of the assertion, so it would be lost if the
    // assertion were taken out.
    Logging::AssertFormat(slots_.Remove(slot), "Failed to remove special offer slot {0}.",
                          Engine::Enum::Describe(slot));
    seenItems_.Remove(Engine::Enum::Describe(slot));  // the next offer will be new
    OnSlotChanged();
    GlobalNotifier::Instance().TriggerAndReport(SpecialOfferRemovedEvent(slot));
}

void SpecialOffersSaveData::OnSlotChanged() {
    modified_();
    GlobalNotifier::Instance().TriggerAndReport(SpecialOffersSaveDataChangedEvent());
}

const SpecialOfferSlotSaveData* SpecialOffersSaveData::GetGeneratedSpecialOffer(SpecialOfferSlot slot) const {
    const SpecialOfferSlotSaveData* offer = slots_.Find(slot);
    Logging::AssertFormat(offer, "Trying to load slot {0} but cannot find any save data for it",
                          Engine::Enum::Describe(slot));
    return offer;
}

// Expiring doesn't take an offer out of slots_, so code that wants the running ones has to filter
// them through this method.
std::vector<SpecialOfferSlot> SpecialOffersSaveData::GetActiveOffers() const {
    std::vector<SpecialOfferSlot> active;
    for (const auto& [slot, offer] : slots_) {
        if (offer.IsActive()) active.push_back(slot);
    }
    return active;
}

std::int32_t SpecialOffersSaveData::GetUnseenOffersCount() const {
    std::int32_t count = 0;
    for (const SpecialOfferSlot slot : GetActiveOffers()) count += !HasSeenItem(slot);
    return count;
}

std::optional<SpecialOfferSlot> SpecialOffersSaveData::GetSpecialOfferWithMinTimeLeft() const {
    std::optional<SpecialOfferSlot> first;
    for (const SpecialOfferSlot slot : GetActiveOffers()) {
        // The comparison is strict, so of two offers that end together the earlier one in slots_
        // stays.
        if (!first || slots_.At(slot).expirationDate < slots_.At(*first).expirationDate) first = slot;
    }
    return first;
}

std::optional<SpecialOfferSlot> SpecialOffersSaveData::GetSpecialOfferForDashboardBox() const {
    std::optional<SpecialOfferSlot> first;
    bool isFirstForMoney = false;
    for (const SpecialOfferSlot slot : GetActiveOffers()) {
        const SpecialOfferSlotSaveData& offer = slots_.At(slot);
        const auto item = offer.content.GetItem();
        if (!item) continue;
        const bool isForMoney = item->paymentMethod.type == PaymentMethodType::IAP;
        // An offer for money needs a product that the store sells. One for gems can only be chosen
        // as long as no offer for money has been.
        const bool canBeShown = isForMoney ? IAPManager::IsSold(item->paymentMethod.iapId) : !isFirstForMoney;
        // The order of slots_ matters. If an offer for money that ends in 5 hours is followed by
        // one for gems that ends in 2, the first stays. The other way round the one for gems also
        // stays, because the one for money ends later.
        if (!canBeShown || (first && offer.expirationDate >= slots_.At(*first).expirationDate)) continue;
        first = slot;
        isFirstForMoney = isForMoney;
    }
    return first;
}

bool SpecialOffersSaveData::IsSlotBusy(SpecialOfferSlot slot) const {
    const DateTime* cooldown = cooldowns_.Find(slot);
    const SpecialOfferSlotSaveData* offer = slots_.Find(slot);
    // A cooldown that lasts longer was set while the server's clock was wrong.
    const bool isWaiting = cooldown && *cooldown > Now() && *cooldown <= Now() + LongestOfferCooldown(slot);
    // If the longest cooldown is 24 hours, an end 30 hours from now is ignored. An expired offer
    // doesn't make the slot busy, but is still in slots_, so a slot that isn't busy can still need
    // RemoveSlot before AddSlot.
    return isWaiting || (offer && offer->IsActive());
}

bool SpecialOffersSaveData::KeepForPurchase(const std::string& iapId) {
    const SpecialOfferSlotSaveData* offer = slots_.Find(SpecialOfferSlot::Churning);
    const auto item = offer ? offer->content.GetItem() : std::nullopt;
    if (!item || item->paymentMethod.iapId != iapId) return false;
    // The map gets its own copy, which stays when the slot is emptied or filled again.
    keptForPurchases_.Set(iapId, offer->content);
    modified_();
    return true;
}

const SpecialOfferContent* SpecialOffersSaveData::FindContentForPurchase(std::string_view iapId) const {
    // The kept content goes first, because the slot may by now have an offer for the same product
    // with another card. The pointer leads into the save and is valid only until that entry is
    // removed or replaced.
    if (const SpecialOfferContent* kept = keptForPurchases_.Find(iapId)) return kept;
    const SpecialOfferSlotSaveData* offer = slots_.Find(SpecialOfferSlot::Churning);
    const auto item = offer ? offer->content.GetItem() : std::nullopt;
    return item && item->paymentMethod.iapId == iapId ? &offer->content : nullptr;
}

void SpecialOffersSaveData::RemoveBought(std::string_view iapId, const SpecialOfferContent& content) {
    if (keptForPurchases_.Remove(iapId)) modified_();
    const auto item = content.GetItem();
    // The slot is known only through the item. If that can't be built any more, just the kept copy
    // is removed.
    const SpecialOfferSlotSaveData* offer = item ? slots_.Find(item->slot) : nullptr;
    // The slot is freed only if type, item id and card are all the same. A newer offer with the
    // same item but another card stays.
    if (offer && offer->content.IsSame(content)) RemoveSlot(item->slot);
}

void SpecialOffersSaveData::AddConsumedItem(const std::string& id) {
    Logging::AssertFormat(consumedItems_.Add(id),
                          "Trying to add consumed item already present in save data, item id {0}.", id);
}

void SpecialOffersSaveData::AddSeenItem(SpecialOfferSlot slot) {
    // The key is the described name of the slot, the same one that RemoveSlot and loading use to
    // erase the mark.
    Logging::AssertFormat(seenItems_.Add(Engine::Enum::Describe(slot)),
                          "Trying to add seen slot already present in save data, slot key {0}.",
                          Engine::Enum::Describe(slot));
}

void SpecialGiftsSaveData::Fields(JsonFields& f) { f("ClaimedItemIds", claimedItems_); }

void SpecialGiftsSaveData::AddClaimedItem(const std::string& id) {
    Logging::AssertFormat(claimedItems_.Add(id),
                          "Trying to add claimed special gift already present in save data, item id {0}.", id);
}

}  // namespace Qarn
