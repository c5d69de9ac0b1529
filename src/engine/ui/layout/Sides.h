#pragma once

#include <string_view>

#include "engine/base/Vectors.h"

namespace Engine {

// Distances from the four sides of a rectangle, for paddings and margins. Files have "20" for all sides, "20 10" for
// horizontal and vertical ones, or "10 20 30 40" for left, bottom, right and top.
struct Edges {
    Vec2 min{0, 0};  // left, bottom
    Vec2 max{0, 0};  // right, top

    Vec2 Sum() const { return min + max; }
};

void ReadText(std::string_view text, Edges& edges);

// Alignment in a larger rectangle: "top left", "bottom" or "center".
struct Alignment {
    Vec2 side{0.5f, 0.5f};  // from (0, 0) at the lower left to (1, 1)

    friend bool operator==(const Alignment&, const Alignment&) = default;
};

void ReadText(std::string_view text, Alignment& alignment);
// False if the word isn't a side.
bool ReadSide(std::string_view word, Alignment& alignment);

}  // namespace Engine
