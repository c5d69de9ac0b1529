#include "ui/messages/FaqPopup.h"

#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(FaqPopup);

void OpenFaqPopup() {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<FaqPopup>("FaqPopup");
    popup.Open();
}

}  // namespace Qarn
