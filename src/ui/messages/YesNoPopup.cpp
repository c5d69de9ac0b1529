/*
 * Builds a question on top of the message popup: its config is also a message config, so
 * SetDetails fills in the title and message, and the rest is added afterwards. The buttons only
 * run the actions from the config, which get the popup and decide whether it closes.
 */
#include "ui/messages/YesNoPopup.h"

#include "engine/draw/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "ui/PopupManager.h"
#include "ui/messages/FinalPopups.h"

namespace Qarn::UI {

using Engine::Button;
using Engine::Label;

ENGINE_COMPONENT(YesNoPopup);

void YesNoPopup::SetYesNoPopupDetails(const YesNoPopupConfig& config) {
    SetDetails(config);
    // Has to follow SetDetails, which writes the translated message into the same label.
    if (config.rawMessage) Part<Label>("Message").SetMarkup(config.rawMessage->ToText());
    // The handler keeps its own copy of the action, because the config may be gone by the time the
    // player taps.
    Part<Button>("Yes").Clicked.Add(this, [this, action = config.onYesAction] { action(*this); });
    Part<Button>("No").Clicked.Add(this, [this, action = config.onNoAction] { action(*this); });
    // An empty key leaves the caption that the button already has.
    if (!config.yesTextKey.empty()) Part<Label>("Yes/Content/Text").SetKey({config.yesTextKey});
    if (!config.noTextKey.empty()) Part<Label>("No/Content/Text").SetKey({config.noTextKey});
    if (config.item) ShowItem(*config.item);
    if (!config.resourceIconSpriteName.empty()) {
        auto& icon = Part<Engine::Image>("Icon");
        icon.SetSprite(Engine::Sprite::Find(config.resourceIconSpriteName));
        icon.Object().SetActive(true);
    }
}

YesNoPopup& OpenYesNoPopup(const YesNoPopupConfig& config) {
    auto& popup = PopupManager::Instance()->CreatePopup<YesNoPopup>();
    popup.SetYesNoPopupDetails(config);
    popup.Open();
    return popup;
}

YesNoPopup& OpenAppExitPopup() {
    YesNoPopupConfig config{{.titleConfig = {"APP_UI_EXIT_TITLE"}, .messageConfig = {"APP_UI_EXIT_TEXT"}}};
    // Doesn't close the popup, since the game is about to end.
    config.onYesAction = [](YesNoPopup&) { QuitGame("App Exit Popup"); };
    config.onNoAction = [](YesNoPopup& popup) { popup.Close(); };
    return OpenYesNoPopup(config);
}

}  // namespace Qarn::UI
