/*
 * Finds the cells that lie between the edge tiles of a tilemap. It first marks, row by row, the
 * columns where the area begins or ends, then walks through the marks of each row from left to
 * right, in the order of the map, and turns them into runs.
 */
#include "levels/scene/TilemapFill.h"

#include <algorithm>
#include <map>

#include "map/Tilemap.h"

namespace Qarn {

namespace {

enum class Mark { None, Begin, End, Clash };

}  // namespace

std::vector<CellRun> FindFilledCells(const std::vector<TilemapTile>& tiles, const std::vector<TileEdge>& edges) {
    constexpr std::int32_t MaxRows = 1000;  // of a tile, which is far more than a level has
    std::map<std::int32_t, std::map<std::int32_t, Mark>> rows;
    std::int32_t left = std::numeric_limits<std::int32_t>::max(), right = std::numeric_limits<std::int32_t>::min();
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        const TilemapTile& tile = tiles[i];
        const TileEdge& edge = edges[i];
        if (edge.rows <= 0) continue;
        // A tile at x 2 that is 3 wide begins the area at column 5. A mirrored one at x 9 ends it
        // there, which gives a run of 4 cells.
        const std::int32_t column = tile.x + (tile.flipX ? 0 : edge.size.x);
        const std::int32_t firstRow = tile.y + (tile.flipY ? 0 : edge.size.y - edge.rows);
        for (std::int32_t row = firstRow; row < firstRow + std::min(edge.rows, MaxRows); ++row) {
            Mark& mark = rows[row][column];
            // Two edges in the same column contradict each other, so nothing is filled on either
            // side of them.
            mark = mark != Mark::None ? Mark::Clash : tile.flipX ? Mark::End : Mark::Begin;
        }
        left = std::min(left, column);
        right = std::max(right, column);
    }

    std::vector<CellRun> runs;
    for (const auto& [row, marks] : rows) {
        std::int32_t lastColumn = left;
        Mark last = Mark::None;
        const auto addRun = [&](std::int32_t end) {
            if (end > lastColumn) runs.push_back({{lastColumn, row}, end - lastColumn});
        };
        for (const auto& [column, mark] : marks) {
            // An end without a mark before it fills from the leftmost edge, as lastColumn starts
            // there. After another end or a clash, the gap stays empty.
            if (mark == Mark::End && (last == Mark::None || last == Mark::Begin)) addRun(column);
            lastColumn = column;
            last = mark;
        }
        // The area is still open after the last mark.
        if (last == Mark::Begin) addRun(right);
    }
    return runs;
}

}  // namespace Qarn
