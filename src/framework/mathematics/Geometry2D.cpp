#include "framework/mathematics/Geometry2D.h"

namespace Brimwick::Mathematics {

// A ray from the point to the right crosses the polygon's edges an odd number of times if the point is inside.
bool Geometry2D::IsPointInPolygon(const Engine::Vec2& p, std::span<const Engine::Vec2> polygon) {
    if (polygon.empty()) return false;
    bool inside = false;
    Engine::Vec2 from = polygon.back();
    for (const Engine::Vec2& to : polygon) {
        const bool crossesHeight = (to.y > p.y) != (from.y > p.y);
        if (crossesHeight && p.x < to.x + (p.y - to.y) * (from.x - to.x) / (from.y - to.y)) inside = !inside;
        from = to;
    }
    return inside;
}

}  // namespace Brimwick::Mathematics
