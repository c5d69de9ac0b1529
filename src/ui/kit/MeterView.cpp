/*
 * Turns a ratio into an angle and sets a needle to it, directly or through a tween that is kept so
 * that the next call can stop it.
 */
#include "ui/kit/MeterView.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"

namespace Qarn::UI {

ENGINE_COMPONENT(MeterView);

void MeterView::Draw(float numerator, float denominator, float motionDuration) {
    // A turn still under way would go on moving the needle after the new rotation is set.
    turning_.Kill();
    const Engine::Quat rotation =
        glm::angleAxis(glm::radians(GetRotationZ(numerator, denominator)), Engine::Vec3(0, 0, 1));
    if (motionDuration > 0) {
        turning_ = RotateTo(*needle_, rotation, motionDuration);
    } else {
        needle_->SetLocalRotation(rotation);
    }
}

float MeterView::GetRotationZ(float numerator, float denominator) {
    if (denominator == 0) return -MAX_ROTATION;
    // 1 of 4 gives 45 * (1 - 0.5) = 22.5 degrees, and 3 of 4 gives -22.5.
    return std::clamp(MAX_ROTATION * (1 - 2 * numerator / denominator), -MAX_ROTATION, MAX_ROTATION);
}

void MeterView::Fields(Engine::FieldReader& f) { f("needle", needle_); }

}  // namespace Qarn::UI
