#include "gallery/Store.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "clans/ClanEvents.h"
#include "clans/ClanRecords.h"
#include "engine/templates/FieldReader.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "shop/ads/VideoAdManager.h"
#include "shop/offers/SpecialGifts.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/purchases/Purchase.h"
#include "ui/purchases/PurchaseMessages.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Gallery {

using namespace Engine;
using namespace Qarn;

ENGINE_COMPONENT(Store);

static GameManager& Game() { return *GameManager::Instance(); }

void Store::OnStart() {
    // Without a game manager the component stays idle, since Open depends on it from its first
    // line.
    if (GameManager::Instance()) StartRoutine(Open());
}

Routine Store::Open() {
    // The order matters: ShowStatus uses the save without a null check, and AddProduct asks the
    // purchase manager for prices.
    if (!GameManager::PlayerSave()) co_await Game().LoadPlayer();
    co_await Game().IAPManager()->Start();
    for (const std::string& id : IAPManager::ProductIds(*Game().LibraryManager())) AddProduct(id);
    while (true) {
        ShowStatus();
        // The text is polled, so changes from purchases and offers show up within about half a
        // second without any events.
        co_await RealSeconds(0.5);
    }
}

void Store::AddProduct(const std::string& id) {
    const Engine::Store::Product* product = Game().IAPManager()->GetProduct(id);
    Button& button = Instantiate(button_, products_.Get());
    button.Object().SetName(id);
    // A product that the store doesn't know still gets a button, labelled "not sold".
    button.Object().GetInChildren<Label>()->SetText(id + "\n" + (product ? product->priceText : "not sold"));
    button.Clicked.Add(this, [id] { Game().IAPManager()->Purchase(id); });
}

void Store::ShowStatus() {
    PlayerSaveData* save = GameManager::PlayerSave();
    int open = 0;
    // The comparison adds 1 for an open order and 0 for another.
    for (const auto& order : StoreStandIn::LoadOrders()) open += order.state == StoreStandIn::State::Open;
    std::string text = fmt::format("Gems: {}   Gold: {}   VIP: {} ({} points)   Open orders: {}",
                                   save->GetCurrency(CurrencyType::Gems), save->GetCurrency(CurrencyType::Gold),
                                   VipManager::VipLevel(), VipManager::VipPoints(), open);
    for (const SpecialOfferSlot slot : save->GetSpecialOffersSaveData().GetActiveOffers()) {
        text += fmt::format("\nOffer: {}", Enum::Name(slot));
    }
    status_->SetText(text);
}

// --- Faults of the store

void Store::SetFault(Fault fault) {
    // Until the next payment sheet closes, a second call replaces the fault chosen before.
    auto& store = dynamic_cast<StoreStandIn&>(Engine::Store::Instance());
    store.SetPaymentSheet([&store, fault = std::move(fault)](const Engine::Store::Product& product) {
        // The inner function has its own copy of the fault, because restoring the sheet replaces
        // the outer function that holds the first one.
        return PurchaseMessages::ShowPaymentSheet(product).Then([&store, fault](bool isPaid) {
            // The usual sheet comes back even if the player cancels; then the fault is dropped.
            store.SetPaymentSheet(&PurchaseMessages::ShowPaymentSheet);
            // The fault is armed before isPaid goes back to the store, so it's in place when the
            // store continues with this purchase.
            if (isPaid) fault(store);
            return isPaid;
        });
    });
}

void Store::Fail() {
    SetFault([](StoreStandIn& store) { store.FailNext(std::runtime_error("the store has a problem")); });
}
void Store::LoseAnswer() { SetFault(&StoreStandIn::LoseNextAnswer); }
void Store::Delay() {
    SetFault([](StoreStandIn& store) { store.DelayNext(5); });
}
void Store::Repeat() { SetFault(&StoreStandIn::RepeatNext); }
// This acts on the store at once and doesn't wait for a payment.
void Store::Refund() { dynamic_cast<StoreStandIn&>(Engine::Store::Instance()).RefundLatest(); }

// --- Offers, gifts and ads

void Store::WinBattle() {
    // The flag is set first, so that it's already in the save when the offers are processed.
    GameManager::PlayerSave()->GetLocalPlayerSaveData().shouldPromptSpecialOffer = true;
    Game().SpecialOffersManager()->ProcessOffers();
}

void Store::OfferMaterials() {
    Game().SpecialOffersManager()->SetShouldGenerateMaterialSpecialOffer();
    Game().SpecialOffersManager()->TryGenerateMaterialOffer();
}

void Store::BuyOffers() {
    SpecialOffersSaveData& offers = GameManager::PlayerSave()->GetSpecialOffersSaveData();
    // Purchases for all active offers are requested in one go, with no wait between them.
    for (const SpecialOfferSlot slot : offers.GetActiveOffers()) BuySpecialOffer(offers.Slots().At(slot).content);
}

void Store::ClaimGift() {
    const auto* gift = SpecialGifts::GetSpecialGiftForDashboardBox();
    // Claiming comes before the popup, which displays what Claim returns. With no gift, nothing
    // happens.
    if (gift) ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(SpecialGifts::Claim(*gift));
}

void Store::WatchAd() { VideoAdManager::Instance().PlayAd(VideoAdType::VIDEO_CHEST); }

void Store::GetGift() {
    ClanResourceRequest request;
    request.materialKey = "amber_1";
    ClanResourceDonation donation;
    donation.playerName = "Robin";
    donation.count = 3;
    // The event carries pointers to local variables, so listeners may use them only until this
    // function returns.
    GlobalNotifier::Instance().Trigger(ClanResourceDonationsEvent(&request, {&donation}));
}

void Store::Fields(FieldReader& f) {
    f("button", button_)("products", products_)("status", status_);
    f.Operation("Fail", &Store::Fail).Operation("LoseAnswer", &Store::LoseAnswer).Operation("Delay", &Store::Delay);
    f.Operation("Repeat", &Store::Repeat).Operation("Refund", &Store::Refund).Operation("WinBattle", &Store::WinBattle);
    f.Operation("OfferMaterials", &Store::OfferMaterials).Operation("BuyOffers", &Store::BuyOffers);
    f.Operation("ClaimGift", &Store::ClaimGift).Operation("WatchAd", &Store::WatchAd);
    f.Operation("GetGift", &Store::GetGift);
}

}  // namespace Gallery
