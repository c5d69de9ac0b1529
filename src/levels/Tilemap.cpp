/*
 * Reads a tilemap from a row: the tile set, the fill flag, and then as many tiles as both the
 * count and the numbers left allow.
 */
#include "levels/Tilemap.h"

#include "framework/Logging.h"

namespace Qarn {

void ReadValue(RowReader& row, Tilemap& tilemap) {
    constexpr int NUMBER_OF_FIELDS = 4;
    tilemap.tilesetFile = row.Text();
    tilemap.fill = row.Int() == 1;
    const std::int32_t count = row.Int();
    if (count != row.Left() / NUMBER_OF_FIELDS) {
        Brimwick::Logging::LogErrorFormat("A tilemap of {0} tiles has {1} numbers for them", count, row.Left());
    }
    // A count of 3 with only 8 numbers left gives 2 tiles.
    while (std::ssize(tilemap.tiles) < count && row.Left() >= NUMBER_OF_FIELDS) {
        TilemapTile& tile = tilemap.tiles.emplace_back();
        for (std::int32_t* value : {&tile.item, &tile.x, &tile.y}) *value = row.Int();
        const std::int32_t bits = row.Int();
        tile.flipX = bits & 1;
        tile.flipY = bits & 2;
    }
}

}  // namespace Qarn
