/*
 * Opens the offerwall and turns earned credits into gems in the inbox. Startup loads the offers
 * and starts a routine that calls GetCredits at intervals; Stop makes the offers unavailable, ends
 * the routine and allows a new start. Credits taken from the service wait in unpaidCredits_ under
 * the account that asked, until a call finds that account logged in.
 */
#include "shop/ads/OfferwallManager.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/scene/Component.h"
#include "engine/services/Offerwall.h"
#include "framework/Logging.h"
#include "inbox/InboxManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Offerwall, Engine::Promise;

static void Report(const char* event, AnalyticsManager::EventData data = {}) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(event, std::move(data), ProviderId::AnalyticsSdk);
}

void OfferwallManager::Startup(Engine::Component& routineHolder) {
    if (std::exchange(hasStarted_, true)) return;
    isStopped_ = false;
    Load();
    gettingCredits_ = routineHolder.StartRoutine(GetCreditsForever());
}

void OfferwallManager::Stop() {
    hasStarted_ = isLoaded_ = false;
    isStopped_ = true;
    if (gettingCredits_) gettingCredits_->Stop();
}

Promise<> OfferwallManager::Load() {
    try {
        co_await Offerwall::Instance().Load();
        // Stop may have been called during the wait; then the offers stay unavailable.
        isLoaded_ = !isStopped_;
    } catch (const std::exception& error) {
        Brimwick::Logging::LogFormat("There is no offerwall: {0}", error.what());
    }
}

Engine::Routine OfferwallManager::GetCreditsForever() {
    while (true) {
        co_await Engine::RealSeconds(300);
        co_await GetCredits();
    }
}

Promise<> OfferwallManager::ShowOfferwall() {
    if (!std::exchange(isLoaded_, false)) co_return;
    co_await Offerwall::Instance().Show();
    Report("offerwall_opened");
    co_await Load();
}

Promise<> OfferwallManager::GetCredits() {
    if (isStopped_ || !AccountManager::CanChangePlayerSave()) co_return;
    // Read before the wait, because another account may be logged in when the answer comes.
    const std::string accountId = PlayerSave().AccountId();
    try {
        const std::int32_t taken = co_await Offerwall::Instance().TakeCredits();
        unpaidCredits_.GetOrAdd(accountId) += std::max(taken, 0);
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The offerwall doesn't tell the credits: {0}", error.what());
        Report("offerwall_credits_failed", {{"offerwall_credits_failed", error.what()}});
    }
    // Checked again because the state can change during the wait. A failed request also gets here,
    // so credits kept from an earlier call can still be paid.
    if (!AccountManager::CanChangePlayerSave()) co_return;
    PlayerSaveData* save = GameManager::PlayerSave();
    // Pays the account that is logged in now and clears its amount at once. If A asked and B is
    // here when 40 credits arrive, they stay under A until a later call runs with A's save.
    const std::int32_t credits = std::exchange(unpaidCredits_.GetOrAdd(save->AccountId()), 0);
    if (credits == 0) co_return;
    const GlobalNotifier::Hold hold;
    save->GetPlayerTracker().AddOfferwallCredits(credits);
    InboxManager::AddMessage(InboxMessageType::Offerwall, {{RewardItemType::GEMS, credits, {}}});
    Report("offerwall_credits_rewarded",
           {{"offerwall_credit_amount", std::to_string(credits)},
            {"offerwall_credit_total_amount", std::to_string(save->GetPlayerTracker().OfferwallTotalCredits())}});
}

}  // namespace Qarn
