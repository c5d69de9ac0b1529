/*
 * Decides when the player may be asked for a rating, and asks through the store's dialog or with a
 * yes/no popup. Both ways first move the next date in the save forward, and ShouldShowRateAppPopup
 * compares that date with the present. TryShowNativeInAppReview checks the condition itself, while
 * OpenRateAppPopup leaves this to its caller.
 */
#include "ui/messages/StoreReviewPrompt.h"

#include <string>

#include "engine/platform/Window.h"
#include "engine/services/StoreReview.h"
#include "save/PlayerSaveData.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

namespace {

PlayerSaveTracker& Tracker() { return PlayerSave().GetPlayerTracker(); }

}  // namespace

bool ShouldShowRateAppPopup() {
    constexpr std::int32_t MINIMUM_TOTAL_STAR_COUNTS_TO_SHOW_POPUP = 22;
    const auto& next = Tracker().NextRateAppPopupShownDate();
    // A date that was never set doesn't hold the question back.
    if (Constants::StoreInfo::storeUrl.empty() || Tracker().AppRateDone() || (next && *next >= Now())) return false;
    // 22 stars aren't enough, 23 are.
    return PlayerSave().GetCampaignModeProgress().GetCampaignTotalStars() > MINIMUM_TOTAL_STAR_COUNTS_TO_SHOW_POPUP;
}

void TryShowNativeInAppReview() {
    if (!ShouldShowRateAppPopup()) return;
    // Stored before the request, so one that fails also uses up the 14 days.
    Tracker().SetNextRateAppPopupShownDate(Now() + Engine::TimeSpan::FromDays(14));
    Engine::StoreReview::Instance().Show().Catch([](std::exception_ptr) {});  // the game goes on without it
}

void OpenRateAppPopup() {
    Tracker().SetNextRateAppPopupShownDate(Now() + Engine::TimeSpan::FromDays(1));
    // "No" is final, just like "yes": both set the flag that stops further questions.
    const auto answer = [](UI::YesNoPopup& popup) {
        Tracker().SetAppRateDone(true);
        popup.Close();
    };
    UI::YesNoPopupConfig config{{{"UI_WINLOSELAYER_RATE_TITLE"}, {"APP_UI_ANDROID_RATE_APP_TEXT"}}};
    config.onYesAction = [answer](UI::YesNoPopup& popup) {
        Engine::Window::OpenUrl(std::string(Constants::StoreInfo::storeUrl));
        answer(popup);
    };
    config.onNoAction = answer;
    config.yesTextKey = "UI_WINLOSELAYER_RATE_YES";
    config.noTextKey = "UI_WINLOSELAYER_RATE_NO";
    config.resourceIconSpriteName = "ui/star";
    UI::OpenYesNoPopup(config);
}

}  // namespace Qarn
