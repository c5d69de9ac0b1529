/*
 * Mirrors a figure through the sign of its object's x scale, keeping its size: 2 becomes -2 when
 * facing right.
 */
#include "animation/PartsFigure.h"

#include <cmath>

namespace Qarn {

void PartsFigure::SetFlipX(bool isFacingRight) {
    Engine::SceneObject& object = behaviour_->Object();
    Engine::Vec3 scale = object.LocalScale();
    scale.x = isFacingRight ? -std::abs(scale.x) : std::abs(scale.x);
    object.SetLocalScale(scale);
}

}  // namespace Qarn
