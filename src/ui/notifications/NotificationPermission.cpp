/*
 * Asks the player in a popup first, and passes the request on to the device only after a "yes".
 * The date of the next question is kept in the player's save.
 */
#include "ui/notifications/NotificationPermission.h"

#include <utility>

#include "engine/services/LocalNotifications.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

using Engine::LocalNotifications;
using Permission = LocalNotifications::Permission;

// The function isn't called when no question is due or when the player says "no".
void TryRequestNotificationPermissionWithChest(std::function<void(bool)> finished) {
    if (LocalNotifications::Instance().GetPermission() != Permission::NotRequested) return;
    const Engine::DateTime now = Now();
    PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    const auto& next = tracker.NextRequestAndroidNotificationPermissionDate();
    if (next && *next > now) return;
    // Stored before the player answers, so a "no" also waits 14 days.
    tracker.SetNextRequestAndroidNotificationPermissionDate(now + Engine::TimeSpan::FromDays(14));

    UI::YesNoPopup& question = UI::OpenYesNoPopup(
        {{{"APP_UI_NOTIFICATION_PERMISSION_REQUEST_TITLE"}, {"APP_UI_NOTIFICATION_PERMISSION_REQUEST_TEXT"}},
         [finished = std::move(finished)](UI::YesNoPopup& popup) {
             popup.Close();
             // The function is copied once more, since the device may answer after the popup and
             // its action are gone.
             LocalNotifications::Instance().RequestPermission().Then(
                 [finished](Permission answer) { finished(answer == Permission::Allowed); });
         },
         [](UI::YesNoPopup& popup) { popup.Close(); }});
    // Leaves "yes" and "no" as the ways out.
    question.DisableCloseButton();
    question.SetEscButtonClicked([] {});
}

}  // namespace Qarn
