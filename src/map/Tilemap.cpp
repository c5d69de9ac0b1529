/*
 * Reads the tiles of an area from a level row, and the sprites for them from the rows of a tile
 * set file. The two meet in the tile's index, which counts the sprite rows from 0, so the order of
 * those rows matters.
 */
#include "map/Tilemap.h"

#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

void ReadValue(RowReader& row, Tilemap& tilemap) {
    constexpr int NUMBER_OF_FIELDS = 4;
    tilemap.tilesetFile = row.Text();
    tilemap.fill = row.Int() == 1;
    const std::int32_t count = row.Int();
    // A mismatch is only logged. The loop below stops at whichever runs out first: a count of 5
    // with 8 numbers gives 2 tiles.
    if (count != row.Left() / NUMBER_OF_FIELDS) {
        Brimwick::Logging::LogErrorFormat("A tilemap of {0} tiles has {1} numbers for them", count, row.Left());
    }
    while (std::ssize(tilemap.tiles) < count && row.Left() >= NUMBER_OF_FIELDS) {
        TilemapTile& tile = tilemap.tiles.emplace_back();
        for (std::int32_t* value : {&tile.item, &tile.x, &tile.y}) *value = row.Int();
        const std::int32_t bits = row.Int();
        tile.flipX = bits & 1;
        tile.flipY = bits & 2;
    }
}

void Tileset::Parse(RowParams row) {
    RowReader words(row, 0);
    const std::string_view sprite = words.Word();
    if (sprite == "plist") {
        spritesheet_ = words.FileName();
        spriteFilling_ = words.Text();
    } else {
        tiles_.push_back({std::string(sprite), words.HasMore() ? words.Int() : 0});
    }
}

const Tileset::Tile* Tileset::GetTile(std::int32_t index) const {
    // The pointer leads into the list, so parsing further rows can invalidate it.
    return index >= 0 && index < std::ssize(tiles_) ? &tiles_[index] : nullptr;
}

}  // namespace Qarn
