#pragma once

#include "engine/base/Rect.h"

namespace Engine {

// The visible part of the world: a rectangle, which may be rotated around its centre.
struct View {
    Vec2 center{0, 0};
    Vec2 halfSize{1, 1};
    Vec2 right{1, 0};  // the direction in the world that points right on the screen

    static View Of(const Rect& area) { return {area.Center(), area.Size() * 0.5f}; }

    Vec2 Up() const { return {-right.y, right.x}; }
    // Converts from world space to clip space, where visible points are from -1 to 1.
    Vec2 FromWorld(const Vec2& point) const {
        const Vec2 offset = point - center;
        return Vec2(glm::dot(offset, right), glm::dot(offset, Up())) / halfSize;
    }
    Vec2 ToWorld(const Vec2& point) const {
        return center + right * (point.x * halfSize.x) + Up() * (point.y * halfSize.y);
    }
    Mat3x2 Matrix() const {
        const Vec2 origin = FromWorld({0, 0});
        return {FromWorld({1, 0}) - origin, FromWorld({0, 1}) - origin, origin};
    }
};

}  // namespace Engine
