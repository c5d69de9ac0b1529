#pragma once

#include "cards/rewards/RewardItem.h"
#include "framework/localization/LocTextConfig.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn::UI {

// What a message popup says, as keys of translated texts.
struct TextMessageConfig {
    Brimwick::LocTextConfig titleConfig, messageConfig;
};

// The same with texts that aren't translated, such as what another player has written.
struct RawTextMessageConfig {
    Engine::TextArgument rawTitle, rawMessage;
};

// Tells the player something.
class TextMessagePopup : public CustomClosablePopup {
public:
    void SetDetails(const TextMessageConfig& config);
    void SetDetails(const RawTextMessageConfig& config);
    // Shows this beside the message, with its amount.
    void ShowItem(const RewardItem& item);

    // Sets a function that the close buttons call instead of Close.
    void SetCloseButtonClicked(Callback callback);

protected:
    void HandleBackgroundCloseButton() override { HandleCloseButton(); }
    void HandleWindowCloseButton() override { HandleCloseButton(); }

private:
    void HandleCloseButton();

    Callback closeClicked_;
};

// A message that the player can't close, while something must not be interrupted. The code that opened it closes it.
class BlockingTextMessagePopup final : public TextMessagePopup {
public:
    void OnCreate() override;
    void HandleEscKey() override {}
};

TextMessagePopup& OpenTextMessagePopup(const TextMessageConfig& config);
TextMessagePopup& OpenTextMessagePopup(const RawTextMessageConfig& config);
// Says why the automaton can't play, beside a picture of the charge that it needs.
TextMessagePopup& OpenAutoplayUnavailablePopup(const TextMessageConfig& config);
TextMessagePopup& OpenClanQuestsInfoPopup(const RawTextMessageConfig& config);
BlockingTextMessagePopup& OpenBlockingTextMessagePopup(const TextMessageConfig& config);

}  // namespace Qarn::UI
