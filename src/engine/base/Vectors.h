#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat3x2.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace Engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using IVec2 = glm::ivec2;
using Quat = glm::quat;
using Mat4 = glm::mat4;
using Mat3x2 = glm::mat3x2;  // for the plane of the screen: where x and y point, and the origin

// A turn in the plane of the screen, counter-clockwise, and back to degrees from -180 to 180.
inline Quat RotationFromDegrees(float degrees) { return glm::angleAxis(glm::radians(degrees), Vec3(0, 0, 1)); }
float DegreesOf(const Quat& rotation);

// Where a point in the plane of the screen is taken.
inline Vec2 Apply(const Mat4& matrix, const Vec2& point) {
    return Vec2(matrix[3]) + Vec2(matrix[0]) * point.x + Vec2(matrix[1]) * point.y;
}
// What a matrix does in the plane of the screen.
inline Mat3x2 InPlane(const Mat4& matrix) { return {Vec2(matrix[0]), Vec2(matrix[1]), Vec2(matrix[3])}; }

}  // namespace Engine
