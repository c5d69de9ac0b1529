/*
 * Connects the two optional close buttons of a popup with its Close. OnCreate looks them up once,
 * and the setters then switch their visibility and their reaction separately, skipping a button
 * that the template lacks.
 */
#include "ui/popups/ClosablePopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"

namespace Brimwick::UI::QuorlPopups {

void ClosablePopup::OnCreate() {
    // Finds the animation engine, without which Close would skip the animation.
    BasePopup::OnCreate();
    const auto find = [this](const char* name) {
        const Engine::SceneObject* object = Object().FindPart(name);
        return object ? object->Get<Engine::Button>() : nullptr;
    };
    backgroundCloseButton_ = find("Shade");
    windowCloseButton_ = find("Close");
    if (backgroundCloseButton_) backgroundCloseButton_->Clicked.Add(this, &ClosablePopup::HandleBackgroundCloseButton);
    if (windowCloseButton_) windowCloseButton_->Clicked.Add(this, &ClosablePopup::HandleWindowCloseButton);
}

void ClosablePopup::SetCloseButtons(const ClosablePopupConfig& config) {
    SetCloseButtonsActive(config.closeButtonsActive);
    SetCloseButtonsInteractable(config.closeButtonsInteractable);
}

// Each button is shown if its bit is set. Window is 2, so 2 & 1 = 0 hides the background and 2 & 2
// = 2 shows the close button. All is -1, which has every bit set.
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

void ClosablePopup::DisableCloseButton() {
    // Leaves the background visible but deaf to taps, and hides the close button.
    SetCloseButtons({.closeButtonsActive = CloseButton::Background, .closeButtonsInteractable = CloseButton::None});
}

// For further buttons of a template that close the popup: click="Close".
void ClosablePopup::Fields(Engine::FieldReader& f) { f.Operation("Close", &ClosablePopup::HandleWindowCloseButton); }

}  // namespace Brimwick::UI::QuorlPopups
