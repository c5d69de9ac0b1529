/*
 * Shows the current game and another one side by side and passes the player's decision to the
 * callbacks of whoever opened the popup. The buttons go through Choose, which first asks for
 * confirmation if a game would be lost. After a choice the popup doesn't close itself; that is up
 * to the callback. Cancel does close it, after calling OnCancel.
 */
#include "ui/account/LoginOverwritePopup.h"

#include <fmt/format.h>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(LoginOverwritePopup);

std::int64_t GetCardScoreForPlayerSave(PlayerSaveData& save) {
    std::int64_t score = 0;
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetAllCards()) score += card->Score();
    return score;
}

void LoginOverwritePopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    // The warnings say which of the two is lost.
    Part<Button>("Local/Choose").Clicked.Add(this, [this] {
        // The callback is read when the button is pressed, so it can be set after the popup has
        // opened.
        Choose(OnUseLocal, "APP_UI_AUTH_OVERWRITE_CLOUD_MESSAGE");
    });
    Part<Button>("Cloud/Choose").Clicked.Add(this, [this] {
        Choose(OnUseCloud, "APP_UI_AUTH_OVERWRITE_LOCAL_MESSAGE");
    });
}

void LoginOverwritePopup::Init(PlayerSaveData& cloudSave) {
    Show("Local", PlayerSave());
    Show("Cloud", cloudSave);
}

void LoginOverwritePopup::SetTextsForKeptGame() {
    // Makes Choose call the callback at once, without the question.
    isAnythingLost_ = false;
    Part<Label>("Title").SetKey({"APP_UI_AUTH_KEPT_TITLE"});
    Part<Label>("Message").SetKey({"APP_UI_AUTH_KEPT_TEXT"});
    Part<Label>("Local/Facts/Caption").SetKey({"APP_UI_AUTH_KEPT_CURRENT"});
    Part<Label>("Cloud/Facts/Caption").SetKey({"APP_UI_AUTH_KEPT_OTHER"});
    for (const char* button : {"Local/Choose", "Cloud/Choose"}) {
        Part<Label>(std::string(button) + "/Content/Text").SetKey({"UI_MAPPLAYLEVEL_PLAY"});
    }
}

void LoginOverwritePopup::Show(const std::string& side, PlayerSaveData& save) {
    const auto show = [&](const char* name, std::int64_t number) {
        // For the side "Local" and the name "Gold" this is the label "Local/Gold/Number".
        Part(side).Part<Label>(fmt::format("{}/Number", name)).SetText(FormatUtils::FormatNumber(number));
    };
    show("Level", save.GetAvatarSaveData().GetAvatarLevel());
    const Engine::DateTime date = save.PreviousSaveTimestamp().ToLocal();
    const Engine::TimeSpan time = date.TimeOfDay();
    // Only the minutes are padded: five past nine is 9:05.
    Part<Label>(side + "/Facts/Date")
        .SetText(fmt::format("{}  {}:{:02}", date.ToDateText(), time.Hours(), time.Minutes()));
    show("Gold", save.GetCurrency(CurrencyType::Gold));
    show("Gems", save.GetCurrency(CurrencyType::Gems));
    show("Cards", GetCardScoreForPlayerSave(save));
}

void LoginOverwritePopup::Choose(const Choice& choice, const char* warning) {
    if (!isAnythingLost_) return choice();
    UI::YesNoPopupConfig config{{{"APP_UI_AUTH_OVERWRITE_CONFIRM"}, {warning}}};
    // The question outlives this call, so it needs its own copy of the choice.
    config.onYesAction = [choice](UI::YesNoPopup& popup) {
        popup.Close();
        choice();
    };
    // A no leads back to this popup, which is still open behind the question.
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    UI::OpenYesNoPopup(config);
}

void LoginOverwritePopup::Cancel() {
    // Once the popup is closing, further presses must not report a cancel again.
    if (!IsOpen()) return;
    // The callback is optional; without it the popup just closes.
    if (OnCancel) OnCancel();
    Close();
}

LoginOverwritePopup& OpenOverwritePopup(PlayerSaveData& cloudSave) {
    return UI::OpenPopup<LoginOverwritePopup>(cloudSave);
}

}  // namespace Qarn
