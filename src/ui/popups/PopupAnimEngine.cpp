/*
 * Plays the open or close state of a popup's Animator and leaves it to events in the clips to
 * report the end.
 */
#include "ui/popups/PopupAnimEngine.h"

#include "engine/clips/Animator.h"
#include "engine/templates/FieldReader.h"

namespace Brimwick::UI::QuorlPopups {

using Engine::Animator;

ENGINE_COMPONENT(MecanimPopupAnimEngine);

void MecanimPopupAnimEngine::PlayOpenAnimation() { Object().Require<Animator>().Play(openStateName_); }

void MecanimPopupAnimEngine::PlayCloseAnimation() { Object().Require<Animator>().Play(closeStateName_); }

void MecanimPopupAnimEngine::Fields(Engine::FieldReader& f) {
    f("openStateName", openStateName_)("closeStateName", closeStateName_);
    // The clips' events find these by name. Without the closing one, BasePopup would never hide
    // the popup.
    f.Operation("HandleOpenAnimationEvent", &MecanimPopupAnimEngine::HandleOpenAnimationEvent);
    f.Operation("HandleCloseAnimationEvent", &MecanimPopupAnimEngine::HandleCloseAnimationEvent);
}

}  // namespace Brimwick::UI::QuorlPopups
