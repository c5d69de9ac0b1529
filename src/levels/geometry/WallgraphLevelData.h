#pragma once

#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Vectors.h"

namespace Qarn {

// A straight wall between two points.
struct WallLevelData {
    Engine::Vec2 a{0, 0}, b{0, 0};
};

// The walls of a level, which nobody can see through. They are written like the walk graph, with a wall between each
// two neighbours: "wallgraph 0 100 200 0 0 1 255 1 150 200 0 0 0 255".
struct WallgraphLevelData {
    std::vector<WallLevelData> walls;

    bool HasLineOfSight(const Engine::Vec2& from, const Engine::Vec2& to) const;
};

void ReadValue(RowReader& row, WallgraphLevelData& wallgraph);

}  // namespace Qarn
