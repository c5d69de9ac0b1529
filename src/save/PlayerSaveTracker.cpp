/*
 * Keeps a player's counters, dates and one-time marks, and maps them to the keys of the save
 * document. A change is made in memory first, and modified_ then makes the owning save dirty; a
 * method that doesn't call this hook leaves its change to wait until something else makes the save
 * dirty. The attribution methods compare the present state with what they stored last, so that
 * repeated calls don't repeat events.
 */
#include "save/PlayerSaveTracker.h"

#include <algorithm>
#include <array>

#include "data/json/JsonFields.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shop/VipManager.h"

namespace Qarn {

namespace {

// SendAttributionRetention needs an exact match, so a player who stays away on day 5 gets no "D5"
// later.
constexpr std::array TrackingDays = {1, 3, 5, 7, 14, 30, 60, 90};

}  // namespace

void PlayerSaveTracker::PurchaseInfo::Fields(JsonFields& f) { f("Identifier", identifier)("Timestamp", timestamp); }

void PlayerSaveTracker::AwardedOrder::Fields(JsonFields& f) { f("OrderId", orderId)("ProductId", productId); }

// Saves are read back by these keys, some of which differ from the field names, so a key must stay
// as it is when its field is renamed.
void PlayerSaveTracker::Fields(JsonFields& f) {
    f("Kills", kills_)("Purchases", purchases_)("LatestPurchases", latestPurchases_);
    f("AwardedOrders", awardedOrders_);
    f("NextRateAppPopupShownDate", nextRateAppPopupShownDate_);
    f("NextRequestIOSNotificationPermissionDate", nextIOSPermissionDate_);
    f("NextRequestAndroidNotificationPermissionDate", nextAndroidPermissionDate_);
    f("AppRateDone", appRateDone_)("LoginIncentiveReceived", loginIncentiveReceived_);
    f("WalletLinkRewardReceived", walletLinkRewardReceived_);
    f("Summer2020OneTimeOfferResetDone", summer2020OneTimeOfferResetDone_)("ProgressMain", progressMain_);
    f("RoundId", roundId_)("MaxLevelId", maxLevelId_)("MaxLevelFunnelStep", maxFunnelId_);
    f("TotalSessionTime", totalSessionTime_)("TotalGameTime", totalGameTime_)("PurchasesFail", purchasesFail_);
    f("PurchasesError", purchasesError_)("PremiumChests", premiumChests_)("AdminGiveIAPCount", adminGiveIAPCount_);
    f("AdminCommandSeq", adminCommandSeq_)("GlobalAdminCommandSeq", globalAdminCommandSeq_);
    f.OmitEmpty("UnreadableAdminCommands", unreadableAdminCommands_);
    f("TotalPlay", totalPlay_)("TotalWon", totalWon_)("TotalLost", totalLost_)("OneTimeOffers", oneTimeOffers_);
    f("LatestMaterialRequest", latestMaterialKey_)("AppsFlyerRetention", lastRetentionCheck_);
    f.OmitEmpty("AppsFlyerVipLevel", reportedVipLevel_)("FirstInstallDate", firstInstallDate_);
    f("OfferwallTotalCredits", offerwallTotalCredits_)("FinalFriendGoldReceived", finalFriendGoldReceived_);
    f("SeenActiveOffers", seenActiveOffers_)("DevMessageSeqKey", devMessageSeq_);
}

// The reset must follow the reading: it depends on the stored mark, and the stored offers would
// otherwise fill the set again.
void PlayerSaveTracker::Load(const Json& json) {
    JsonRecord::Load(json);
    TryOneTimeOfferReset();
}

std::int32_t PlayerSaveTracker::CurrentTotalSessionTime() const {
    if (!sessionStartDate_.IsSet()) return totalSessionTime_;
    // With 3600 seconds stored and a session that began 120 seconds ago, this gives 3720. The
    // stored total doesn't change.
    return totalSessionTime_ + Engine::ToInt((Now() - sessionStartDate_).TotalSeconds());
}

std::int32_t PlayerSaveTracker::DaysSinceInstall() const {
    // Both sides are dates without a time, so an installation just before midnight counts as day 1
    // minutes later. 0 can also mean that no date is stored yet.
    return firstInstallDate_.IsSet() ? (Now().Date() - firstInstallDate_).Days() : 0;
}

void PlayerSaveTracker::PurchaseAdd(const std::string& identifier, Engine::DateTime timestamp) {
    VipManager::Change([&] { ++purchases_.GetOrAdd(identifier); });
    // Leaves 19 entries so that the new one is the 20th. A longer list is cut too: of 25 entries,
    // the oldest 6 go.
    if (latestPurchases_.size() >= LATEST_PURCHASES_BUFFER_SIZE)
        latestPurchases_.erase(latestPurchases_.begin(), latestPurchases_.end() - (LATEST_PURCHASES_BUFFER_SIZE - 1));
    PurchaseInfo& purchase = latestPurchases_.emplace_back();
    purchase.identifier = identifier;
    purchase.timestamp = timestamp;
    modified_();
}

// Appends without looking for a duplicate, so callers ask HasAwardedOrder first. Once 50 orders
// are kept, each new one pushes out the oldest.
void PlayerSaveTracker::AddAwardedOrder(const std::string& orderId, const std::string& productId) {
    if (awardedOrders_.size() >= KEPT_ORDERS) {
        awardedOrders_.erase(awardedOrders_.begin(), awardedOrders_.end() - (KEPT_ORDERS - 1));
    }
    AwardedOrder& order = awardedOrders_.emplace_back();
    order.orderId = orderId;
    order.productId = productId;
    modified_();
}

bool PlayerSaveTracker::HasAwardedOrder(std::string_view orderId) const {
    return std::ranges::count(awardedOrders_, orderId, &AwardedOrder::orderId) > 0;
}

bool PlayerSaveTracker::HasAwardedOrder(std::string_view orderId, std::string_view productId) const {
    // Both ids must match in the same entry.
    return std::ranges::any_of(awardedOrders_, [&](const AwardedOrder& order) {
        return order.orderId == orderId && order.productId == productId;
    });
}

std::int32_t PlayerSaveTracker::PurchasesTotal() const {
    std::int32_t total = 0;
    for (const auto& [identifier, count] : purchases_) total += count;
    return total;
}

void PlayerSaveTracker::AddOneTimeOffer(const std::string& offerId) {
    // A repeated offer leaves the set as it was, so the save needn't become dirty.
    if (oneTimeOffers_.Add(offerId)) modified_();
}

// Works once per save, as the mark is stored with it. If the game ends before the next save, the
// next Load simply repeats the reset.
void PlayerSaveTracker::TryOneTimeOfferReset() {
    if (summer2020OneTimeOfferResetDone_) return;
    Brimwick::Logging::Log("Resetting one-time-offers!");
    oneTimeOffers_.Clear();
    summer2020OneTimeOfferResetDone_ = true;
}

void PlayerSaveTracker::AddSeenActiveOffer(const std::string& id) {
    seenActiveOffers_.Add(id);
    modified_();
}

void PlayerSaveTracker::RemoveNonActiveOffers(const Engine::OrderedSet<std::string>& activeOffers) {
    Engine::OrderedSet<std::string> stillActive;
    for (const std::string& id : seenActiveOffers_) {
        if (activeOffers.Contains(id)) stillActive.Add(id);
    }
    // The hook isn't called: ids that come back with an older save are dropped by the next call.
    seenActiveOffers_ = std::move(stillActive);
}

void PlayerSaveTracker::SetLatestMaterialKey(const std::string& key) {
    if (key != latestMaterialKey_) Set(latestMaterialKey_, key);
}

void PlayerSaveTracker::SendAttributionRetention(const SendAttributionEvent& send) {
    const Engine::DateTime today = Now().Date();
    // A date in the future was stored while the server's clock was wrong.
    if (!firstInstallDate_.IsSet() || firstInstallDate_ > today) firstInstallDate_ = today;
    // A day counts as checked even if it has no event.
    if (lastRetentionCheck_ == today) return;
    lastRetentionCheck_ = today;
    const int days = DaysSinceInstall();
    // Installed on 1 May, the player causes "D7" on 8 May and nothing on 9 May.
    if (std::ranges::find(TrackingDays, days) != TrackingDays.end()) send("D" + std::to_string(days));
}

void PlayerSaveTracker::SendAttributionVipLevel(std::int32_t vipLevel, const SendAttributionEvent& send) {
    // A level that falls and rises again sends nothing until it passes the highest one reported.
    if (reportedVipLevel_ >= vipLevel) return;
    // From a reported level of 3, reaching 5 sends "vip_level_4" and "vip_level_5". A negative
    // stored level starts at 1.
    for (int level = std::max(reportedVipLevel_, 0) + 1; level <= vipLevel; ++level) {
        send("vip_level_" + std::to_string(level));
    }
    Set(reportedVipLevel_, vipLevel);
}

}  // namespace Qarn
