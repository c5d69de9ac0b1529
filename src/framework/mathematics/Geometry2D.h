#pragma once

#include <span>

#include "engine/base/Vectors.h"

namespace Brimwick::Mathematics {

// Geometric tests in two dimensions.
class Geometry2D {
public:
    // Takes the polygon's corners in order. Points on the left and the lower edge of a square count as inside, those on
    // the other edges don't.
    static bool IsPointInPolygon(const Engine::Vec2& p, std::span<const Engine::Vec2> polygon);
};

}  // namespace Brimwick::Mathematics
