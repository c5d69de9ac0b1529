/*
 * Runs a popup from opening to closing. Open and Close start an animation whose end events call
 * the two handlers; without an engine they call the handlers directly, so the callbacks run before
 * Open or Close returns.
 */
#include "ui/popups/BasePopup.h"

#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "ui/popups/PopupAnimEngine.h"

namespace Brimwick::UI::QuorlPopups {

void BasePopup::OnCreate() {
    animEngine_ = Object().Get<IPopupAnimEngine>();
    if (!animEngine_) return;
    animEngine_->OnOpenAnimationFinished.Add(this, &BasePopup::HandlePopupOpened);
    animEngine_->OnCloseAnimationFinished.Add(this, &BasePopup::HandlePopupClosed);
}

void BasePopup::Open() {
    Object().SetActive(true);
    animEngine_ ? animEngine_->PlayOpenAnimation() : HandlePopupOpened();
}

void BasePopup::Close() { animEngine_ ? animEngine_->PlayCloseAnimation() : HandlePopupClosed(); }

void BasePopup::HandlePopupOpened() { onOpened_(); }

// The callback runs while the object is still active.
void BasePopup::HandlePopupClosed() {
    Engine::CatchAndReport(onClosed_);  // an error in it must not leave the popup on the screen
    Object().SetActive(false);
}

}  // namespace Brimwick::UI::QuorlPopups
