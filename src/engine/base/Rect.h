#pragma once

#include <array>

#include "engine/base/Vectors.h"

namespace Engine {

struct Rect {
    Vec2 min{0, 0}, max{0, 0};

    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    // Lower left, upper left, upper right, lower right, as quads are drawn.
    std::array<Vec2, 4> Corners() const { return {min, Vec2(min.x, max.y), max, Vec2(max.x, min.y)}; }
    bool Contains(const Vec2& point) const {
        return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
    }
    // As much larger as it takes to hold the point.
    Rect With(const Vec2& point) const { return {glm::min(min, point), glm::max(max, point)}; }
    // What both cover; empty at some place between them if they don't meet.
    Rect Common(const Rect& other) const {
        const Vec2 low = glm::max(min, other.min);
        return {low, glm::max(low, glm::min(max, other.max))};
    }

    friend bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace Engine
