/*
 * Reads walls in the format of a walk graph, where nodes are corners and neighbours are joined by
 * a wall, and tests whether a line crosses one of them.
 */
#include "levels/geometry/WallgraphLevelData.h"

#include <algorithm>

#include "levels/geometry/GraphLevelData.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

bool WallgraphLevelData::HasLineOfSight(const Engine::Vec2& from, const Engine::Vec2& to) const {
    return std::ranges::none_of(
        walls, [&](const WallLevelData& wall) { return Geometrics::LineLineIntersection(from, to, wall.a, wall.b); });
}

void ReadValue(RowReader& row, WallgraphLevelData& wallgraph) {
    GraphLevelData graph;
    ReadValue(row, graph);
    wallgraph.walls.clear();
    // Nodes 2 and 5 that name each other give one wall, at index 2.
    for (std::int32_t i = 0; i < std::ssize(graph.nodes); ++i) {
        if (!graph.nodes[i]) continue;
        for (const std::int32_t neighbour : graph.nodes[i]->neighbours) {
            // Both ends of a wall name each other as neighbours.
            if (neighbour > i) wallgraph.walls.push_back({graph.nodes[i]->point, graph.nodes[neighbour]->point});
        }
    }
}

}  // namespace Qarn
