#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

// How far each pixel is from the edge of a shape, so that the shape can be drawn sharp at any size, and fatter.
struct DistanceField {
    // Larger further inside: an edge reads as AtEdge, and each pixel of distance makes a difference of PerPixel.
    static constexpr int AtEdge = 192, PerPixel = 20;

    // A drawing of the shape says how much of each pixel it covers. The field is larger by a margin on all sides.
    static DistanceField Of(const std::vector<std::uint8_t>& coverage, int width, int height, int margin);

    int width = 0, height = 0;
    std::vector<std::uint8_t> values;
};

}  // namespace Engine
