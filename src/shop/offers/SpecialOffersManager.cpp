/*
 * Chooses limited-time offers and keeps them in the player's save, at most one per slot. Loading
 * the lobby runs ProcessOffers, while cards, materials and the churn prediction have entry points
 * of their own. These paths check that the slot is free, select content and end in FillSlot, which
 * writes the offer, the consumed item and the cooldown before it raises Offered. GiveGoods is the
 * other end: it takes the offer out of the save and hands over the rewards.
 */
#include "shop/offers/SpecialOffersManager.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "analytics/AnalyticsManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/base/Chance.h"
#include "framework/WeightedRandom.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/VipManager.h"
#include "shop/offers/MaterialSpecialOfferContentGenerator.h"
#include "shop/offers/OfferCooldown.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using Engine::TimeSpan;
using GameConfigs::LibSpecialOfferItem;

namespace {

SpecialOffersSaveData& Offers() { return PlayerSave().GetSpecialOffersSaveData(); }

// Returns when the slot can have its next offer.
Engine::DateTime CooldownEnd(SpecialOfferSlot slot) {
    // A daily offer's wait counts from the start of the day. With a cooldown of one day, an offer
    // made at 15:00 lets the next one come at midnight; in another slot it would be 15:00
    // tomorrow.
    const Engine::DateTime now = Now();
    return (slot == SpecialOfferSlot::Daily ? now.Date() : now) + LongestOfferCooldown(slot);
}

bool CanBeSold(const LibSpecialOfferItem& item) {
    // An item for real money also needs its product in the store's loaded list, so it can't be
    // offered before the store has answered.
    return !Offers().IsItemConsumed(item.id) &&
           (item.paymentMethod.type != PaymentMethodType::IAP || IAPManager::IsSold(item.paymentMethod.iapId));
}

// Unlike for other offers, the lowest avatar level isn't included.
bool FitsChurningPlayer(const LibSpecialOfferItem& item) {
    return (item.avatarLevelMin == 0 || AvatarLevel() > item.avatarLevelMin) &&
           (item.avatarLevelMax == 0 || AvatarLevel() <= item.avatarLevelMax);
}

std::vector<FuseEvolveCardIdent> CardPoolOf(const LibSpecialOfferItem& item, bool isOwnedIncluded) {
    std::vector<FuseEvolveCardIdent> cards;
    if (!item.goods.cardPool) return cards;
    for (const auto& [card, count] : item.goods.cardPool->GetValues()) {
        const bool isOwned = SavedCards().ContainsCardIdent(card);
        if (isOwnedIncluded || !isOwned) cards.push_back(card);
    }
    return cards;
}

}  // namespace

SpecialOffersManager::SpecialOffersManager(GameManager& game) : game_(game), slot_(GlobalNotifier::Instance()) {
    slot_.SubscribeOn(this, &SpecialOffersManager::HandleSceneLoaded);
}

void SpecialOffersManager::HandleSceneLoaded(const GameStateSceneLoadedEvent& event) {
    if (event.SceneName() == "Lobby" && GameManager::PlayerSave()) ProcessOffers();
}

void SpecialOffersManager::EraseExpiredOffers() {
    for (const SpecialOfferSlot slot : Engine::Enum::Values<SpecialOfferSlot>()) {
        const SpecialOfferSlotSaveData* offer = Offers().Slots().Find(slot);
        if (!offer) continue;
        // CreateSlot builds the same content as if it were offered now, so its end is the latest
        // that a valid offer can have. If it builds nothing, IsActive alone decides.
        auto latest = SpecialOffersSaveData::CreateSlot(offer->content);
        const bool isTooLong = latest && offer->expirationDate > latest->expirationDate;
        // Nothing may read offer after this line, because it points into the slots that RemoveSlot
        // changes.
        if (isTooLong || !offer->IsActive()) Offers().RemoveSlot(slot);
        // It was made while the server's clock was ahead, and would keep its slot until then. So it begins anew.
        if (isTooLong) Offers().AddSlot(slot, std::move(*latest));
    }
}

