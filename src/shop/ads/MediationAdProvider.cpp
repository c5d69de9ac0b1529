/*
 * Keeps ads loaded and shows them on demand. The constructor loads the types in turn; a type that
 * fails gets its own Retry routine, so it doesn't hold up the others. Play takes the ad out of the
 * loaded set, shows it and starts the next load, also after a failure.
 */
#include "shop/ads/MediationAdProvider.h"

#include <algorithm>
#include <exception>
#include <string>

#include "analytics/AnalyticsManager.h"
#include "engine/scene/Component.h"
#include "framework/Logging.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Ads, Engine::AdResult;

static std::string UnitOf(VideoAdType type) { return std::string(Engine::Enum::Name(type)); }

static void ReportFailure(const char* event, const std::exception& error) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(event, {{"zol", error.what()}}, ProviderId::AnalyticsSdk);
}

MediationAdProvider::MediationAdProvider(Engine::Component& routineHolder) : routineHolder_(routineHolder) {
    routineHolder.StartRoutine(LoadAll());
}

Engine::Routine MediationAdProvider::LoadAll() {
    for (const VideoAdType type : Engine::Enum::Values<VideoAdType>()) co_await Reload(type);
}

Engine::Routine MediationAdProvider::Reload(VideoAdType type) {
    if (!co_await TryToLoad(type)) routineHolder_.StartRoutine(Retry(type));
}

Engine::Routine MediationAdProvider::Retry(VideoAdType type) {
    do {
        // The count is shared by all types: one failure gives 2 seconds, three give 8, six or more
        // give 64. A refusal for lack of consent isn't counted, so without failures the wait is 1
        // second.
        co_await Engine::RealSeconds(1 << std::min(failures_, 6));
    } while (!co_await TryToLoad(type));
}

Engine::Promise<bool> MediationAdProvider::TryToLoad(VideoAdType type) {
    if (!Engine::AdConsent::Instance().IsGiven()) co_return false;  // the player has taken it back
    try {
        co_await Ads::Instance().Load(UnitOf(type));
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("There is no ad for {0}: {1}", type, error.what());
        ReportFailure("ad_failed_load", error);
        ++failures_;
        co_return false;
    }
    failures_ = 0;
    // Added before the event, so that listeners who ask IsAvailable already see the ad.
    loaded_.Add(type);
    Loaded();
    co_return true;
}

Engine::Promise<AdResult> MediationAdProvider::Play(VideoAdType type) {
    // Removed first, so the same ad isn't offered again while it is showing.
    loaded_.Remove(type);
    GameManager::Instance()->AnalyticsManager()->SendEvent("zol_video_ad_shown", ProviderId::Attribution);
    AdResult result = AdResult::Failed;
    try {
        result = co_await Ads::Instance().Show(UnitOf(type));
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The ad for {0} can't be shown: {1}", type, error.what());
        ReportFailure("ad_failed_show", error);
    }
    routineHolder_.StartRoutine(Reload(type));
    co_return result;
}

}  // namespace Qarn
