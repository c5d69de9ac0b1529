/*
 * Turns signals from the rest of the game into events for AnalyticsManager. The constructor
 * subscribes one method to each source: level-ups from the notifier, results of requests from the
 * server connection, and purchases from the shop. Each method picks the names, the values and the
 * service that gets them. The manager queues what a service can't take yet, so nothing here waits
 * for a connection.
 */
#include "analytics/AnalyticsReports.h"

#include <string>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/base/Format.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

AnalyticsReports::AnalyticsReports(GameManager& game) : game_(game), evtSlot_(GlobalNotifier::Instance()) {
    evtSlot_.SubscribeOn(this, &AnalyticsReports::ReportAvatarLevel);
    game.ApiServer()->NetworkRequestSucceeded.Add(this, &AnalyticsReports::ReportProgress);
    game.ApiServer()->NetworkRequestFailed.Add(this, &AnalyticsReports::ReportFailure);
    game.IAPManager()->Awarded.Add(this, &AnalyticsReports::ReportPurchase);
}

// Each store checks this, because phones keep the game open for days.
void AnalyticsReports::ReportProgress(NetworkRequestType succeeded) {
    if (succeeded != NetworkRequestType::Save || !AccountManager::CanChangePlayerSave()) return;
    // The tracker gets this function and calls it with names of events. It needn't know the
    // services, and whatever it sends goes to Attribution alone.
    const auto send = [this](const std::string& name) {
        game_.AnalyticsManager()->SendEvent(name, ProviderId::Attribution);
    };
    PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    tracker.SendAttributionRetention(send);
    tracker.SendAttributionVipLevel(VipManager::VipLevel(), send);
}

void AnalyticsReports::ReportAvatarLevel(const AvatarLevelUpEvent& event) {
    struct Milestone {
        std::int32_t level;
        const char* name;
        ProviderId receivers = ProviderId::Attribution;
    };
    constexpr Milestone Milestones[] = {{3, "avatar_lvl_3"},
                                        {5, "avatar_lvl_5"},
                                        {12, "avatar_lvl_12", ProviderId::All},
                                        {25, "avatar_lvl_25"},
                                        {35, "avatar_lvl_35"}};
    AnalyticsManager& analytics = *game_.AnalyticsManager();
    // A milestone is sent only if the new level equals it. Level 12 sends avatar_lvl_12 to both
    // services, level 5 sends avatar_lvl_5 to Attribution only, and level 6 sends no milestone.
    for (const auto& [level, name, receivers] : Milestones) {
        if (level == event.NewAvatarLevel()) analytics.SendEvent(name, receivers);
    }
    const PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    const Engine::TimeSpan time = tracker.TotalGameTimeSpan();
    // Unlike the milestones, this goes out for each level-up. A game time of 1 hour, 5 minutes and
    // 9 seconds is sent as 01h:05m:09s.
    analytics.SendEvent(
        "AvatarLevelUp",
        {{"AvatarLevel", std::to_string(event.NewAvatarLevel())},
         {"Day", std::to_string(tracker.DaysSinceInstall())},
         {"GameTime", Engine::Format("{0:D2}h:{1:D2}m:{2:D2}s", time.Hours(), time.Minutes(), time.Seconds())}},
        ProviderId::AnalyticsSdk);
}

// Only answers with an error are reported: without a connection, the service couldn't be reached either.
void AnalyticsReports::ReportFailure(const NetworkRequestFailure& failure) {
    if (failure.errorStatus == 0) return;
    // SendEvent checks the names of parameters but not their values, so the message may contain
    // any characters.
    game_.AnalyticsManager()->SendEvent("NetworkError", {{"ErrorMessage", failure.message}}, ProviderId::AnalyticsSdk);
}

void AnalyticsReports::ReportPurchase(const Rewardable& product) {
    // The product can be null here. The purchase is then still reported with its id, but with an
    // empty currency and price.
    const Engine::Store::Product* sold = game_.IAPManager()->GetProduct(product.productId);
    game_.AnalyticsManager()->SendEvent("af_purchase",
                                        {{"af_currency", sold ? sold->currency : ""},
                                         {"af_revenue", sold ? sold->price : ""},
                                         {"af_content_id", product.productId}},
                                        ProviderId::Attribution);
    // Special offers are also reported through their own manager, in addition to the event above.
    if (product.type == RewardableIAPType::SPECIAL_OFFER) SpecialOffersManager::ReportBought(product.offer);
}

}  // namespace Qarn
