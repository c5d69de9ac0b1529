/*
 * Checks which cells between the edge tiles of a tilemap get filled, as a table of tiles and
 * expected runs. Tiles and edges are parallel lists: the edge at an index describes the tile at
 * the same index.
 */
#include "levels/scene/TilemapFill.h"

#include <gmock/gmock.h>

#include "map/Tilemap.h"

namespace Qarn {

// GoogleTest finds this through the namespace of CellRun, so it can't move into the unnamed one
// below.
void PrintTo(const CellRun& run, std::ostream* stream) {
    *stream << run.length << " from " << run.start.x << ", " << run.start.y;
}

namespace {

TEST(TilemapFill, FillsEachRowBetweenItsEdges) {
    constexpr bool Left = false, Right = true, Up = false, Down = true;
    // Size in cells, then the number of rows the tile bounds; with 0 rows it is no edge.
    constexpr TileEdge Small{{1, 1}, 1}, Tall{{1, 2}, 1}, TwoRows{{1, 2}, 2}, Inner{{1, 1}, 0};
    struct {
        const char* what;
        std::vector<TilemapTile> tiles;
        std::vector<TileEdge> edges;
        std::vector<CellRun> filled;
    } const cases[] = {
        {"from edge to edge", {{0, 2, 5, Left, Up}, {0, 6, 5, Right, Up}}, {Small, Small}, {{{3, 5}, 3}}},
        {"a single edge", {{0, 2, 5, Left, Up}}, {Small}, {}},
        {"tiles inside don't count", {{0, 2, 5, Left, Up}, {0, 6, 5, Right, Up}}, {Small, Inner}, {}},
        {"open at the right",
         {{0, 2, 5, Left, Up}, {0, 9, 5, Right, Up}, {0, 2, 6, Left, Up}},
         {Small, Small, Small},
         {{{3, 5}, 6}, {{3, 6}, 6}}},
        {"open at the left", {{0, 2, 5, Left, Up}, {0, 9, 6, Right, Up}}, {Small, Small}, {{{3, 5}, 6}, {{3, 6}, 6}}},
        {"two edges at the same cell",
         {{0, 2, 5, Left, Up}, {0, 3, 5, Right, Up}, {0, 9, 5, Right, Up}},
         {Small, Small, Small},
         {}},
        {"the upper row of a tall tile", {{0, 2, 4, Left, Up}, {0, 6, 5, Right, Up}}, {Tall, Small}, {{{3, 5}, 3}}},
        {"the lower row of one that is upside down",
         {{0, 2, 4, Left, Down}, {0, 6, 4, Right, Up}},
         {Tall, Small},
         {{{3, 4}, 3}}},
        {"several rows", {{0, 2, 4, Left, Up}, {0, 6, 4, Right, Up}}, {TwoRows, TwoRows}, {{{3, 4}, 3}, {{3, 5}, 3}}},
    };
    // PrintTo() makes a failed run readable.
    for (const auto& c : cases) EXPECT_EQ(FindFilledCells(c.tiles, c.edges), c.filled) << c.what;
}

}  // namespace
}  // namespace Qarn
