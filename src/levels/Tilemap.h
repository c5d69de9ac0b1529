#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/rowformat/RowReader.h"

namespace Qarn {

// A tile of a map, in the map's grid.
struct TilemapTile {
    std::int32_t item = 0;  // index in the tile set
    std::int32_t x = 0, y = 0;
    bool flipX = false, flipY = false;
};

struct Tilemap {
    std::string tilesetFile;
    bool fill = false;  // the area under the tiles is filled, too
    std::vector<TilemapTile> tiles;
};

// "tileset/river 1 2 0 4 5 0 3 5 5 1": the tile set, whether to fill, the number of tiles, and of each its index, its
// cell and its bits (1 flips it horizontally, 2 vertically).
void ReadValue(RowReader& row, Tilemap& tilemap);

}  // namespace Qarn
