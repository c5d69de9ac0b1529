/*
 * Lists the ways between two nodes as a tree, and rates them by the share of their battles that
 * the player has won. GetPath builds the tree by recursion and cuts off dead ends.
 * CalculateMilestoneProgressRatio then goes through the paths of that tree and keeps the best
 * share.
 */
#include "map/WorldMapPathFindingMechanism.h"

#include <algorithm>
#include <optional>

#include "framework/Logging.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

namespace {

using Tags = std::vector<std::int32_t>;
using Tree = ZothgridTree<std::int32_t>;

// Returns the node at the other end of the road, or none if the road doesn't touch this one.
std::optional<std::int32_t> OtherEnd(const MapEdgeData& edge, std::int32_t tag) {
    if (edge.fromTag == tag) return edge.toTag;
    if (edge.toTag == tag) return edge.fromTag;
    return std::nullopt;
}

// `unvisited` has the nodes that the way can still use.
Tree GetPath(std::int32_t start, std::int32_t destination, Tags& unvisited, const std::vector<MapEdgeData>& edges) {
    Tree tree{start};
    const auto node = std::ranges::find(unvisited, start);
    // A leaf is the destination, which the caller keeps, or a node that is already on the way,
    // which it drops. With roads 1-2, 2-3 and 1-3, the ways from 1 to 3 are 1, 2, 3 and 1, 3.
    if (start == destination || node == unvisited.end()) return tree;
    unvisited.erase(node);
    for (const MapEdgeData& edge : edges) {
        const auto next = OtherEnd(edge, start);
        if (!next) continue;
        Tree child = GetPath(*next, destination, unvisited, edges);
        if (child.item == destination || !child.children.empty()) tree.children.push_back(std::move(child));
    }
    // Frees the node for other ways; otherwise a node that two ways share would be missing from
    // the second. Its new place in the list doesn't matter.
    unvisited.push_back(start);
    return tree;
}

}  // namespace

Tree WorldMapPathFindingMechanism::GetPathFromData(const WorldMapData& map, std::int32_t start,
                                                   std::int32_t destination) {
    Tags unvisited;
    for (const MapNodeData& node : map.MapNodes()) unvisited.push_back(node.tag);
    return GetPath(start, destination, unvisited, map.MapEdges());
}

float WorldMapPathFindingMechanism::CalculateMilestoneProgressRatio(const WorldMapData& map,
                                                                    const WorldProgress& progress, std::int32_t start,
                                                                    std::int32_t target, bool ignoreFirst) {
    float best = -1;
    for (const Tags& path : GetPathFromData(map, start, target).GetPathsWithDepthFirstSearch()) {
        // A tree without children still lists one path, which is the start alone.
        if (path.size() < 2) continue;
        int battles = 0, won = 0;
        for (const std::int32_t tag : path) {
            const MapNodeData* node = map.GetMapNode(tag);
            if (!node || !node->HasBattle() || (ignoreFirst && tag == start)) continue;
            const MapNodeProgress* played = progress.GetMapNodeProgress(tag);
            ++battles;
            won += played && played->StarsEarned() > 0;
        }
        // With 3 of 4 battles won on one way and 1 of 2 on another, the result is 0.75.
        if (battles > 0) best = std::max(best, static_cast<float>(won) / static_cast<float>(battles));
    }
    if (best < 0) {
        Brimwick::Logging::LogErrorFormat("Failed to find any path from node tag {0} to {1}", start, target);
    }
    return best;
}

}  // namespace Qarn
