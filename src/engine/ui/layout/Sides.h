#pragma once

#include <string_view>

#include "engine/base/Vectors.h"

namespace Engine {

// How far something keeps away from the sides of a rectangle. Data says "20" for all sides, "20 10" for left and right,
// then bottom and top, or "10 20 30 40" for left, bottom, right, top.
struct Edges {
    Vec2 min{0, 0};  // left, bottom
    Vec2 max{0, 0};  // right, top

    Vec2 Sum() const { return min + max; }
};

void ReadText(std::string_view text, Edges& edges);

// Where something stands in a rectangle that is larger: "top left", "bottom" or "center".
struct Alignment {
    Vec2 side{0.5f, 0.5f};  // from 0 to 1

    friend bool operator==(const Alignment&, const Alignment&) = default;
};

void ReadText(std::string_view text, Alignment& alignment);
// False if the word names no side.
bool ReadSide(std::string_view word, Alignment& alignment);

}  // namespace Engine
