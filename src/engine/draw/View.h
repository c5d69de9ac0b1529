#pragma once

#include "engine/base/Rect.h"

namespace Engine {

// How the world is seen: a rectangle of it, which may be turned about its middle.
struct View {
    Vec2 middle{0, 0};
    Vec2 halfSize{1, 1};
    Vec2 right{1, 0};  // the direction in the world that is to the right

    static View Of(const Rect& area) { return {area.Center(), area.Size() * 0.5f}; }

    Vec2 Up() const { return {-right.y, right.x}; }
    // From -1 to 1 in both directions, for what can be seen.
    Vec2 FromWorld(const Vec2& point) const {
        const Vec2 offset = point - middle;
        return Vec2(glm::dot(offset, right), glm::dot(offset, Up())) / halfSize;
    }
    Vec2 ToWorld(const Vec2& seen) const {
        return middle + right * (seen.x * halfSize.x) + Up() * (seen.y * halfSize.y);
    }
    Mat3x2 Matrix() const {
        const Vec2 origin = FromWorld({0, 0});
        return {FromWorld({1, 0}) - origin, FromWorld({0, 1}) - origin, origin};
    }
};

}  // namespace Engine