bool SpecialOffersManager::FillSlot(SpecialOfferSlot slot, std::optional<SpecialOfferContent> content) {
    // The new offer is built before the old one is touched, so missing or unusable content returns
    // false and leaves the save as it was.
    auto offer = content ? SpecialOffersSaveData::CreateSlot(std::move(*content)) : std::nullopt;
    if (!offer) return false;
    // A copy, because the offer is moved into the save below while its item is still needed.
    const LibSpecialOfferItem item = *offer->content.GetItem();
    if (Offers().Slots().Contains(slot)) Offers().RemoveSlot(slot);  // it has ended
    Offers().AddSlot(slot, std::move(*offer));
    // The item is used up when it is offered, not when it is bought: CanBeSold rejects it from now
    // on.
    if (!item.repeatable) Offers().AddConsumedItem(item.id);
    if (LongestOfferCooldown(slot) > TimeSpan()) Offers().SetSlotCooldown(slot, CooldownEnd(slot));
    Offered(slot);
    return true;
}

// --- Offers after a won battle

void SpecialOffersManager::ProcessOffers() {
    EraseExpiredOffers();
    // The flag is cleared even if no offer results, so each prompt gives one try. Expired offers
    // are erased before this check, whether or not there is a prompt.
    if (!std::exchange(PlayerSave().GetLocalPlayerSaveData().shouldPromptSpecialOffer, false)) return;
    // The first of these slots that gets an offer ends the search. The avatar slots are tried when
    // both yield none, and then both of them can be filled at once.
    if (CreateDrawnOffer(SpecialOfferSlot::Daily) || CreateDrawnOffer(SpecialOfferSlot::Progress)) return;
    CreateAvatarSlotOffer(SpecialOfferSlot::Avatar);
    CreateAvatarSlotOffer(SpecialOfferSlot::Avatar_2);
}

bool SpecialOffersManager::CreateDrawnOffer(SpecialOfferSlot slot) {
    if (Offers().IsSlotBusy(slot)) return false;
    auto items = game_.LibraryManager()->SpecialOffersData().GetItemsForSlot(slot);
    std::erase_if(items, [](const LibSpecialOfferItem* item) { return !IsItemViable(*item); });
    const LibSpecialOfferItem* item = Brimwick::WeightedRandom::Choose(items);
    return item && FillSlot(slot, SpecialOfferContent::Item(item->id));
}

bool SpecialOffersManager::IsItemViable(const LibSpecialOfferItem& item) {
    PlayerSaveData& save = PlayerSave();
    const bool fitsLevel =
        AvatarLevel() >= item.avatarLevelMin && (item.avatarLevelMax == 0 || AvatarLevel() <= item.avatarLevelMax);
    const bool fitsProgress = !item.campaignInfo || save.GetCampaignModeProgress().IsMapNodePassed(
                                                        item.campaignInfo->campaignId, item.campaignInfo->mapNodeTag);
    const bool hasPaid = save.GetPlayerTracker().PurchasesTotal() > 0;
    // For a Monetizer item the comparison needs hasPaid to be true. For a value that is neither
    // Any nor Monetizer it needs hasPaid to be false.
    const bool fitsCustomer =
        item.customer == SpecialOfferCustomer::Any || hasPaid == (item.customer == SpecialOfferCustomer::Monetizer);
    return fitsLevel && fitsProgress && fitsCustomer && CanBeSold(item);
}

bool SpecialOffersManager::CreateAvatarSlotOffer(SpecialOfferSlot slot) {
    if (Offers().IsSlotBusy(slot)) return false;
    const auto items = game_.LibraryManager()->SpecialOffersData().GetItemsForSlot(slot);
    const auto item = std::ranges::find_if(items, [](const LibSpecialOfferItem* candidate) {
        return AvatarLevel() >= candidate->avatarLevelMin && CanBeSold(*candidate);
    });
    return item != items.end() && FillSlot(slot, SpecialOfferContent::Item((*item)->id));
}

// --- Offers for what the player does

void SpecialOffersManager::ProcessCardOffer(const FuseEvolveCardIdent& card) {
    if (!Offers().IsSlotBusy(SpecialOfferSlot::Card)) FillSlot(SpecialOfferSlot::Card, SelectCardContent(card));
}

