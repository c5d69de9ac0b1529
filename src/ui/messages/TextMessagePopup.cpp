/*
 * Opens popups with a title and a message, given as translation keys or as raw texts. The
 * functions that open them share one template, which creates the popup, fills it and then opens
 * it. The window's and the background's close buttons meet in HandleCloseButton, where a callback
 * can replace the usual closing.
 */
#include "ui/messages/TextMessagePopup.h"

#include <utility>

#include "engine/text/Label.h"
#include "framework/Logging.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn::UI {

using Engine::Label;

ENGINE_COMPONENT(TextMessagePopup);
ENGINE_COMPONENT(BlockingTextMessagePopup);

void TextMessagePopup::SetDetails(const TextMessageConfig& config) {
    Part<Label>("Title").SetKey({config.titleConfig.textKey}, config.titleConfig.textArgs);
    Part<Label>("Message").SetKey({config.messageConfig.textKey}, config.messageConfig.textArgs);
}

void TextMessagePopup::SetDetails(const RawTextMessageConfig& config) {
    Part<Label>("Title").SetMarkup(config.rawTitle.ToText());
    Part<Label>("Message").SetMarkup(config.rawMessage.ToText());
}

void TextMessagePopup::ShowItem(const RewardItem& item) {
    Part("Item").SetActive(true);
    AddItem(Part("Item"), item, {.isShowAmount = true});
}

// Meant to be called once for each popup: the assertion reports a second callback, which would
// replace the first. The callback has to call Close itself if the popup is to go.
void TextMessagePopup::SetCloseButtonClicked(Callback callback) {
    Brimwick::Logging::Assert(!closeClicked_, "Trying to set close button clicked callback which is already set");
    closeClicked_ = std::move(callback);
}

void TextMessagePopup::HandleCloseButton() { closeClicked_ ? closeClicked_() : Close(); }

// Takes away the close button as the empty HandleEscKey takes away the back key. Close still works
// when called from code.
void BlockingTextMessagePopup::OnCreate() {
    TextMessagePopup::OnCreate();
    DisableCloseButton();
}

namespace {

// The name is separate from the class, so that TextMessagePopup can serve three different popups.
// The type of the config picks the SetDetails overload. Callers can use the returned popup to add
// an item or a callback.
template <class T, class Config>
T& Open(const char* name, const Config& config) {
    T& popup = PopupManager::Instance()->CreatePopup<T>(name);
    popup.SetDetails(config);
    popup.Open();
    return popup;
}

}  // namespace

TextMessagePopup& OpenTextMessagePopup(const TextMessageConfig& config) {
    return Open<TextMessagePopup>("TextMessagePopup", config);
}

TextMessagePopup& OpenTextMessagePopup(const RawTextMessageConfig& config) {
    return Open<TextMessagePopup>("TextMessagePopup", config);
}

TextMessagePopup& OpenAutoplayUnavailablePopup(const TextMessageConfig& config) {
    return Open<TextMessagePopup>("AutoplayUnavailablePopup", config);
}

TextMessagePopup& OpenClanQuestsInfoPopup(const RawTextMessageConfig& config) {
    return Open<TextMessagePopup>("ClanQuestsInfoPopup", config);
}

BlockingTextMessagePopup& OpenBlockingTextMessagePopup(const TextMessageConfig& config) {
    return Open<BlockingTextMessagePopup>("BlockingTextMessagePopup", config);
}

}  // namespace Qarn::UI
