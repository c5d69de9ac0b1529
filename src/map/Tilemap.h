#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

// A tile of a map, in the map's grid.
struct TilemapTile {
    std::int32_t item = 0;  // index in the tile set
    std::int32_t x = 0, y = 0;
    bool flipX = false, flipY = false;
};

// An area of a level that is drawn with tiles, such as a river.
struct Tilemap {
    std::string tilesetFile;
    bool fill = false;  // the area under the tiles is filled, too
    std::vector<TilemapTile> tiles;
};

// The file that names the sprites of a tilemap's tiles:
//
//   plist river.png water
//   bank_left 2
class Tileset final : public IZothgridRowParser {
public:
    struct Tile {
        std::string sprite;
        std::int32_t ih = 0;  // rows of the grid that the tile covers when the area is filled; 0 leaves it out
    };

    void Parse(RowParams row) override;

    const std::string& Spritesheet() const { return spritesheet_; }
    const std::string& SpriteFilling() const { return spriteFilling_; }
    // Null if there aren't that many.
    const Tile* GetTile(std::int32_t index) const;

private:
    std::string spritesheet_, spriteFilling_;
    std::vector<Tile> tiles_;
};

// "tileset/river 1 2 0 4 5 0 3 5 5 1": the tile set, whether to fill, the number of tiles, and of each its index, its
// cell and its bits (1 flips it horizontally, 2 vertically).
void ReadValue(RowReader& row, Tilemap& tilemap);

}  // namespace Qarn
