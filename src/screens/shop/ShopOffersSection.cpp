/*
 * Fills the offers page with a tile for each entry of ShopOffer::GetAll, then one for the wallet
 * offer if it is available. Refresh rebuilds the tiles and scrolls back to the start, while
 * Redraw, run by events and once a second, rebuilds them only if the list differs from what they
 * show. items_ keeps the offer tiles in list order, which Redraw relies on for its comparison.
 * OnUpdate marks offers as seen once they are in view.
 */
#include "screens/shop/ShopOffersSection.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/WalletOfferItemController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/offers/WalletOffer.h"
#include "shop/purchases/GemPacks.h"
#include "ui/kit/EachSecond.h"
#include "ui/purchases/ShopOfferItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ShopOffersSection);

// When offers come, go or are seen. Those that end by themselves are looked for each second.
static constexpr std::string_view ChangeEvents[] = {
    PurchaseSuccessEvent::Name,           SpecialOffersSaveDataChangedEvent::Name,
    SpecialGiftClaimedEvent::Name,        StarterKitPurchaseSuccessEvent::Name,
    TimedOfferPurchaseSuccessEvent::Name, ShopOffersBadgeCountChangedEvent::Name,
};

void ShopOffersSection::OnCreate() {
    MenuSection::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const std::string_view event : ChangeEvents) evtSlot_.SubscribeOn(event, {this, &ShopOffersSection::Redraw});
    UI::EachSecond(*this, [this] { Redraw(); });
}

int ShopOffersSection::CountBadge() const { return BadgeUtils::GetOffersBadgeCount(); }

// Offers that come back are new again. Before the store has answered, it isn't known which have ended.
static void ForgetEndedOffers() {
    if (!AccountManager::CanChangePlayerSave() || !HasStoreGems()) return;
    Engine::OrderedSet<std::string> active;
    // An id missing from this set counts as ended, so it may only be filled from a complete list
    // of offers.
    for (const auto& [id, offer] : GameManager::Instance()->TimedOfferManager()->GetAvailableOffers()) active.Add(id);
    PlayerSave().GetPlayerTracker().RemoveNonActiveOffers(active);
}

void ShopOffersSection::Refresh() {
    ForgetEndedOffers();
    PopulateItems();
    ItemsScrollView().SetPosition({0, 0});
}

void ShopOffersSection::PopulateItems() {
    RecycleItems();
    for (const ShopOffer& offer : ShopOffer::GetAll()) {
        // Of several offers, one is larger.
        const char* tile = items_.empty() ? "screens/Shop/FirstOffer" : "ui/ShopOffer";
        // items_ is empty only on the first pass, as RecycleItems has cleared it and each pass
        // adds a tile. Three offers thus give one FirstOffer and two ShopOffer tiles.
        auto& item = *Instantiate(Engine::Template::Require(tile), &ItemsParent()).GetInChildren<ShopOfferItemView>();
        item.Init(offer);
        items_.push_back(&item);
    }
    // The wallet tile is no ShopOfferItemView and stays out of items_, so the check for an empty
    // page has to ask for both.
    const bool hasWalletOffer = IsWalletOfferAvailable();
    if (hasWalletOffer) {
        Instantiate(Engine::Template::Require("screens/Shop/WalletOffer"), &ItemsParent())
            .Require<WalletOfferItemController>()
            .Init();
    }
    Part("NoOffers").SetActive(items_.empty() && !hasWalletOffer);
    Engine::Layout::ArrangeNow(Object());  // else all would be in view, and seen
}

void ShopOffersSection::RecycleItems() {
    Brimwick::Extensions::DestroyChildrenImmediate(ItemsParent());
    // The pointers must go together with the tiles, or MarkSeen would read destroyed ones at the
    // next update.
    items_.clear();
}

// Builds the page anew only if it has other offers than before.
void ShopOffersSection::Redraw() {
    // The badge is updated even while the page is hidden, so this comes before the test for an
    // inactive object.
    BadgeChanged();
    if (!Object().IsActive()) return;
    const auto isSame = [](const ShopOffer& offer, const ShopOfferItemView* item) {
        return offer.IsSame(item->Offer()) && offer.stock == item->Offer().stock;
    };
    // Length and order count too. If the stock of an offer falls from 3 to 2, the page is rebuilt
    // although IsSame may still hold.
    if (!std::ranges::equal(ShopOffer::GetAll(), items_, isSame)) PopulateItems();
}

void ShopOffersSection::OnUpdate(float dt) {
    MenuSection::OnUpdate(dt);
    MarkSeen();
}

// An offer counts as seen when its middle is in the row.
void ShopOffersSection::MarkSeen() {
    const auto isInView = [this](const Engine::SceneObject& item) {
        return ItemsScrollView().Viewport().ContainsPoint(Engine::Vec2(item.Position()));
    };
    std::vector<ShopOffer> seen;  // marking one can change the row
    for (const ShopOfferItemView* item : items_) {
        if (!item->Offer().HasBeenSeen() && isInView(item->Object())) seen.push_back(item->Offer());
    }
    // These are copies, so they stay valid even if a rebuild destroys the tiles and clears items_
    // during the loop.
    for (const ShopOffer& offer : seen) offer.MarkSeen();
    // Looked up only after the loop, because a rebuild there would have replaced the tile.
    const Engine::SceneObject* wallet = ItemsParent().Find("WalletOffer");
    if (wallet && isInView(*wallet)) MarkWalletOfferSeen();
}

void ShopOffersSection::FocusOnItem(OfferType type) {
    const auto item = std::ranges::find(items_, type, [](auto* shown) { return shown->Offer().type; });
    if (item != items_.end()) FocusOn((*item)->Object().GetRectTransform());
}

}  // namespace Qarn
