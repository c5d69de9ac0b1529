#include "framework/mathematics/Geometry2D.h"

namespace Brimwick::Mathematics {

// A ray to the right crosses the outline an odd number of times if it starts inside.
bool Geometry2D::IsPointInPolygon(const Engine::Vec2& p, std::span<const Engine::Vec2> polygon) {
    if (polygon.empty()) return false;
    bool inside = false;
    Engine::Vec2 from = polygon.back();
    for (const Engine::Vec2& to : polygon) {
        const bool passesHeight = (to.y > p.y) != (from.y > p.y);
        if (passesHeight && p.x < to.x + (p.y - to.y) * (from.x - to.x) / (from.y - to.y)) inside = !inside;
        from = to;
    }
    return inside;
}

}  // namespace Brimwick::Mathematics
