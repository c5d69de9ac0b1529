#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

struct TilemapTile;

// Cells of one row of a tilemap, beside each other.
struct CellRun {
    Engine::IVec2 start;
    std::int32_t length;

    friend bool operator==(const CellRun&, const CellRun&) = default;
};

// What a tile does to the area that its tilemap fills. The area begins at the right side of a tile, or ends at the left
// side of one that is mirrored.
struct TileEdge {
    Engine::IVec2 size{0, 0};  // of the tile, in cells
    std::int32_t rows = 0;     // how many of its rows border on the area; 0 if it isn't at the edge
};

// Returns the cells between the edges of a tilemap. There is an edge for each tile. A row in which the
// area doesn't begin or end reaches to the leftmost or rightmost edge.
std::vector<CellRun> FindFilledCells(const std::vector<TilemapTile>& tiles, const std::vector<TileEdge>& edges);

}  // namespace Qarn
