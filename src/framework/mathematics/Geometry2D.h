#pragma once

#include <span>

#include "engine/base/Vectors.h"

namespace Brimwick::Mathematics {

class Geometry2D {
public:
    // The corners in order; the last one joins the first. Of a square, the left and the lower edge belong to it.
    static bool IsPointInPolygon(const Engine::Vec2& p, std::span<const Engine::Vec2> polygon);
};

}  // namespace Brimwick::Mathematics
