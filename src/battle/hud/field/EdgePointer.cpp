/*
 * Places, turns and pulses an arrow. Show may be called in every frame: it updates the position
 * and angle each time, but starts the pulse just when the arrow was hidden, and Hide ends that
 * pulse.
 */
#include "battle/hud/field/EdgePointer.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(EdgePointer);

void EdgePointer::Show(const BattleOverlay::EdgeMark& mark) {
    Object().SetPosition({mark.position, 0});
    falsePivot_->SetLocalRotation(Engine::RotationFromDegrees(mark.angle));
    // An arrow that is already visible keeps its pulse. Starting it again in each frame would hold
    // it at its beginning.
    if (Object().IsActiveSelf()) return;
    Object().SetActive(true);
    scaleSequence_ = TweenHelper::ThrobInfinite(*container_, 0, SCALE_MIN, SCALE_MAX, SCALE_ANIMATION_DURATION);
    container_->SetLocalScale(Engine::Vec3(SCALE_MIN));  // where each pulse ends
}

void EdgePointer::Hide() const {
    if (!Object().IsActiveSelf()) return;
    Object().SetActive(false);
    scaleSequence_.Kill();
}

void EdgePointer::Fields(Engine::FieldReader& f) { f("container", container_)("falsePivot", falsePivot_); }

}  // namespace Qarn
