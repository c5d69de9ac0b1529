/*
 * Leaves an event's screen, either directly or once the player dismisses a message by its close or
 * escape button.
 */
#include "screens/events/EventOver.h"

#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

void LeaveEvent() {
    // Popups close first, so that none is left open when the screen changes.
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    GameManager::Instance()->Back();
}

void TellThatEventIsOver(const Engine::TextKey& title, const Engine::TextKey& text) {
    auto& popup = UI::OpenTextMessagePopup(UI::TextMessageConfig{{title.name}, {text.name}});
    popup.SetCloseButtonClicked(LeaveEvent);
    popup.SetEscButtonClicked(LeaveEvent);
}

}  // namespace Qarn