std::optional<SpecialOfferContent> SpecialOffersManager::SelectCardContent(const FuseEvolveCardIdent& card) const {
    constexpr std::int32_t FirstLevel = 5, FirstLevelWithoutUncommon = 16;
    const bool isTooCommon = card.rarity == CardRarity::COMMON ||
                             (card.rarity == CardRarity::UNCOMMON && AvatarLevel() >= FirstLevelWithoutUncommon);
    // At level 15 an uncommon card still gets an offer, from level 16 on it doesn't. Common cards
    // get none at any level.
    if (isTooCommon || AvatarLevel() < FirstLevel) return std::nullopt;
    return SpecialOfferContent::Card(card);
}

void SpecialOffersManager::TryGenerateMaterialOffer() {
    // The exchange stands first so that the request is used up even when the slot is busy.
    // Otherwise it would linger and bring an offer at some later visit.
    if (!std::exchange(shouldOfferMaterials_, false) || Offers().IsSlotBusy(SpecialOfferSlot::Material)) return;
    FillSlot(SpecialOfferSlot::Material, SelectMaterialContent(Engine::Chance::Generator()));
}

void SpecialOffersManager::TryGenerateChurningOffer() {
    const bool mayLeave = RemoteConfigManager::Instance().PredictionRemoteConfig().IsMostLikelyToChurn();
    if (!mayLeave || Offers().IsSlotBusy(SpecialOfferSlot::Churning)) return;
    const std::optional<SpecialOfferContent> content = SelectCardContentFromPool();
    if (!content || !FillSlot(SpecialOfferSlot::Churning, content)) return;
    PlayerLogEntries::Add({.command = "ProcessChurningOffer", .target1 = content->card.GetLoggingString()});
    game_.AnalyticsManager()->SendEvent("ChurnOfferShown", {{"ChurnOfferType", content->itemId}},
                                        ProviderId::AnalyticsSdk);
}

// Prefers an offer for the player's level with a card that they don't own, then one for another level, then one with a
// card that they own.
std::optional<SpecialOfferContent> SpecialOffersManager::SelectCardContentFromPool() const {
    const auto items = game_.LibraryManager()->SpecialOffersData().GetItemsForSlot(SpecialOfferSlot::Churning);
    struct Attempt {
        bool needsLevel, isOwnedIncluded;
    };
    // Each pass goes through all items before the next one loosens a condition. At level 10, an
    // item with avatarLevelMin 10 fails the first pass, but the second takes it if its pool has a
    // card that the player lacks. The third asks for the level again and accepts owned cards.
    for (const auto& [needsLevel, isOwnedIncluded] : {Attempt{true, false}, {false, false}, {true, true}}) {
        for (const LibSpecialOfferItem* item : items) {
            if (!CanBeSold(*item) || (needsLevel && !FitsChurningPlayer(*item))) continue;
            const std::vector<FuseEvolveCardIdent> cards = CardPoolOf(*item, isOwnedIncluded);
            if (cards.empty()) continue;
            // This relies on Range leaving out its upper end: with three cards, drawn is 0, 1 or
            // 2. The list can't be empty here.
            const std::int32_t drawn = Engine::Chance::Range(0, static_cast<std::int32_t>(cards.size()));
            return SpecialOfferContent::Churning(item->id, cards[drawn]);
        }
    }
    return std::nullopt;
}

// --- Buying

RewardItemList SpecialOffersManager::GiveGoods(const SpecialOfferContent& offer) {
    const auto item = offer.GetItem();
    if (!item) return {};
    const GlobalNotifier::Hold hold;
    Offers().RemoveBought("", offer);
    RewardItemList rewards = RewardsGiver::GiveRewards(item->goods.ToRewards());
    if (item->vipPoints > 0) VipManager::AddCompensationPoints(item->vipPoints);
    ReportBought(offer);
    GlobalNotifier::Instance().TriggerAndReport(SpecialOfferPurchaseSuccessEvent());
    return rewards;
}

void SpecialOffersManager::ReportBought(const SpecialOfferContent& offer) {
    if (offer.type != SpecialOfferContentType::Churning) return;
    GameManager::Instance()->AnalyticsManager()->SendEvent("ChurnOfferBought", {{"ChurnOfferType", offer.itemId}},
                                                           ProviderId::AnalyticsSdk);
}

}  // namespace Qarn
