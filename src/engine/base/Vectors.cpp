/*
 * Gets the angle of a rotation around the z axis from its half-angle parts, and wraps it so that
 * 270 degrees become -90.
 */
#include "engine/base/Vectors.h"

#include <cmath>

namespace Engine {

float DegreesOf(const Quat& rotation) {
    return std::remainder(glm::degrees(2 * std::atan2(rotation.z, rotation.w)), 360.0f);
}

}  // namespace Engine
