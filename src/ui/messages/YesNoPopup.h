#pragma once

#include <optional>
#include <string>

#include "cards/rewards/RewardItem.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn::UI {

class YesNoPopup;

// A question for the player.
struct YesNoPopupConfig : TextMessageConfig {
    using Action = Engine::Delegate<void(YesNoPopup&)>;

    // Called when a button is tapped. They get the popup and have to close it: without an action, it stays open.
    Action onYesAction = {}, onNoAction = {};
    // The captions of the buttons, "yes" and "no" by default.
    std::string yesTextKey = {}, noTextKey = {};
    // Shown instead of the message, untranslated.
    std::optional<Engine::TextArgument> rawMessage = {};
    // A picture beside the message, such as "ui/resource_ingame_crystals".
    std::string resourceIconSpriteName = {};
    // Shown there instead, with its amount: what the player would get or pay.
    std::optional<RewardItem> item = {};
};

// Asks the player something.
class YesNoPopup : public TextMessagePopup {
public:
    void SetYesNoPopupDetails(const YesNoPopupConfig& config);
};

YesNoPopup& OpenYesNoPopup(const YesNoPopupConfig& config);
// Asks whether to end the game.
YesNoPopup& OpenAppExitPopup();

}  // namespace Qarn::UI
