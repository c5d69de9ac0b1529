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
using Mat3x2 = glm::mat3x2;  // 2D transform: the x axis, the y axis and the translation

// Rotations around the z axis, counter-clockwise. DegreesOf gives -180 to 180.
inline Quat RotationFromDegrees(float degrees) { return glm::angleAxis(glm::radians(degrees), Vec3(0, 0, 1)); }
float DegreesOf(const Quat& rotation);

// Transforms a 2D point, without perspective.
inline Vec2 TransformPoint(const Mat4& matrix, const Vec2& point) {
    return Vec2(matrix[3]) + Vec2(matrix[0]) * point.x + Vec2(matrix[1]) * point.y;
}
// The part of a matrix that moves points in the xy plane.
inline Mat3x2 To2D(const Mat4& matrix) { return {Vec2(matrix[0]), Vec2(matrix[1]), Vec2(matrix[3])}; }

}  // namespace Engine
