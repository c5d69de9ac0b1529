#include "ui/messages/StoreReviewPrompt.h"

#include "engine/services/StoreReview.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

void TryShowNativeInAppReview() {
    constexpr std::int32_t MINIMUM_TOTAL_STAR_COUNTS_TO_SHOW_POPUP = 22;
    PlayerSaveData& save = *GameManager::PlayerSave();
    PlayerSaveTracker& tracker = save.GetPlayerTracker();
    const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
    const auto& next = tracker.NextRateAppPopupShownDate();
    if (tracker.AppRateDone() || (next && *next >= now)) return;
    if (save.GetCampaignModeProgress().GetCampaignTotalStars() <= MINIMUM_TOTAL_STAR_COUNTS_TO_SHOW_POPUP) return;
    tracker.SetNextRateAppPopupShownDate(now + Engine::TimeSpan::FromDays(14));
    Engine::StoreReview::Instance().Show().Catch([](std::exception_ptr) {});  // the game goes on without it
}

}  // namespace Qarn
