/*
 * Derives the rotation from the direction between two positions, with a fallback for the up
 * vector.
 */
#include "framework/extensions/TransformExtensions.h"

#include <glm/geometric.hpp>

namespace Brimwick::Extensions {

using Engine::Vec3;

void LookFrom(Engine::SceneObject& object, const Vec3& position, const Vec3& up) {
    const Vec3 offset = object.Position() - position;
    if (offset == Vec3(0)) return;
    const Vec3 forward = glm::normalize(offset);
    // This length is the sine of the angle between them. Near zero, up gives no roll, so (0, 1, 0)
    // is replaced by (1, 0, 0).
    const bool isParallelToUp = glm::length(glm::cross(forward, up)) < 0.0001f;
    const Vec3 anotherUp(up.y, up.z, up.x);
    object.SetRotation(glm::quatLookAtLH(forward, isParallelToUp ? anotherUp : up));
}

}  // namespace Brimwick::Extensions
