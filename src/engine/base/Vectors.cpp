#include "engine/base/Vectors.h"

#include <cmath>

namespace Engine {

float DegreesOf(const Quat& rotation) { return glm::degrees(2 * std::atan2(rotation.z, rotation.w)); }

}  // namespace Engine
