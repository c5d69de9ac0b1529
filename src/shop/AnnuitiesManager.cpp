/*
 * Pays out running gem annuities through the inbox and announces those that have ended. Entering
 * the lobby starts a routine that calls CheckAnnuities at an interval, and any other scene stops
 * it. Annuities whose last day was paid wait in ended_ until OfferRenewals finds their shop item
 * available. That is tried after each check and whenever the badge count of the shop's offers
 * changes.
 */
#include "shop/AnnuitiesManager.h"

#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "inbox/InboxManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using GameConfigs::LibGemsAnnuity;

AnnuitiesManager::AnnuitiesManager(GameManager& game) : game_(game), slot_(GlobalNotifier::Instance()) {
    slot_.SubscribeOn(this, &AnnuitiesManager::HandleSceneLoaded);
    // Who comes back after weeks is paid before the store has said what it sells.
    slot_.SubscribeOn(ShopOffersBadgeCountChangedEvent::Name, {this, &AnnuitiesManager::OfferRenewals});
}

void AnnuitiesManager::HandleSceneLoaded(const GameStateSceneLoadedEvent& event) {
    if (event.SceneName() == Constants::SceneNames::RELOAD) ended_.clear();  // another player may log in
    // The running routine is stopped before the pointer is replaced, so that entering the lobby
    // again doesn't leave two loops paying side by side.
    if (timer_) timer_->Stop();
    timer_ = event.SceneName() == Constants::SceneNames::LOBBY ? game_.StartRoutine(CheckForever()) : nullptr;
}

Engine::Routine AnnuitiesManager::CheckForever() {
    while (true) {
        // The first check comes at once, before any wait. If the save can't be changed at that
        // moment, the round is skipped and what is due stays due for the next one.
        if (AccountManager::CanChangePlayerSave()) CheckAnnuities();
        co_await Engine::RealSeconds(CHECK_TIMER_INTERVAL_SECONDS);
    }
}

void AnnuitiesManager::ActivateGemsAnnuity(const LibGemsAnnuity& annuity) {
    AnnuitiesSaveData& save = PlayerSave().GetAnnuitiesSaveData();
    if (save.HasGemsAnnuity(annuity.id)) {
        // A second purchase adds its days to those left: with 3 left and a duration of 30, the
        // player has 33.
        save.IncrementGemsAnnuityDaysLeft(annuity.id, annuity.durationDays);
    } else {
        save.AddGemsAnnuity(annuity.id, {annuity, Now()});
    }
}

void AnnuitiesManager::CheckAnnuities() {
    AnnuitiesSaveData& annuities = PlayerSave().GetAnnuitiesSaveData();
    const Engine::DateTime today = Today();
    for (const auto& [id, annuity] : game_.LibraryManager()->AnnuitiesData().GemsAnnuities()) {
        if (!annuities.IsGemsAnnuityDue(id, today)) continue;
        {
            const GlobalNotifier::Hold hold;
            const GemsAnnuitySaveData& subscription = *annuities.GetGemsAnnuity(id);
            // The total is read before ConsumeGemsAnnuity changes the days. That call can also end
            // the annuity, so `subscription` must not be used after it; the days left are asked
            // for by id instead.
            InboxManager::GemsDelivery delivery{.totalDays = subscription.DaysConsumed() + subscription.DaysLeft(),
                                                .length = annuity.durationDays};
            delivery.days = annuities.ConsumeGemsAnnuity(id, today);
            delivery.daysLeft = annuities.GetDaysLeft(id);
            // One message covers all days that were due: 3 days at 100 gems each give 300.
            InboxManager::AddMessage(delivery, {{RewardItemType::GEMS, delivery.days * annuity.gemsPerDay, {}}});
        }
        if (!annuities.HasGemsAnnuity(id)) ended_.push_back(&annuity);
    }
    OfferRenewals();
}

void AnnuitiesManager::OfferRenewals() {
    // The predicate also sends the event. Returning true removes the entry, so each ending is
    // announced once; the others stay for the next try.
    std::erase_if(ended_, [this](const LibGemsAnnuity* annuity) {
        if (!IsShopItemForGemsAnnuityAvailable(*annuity)) return false;
        GlobalNotifier::Instance().TriggerAndReport(GemsAnnuityEndedEvent(*annuity));
        return true;
    });
}

bool AnnuitiesManager::IsShopItemForGemsAnnuityAvailable(const LibGemsAnnuity& annuity) const {
    const auto* item = game_.LibraryManager()->ShopItemsData().FindShopGemsAnnuityShopItem(annuity.id);
    // The item must be configured, and the purchase manager must exist and know the product.
    return item && game_.IAPManager() && game_.IAPManager()->GetProduct(item->productIdentifier);
}

}  // namespace Qarn
