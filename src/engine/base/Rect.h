#pragma once

#include <array>

#include "engine/base/Vectors.h"

namespace Engine {

// An axis-aligned rectangle. y goes up.
struct Rect {
    Vec2 min{0, 0}, max{0, 0};

    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    // Clockwise from the lower left, in the order in which quads are drawn.
    std::array<Vec2, 4> Corners() const { return {min, Vec2(min.x, max.y), max, Vec2(max.x, min.y)}; }
    bool Contains(const Vec2& point) const {
        return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
    }
    // The smallest rectangle that covers this one and the point.
    Rect Including(const Vec2& point) const { return {glm::min(min, point), glm::max(max, point)}; }
    // The area that both cover. If they don't touch, its size is 0 in at least one direction.
    Rect Intersection(const Rect& other) const {
        const Vec2 low = glm::max(min, other.min);
        return {low, glm::max(low, glm::min(max, other.max))};
    }

    friend bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace Engine
