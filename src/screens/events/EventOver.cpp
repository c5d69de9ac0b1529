#include "screens/events/EventOver.h"

#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

void TellThatEventIsOver(const Engine::TextKey& title, const Engine::TextKey& text) {
    auto& popup = UI::OpenTextMessagePopup(UI::TextMessageConfig{{title.name}, {text.name}});
    const auto leave = [] {
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        GameManager::Instance()->Back();
    };
    popup.SetCloseButtonClicked(leave);
    popup.SetEscButtonClicked(leave);
}

}  // namespace Qarn
