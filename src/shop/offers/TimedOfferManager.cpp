/*
 * Finds the timed offers that can be bought now and remembers one for the home screen in shown_.
 * An offer needs an active schedule and purchases left; a list for buying also needs a product
 * that the store has. GetTimedOfferForDashboardBox keeps its choice while it is valid and
 * otherwise has a new one drawn.
 */
#include "shop/offers/TimedOfferManager.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "engine/base/Chance.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/offers/ScheduleManager.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using GameConfigs::LibTimedOffer;

bool TimedOfferManager::IsOnSale(const LibTimedOffer& offer) const {
    // Purchases are counted by package, so all products of one offer share the limit in buyCount.
    return game_.ScheduleManager()->FindActive(ScheduledType::TimedOfferSchedule, offer.packageId) &&
           PlayerSave().GetPlayerTracker().PurchaseCount(offer.packageId) < offer.buyCount;
}

std::vector<TimedOfferManager::SoldOffer> TimedOfferManager::GetAvailableOffers() const {
    const GameConfigs::LibTimedOffersData& configuration = game_.LibraryManager()->TimedOffersData();
    if (AvatarLevel() < configuration.RequiredAvatarLevel()) return {};
    std::vector<SoldOffer> offers;
    for (SoldOffer& sold : configuration.GetAvailableOffers()) {
        if (!sold.second || !IsOnSale(*sold.second) || !IAPManager::IsSold(sold.first)) continue;
        // If an offer has two products and the store lacks the first, the second represents it; if
        // it has both, the second is dropped.
        if (std::ranges::count(offers, sold.second, &SoldOffer::second) == 0) offers.push_back(std::move(sold));
    }
    return offers;
}

bool TimedOfferManager::IsOfferPurchasable(std::string_view packageId) const {
    return std::ranges::any_of(GetAvailableOffers(),
                               [&](const SoldOffer& sold) { return sold.second->packageId == packageId; });
}

TimedOfferManager::SoldOffer TimedOfferManager::GetTimedOfferForDashboardBox() {
    // Another player can have logged in since it was chosen.
    const bool isAllowed = AvatarLevel() >= game_.LibraryManager()->TimedOffersData().RequiredAvatarLevel();
    if (isAllowed && shown_.second && IsOnSale(*shown_.second)) return shown_;
    shown_ = {};
    return RerollRandomTimedOffer();
}

TimedOfferManager::SoldOffer TimedOfferManager::RerollRandomTimedOffer() {
    constexpr int LowestWeight = 11;  // the next offers have 12, 13 and so on
    std::vector<SoldOffer> offers = GetAvailableOffers();
    if (offers.empty()) return {};
    std::ranges::stable_sort(offers, {}, [](const SoldOffer& sold) { return sold.second->vipPoints; });
    const int count = static_cast<int>(offers.size());
    // The range is the sum of all weights. Three offers weigh 11 + 12 + 13 = 36, and a draw of 25
    // goes to 14, then 2, then -11, which selects the third.
    int remaining = Engine::Chance::Range(0, count * LowestWeight + count * (count - 1) / 2);
    std::size_t chosen = 0;
    while ((remaining -= LowestWeight + static_cast<int>(chosen)) >= 0) ++chosen;
    return shown_ = offers[chosen];
}

}  // namespace Qarn
