#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

// Stores for each pixel the distance to the edge of a shape, so that the shape can be drawn sharp at any size, and with
// outlines.
struct DistanceField {
    // Value at the edge, and change of the value per pixel of distance. Values are larger inside.
    static constexpr int AtEdge = 192, PerPixel = 20;

    // `coverage` has the alpha of each pixel of the shape. The field is larger by `margin` pixels on all sides.
    static DistanceField Of(const std::vector<std::uint8_t>& coverage, int width, int height, int margin);

    int width = 0, height = 0;
    std::vector<std::uint8_t> values;
};

}  // namespace Engine
