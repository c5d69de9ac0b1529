#include "ui/popups/ClosablePopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"

namespace Brimwick::UI::QuorlPopups {

void ClosablePopup::OnCreate() {
    BasePopup::OnCreate();
    if (backgroundCloseButton_) backgroundCloseButton_->Clicked.Add(this, &ClosablePopup::HandleBackgroundCloseButton);
    if (windowCloseButton_) windowCloseButton_->Clicked.Add(this, &ClosablePopup::HandleWindowCloseButton);
}

void ClosablePopup::SetCloseButtons(const ClosablePopupConfig& config) {
    SetCloseButtonsActive(config.closeButtonsActive);
    SetCloseButtonsInteractable(config.closeButtonsInteractable);
}

void ClosablePopup::SetCloseButtonsActive(CloseButton buttons) {
    if (backgroundCloseButton_) {
        backgroundCloseButton_->Object().SetActive(HasFlag(buttons, CloseButton::Background));
    }
    if (windowCloseButton_) windowCloseButton_->Object().SetActive(HasFlag(buttons, CloseButton::Window));
}

void ClosablePopup::SetCloseButtonsInteractable(CloseButton buttons) {
    if (backgroundCloseButton_) backgroundCloseButton_->SetInteractable(HasFlag(buttons, CloseButton::Background));
    if (windowCloseButton_) windowCloseButton_->SetInteractable(HasFlag(buttons, CloseButton::Window));
}

void ClosablePopup::Fields(Engine::FieldReader& f) {
    f("backgroundCloseButton", backgroundCloseButton_)("windowCloseButton", windowCloseButton_);
}

}  // namespace Brimwick::UI::QuorlPopups
