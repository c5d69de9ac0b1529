/*
 * Reads a walk graph from the values that are left in a row. ReadValue cuts them into pieces at
 * each 255, ReadNode turns a piece into the node at its index, and a last pass over the finished
 * graph drops neighbours that don't exist.
 */
#include "levels/geometry/GraphLevelData.h"

#include <algorithm>

#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// This is compared as text, before numbers are parsed, which is why 255.0 can be a coordinate.
constexpr std::string_view NODE_SEPARATOR = "255";
constexpr std::size_t MAX_NEIGHBOURS = 16;
constexpr std::int32_t SAFE_BIT = 1, DISABLED_BIT = 4, TIGHT_BIT = 8;

void ReadNode(RowReader row, GraphLevelData& graph) {
    const std::int32_t index = row.Int();
    if (index < 0 || index >= GraphLevelData::NO_NODE) {
        return Logging::LogErrorFormat("A graph can't have a node {0}", index);
    }
    if (index >= std::ssize(graph.nodes)) graph.nodes.resize(index + 1);

    // A later node with the same index replaces the earlier one.
    GraphNode& node = graph.nodes[index].emplace();
    node.point = row.Vector2();
    // Units without speed would never arrive.
    if (const float weight = row.Float(); weight > 0) node.weight = weight;
    const std::int32_t bits = row.Int();
    node.safe = bits & SAFE_BIT;
    node.disabled = bits & DISABLED_BIT;
    node.tight = bits & TIGHT_BIT;
    while (row.HasMore()) {
        const std::int32_t neighbour = row.Int();
        if (neighbour == GraphLevelData::NO_NODE) return;
        if (node.neighbours.size() == MAX_NEIGHBOURS) {
            return Logging::LogErrorFormat("Node {0} of a graph has more than {1} neighbours", index, MAX_NEIGHBOURS);
        }
        node.neighbours.push_back(neighbour);
    }
}

// This has to wait until all nodes are read, since a node may name one that comes later.
// GraphHelper::NodesFrom relies on it and looks up neighbours without a check.
void RemoveUnknownNeighbours(GraphLevelData& graph) {
    for (auto& node : graph.nodes) {
        if (!node) continue;
        std::erase_if(node->neighbours, [&](std::int32_t neighbour) {
            if (graph.GetGraphNode(neighbour)) return false;
            Logging::LogErrorFormat("A node of a graph has the unknown neighbour {0}", neighbour);
            return true;
        });
    }
}

}  // namespace

void ReadValue(RowReader& row, GraphLevelData& graph) {
    graph.nodes.clear();
    const RowParams tokens = row.Row().From(row.Row().Count() - row.Left());
    auto start = tokens.begin();
    // A node is read only when its closing 255 is found. Empty pieces, as between two separators
    // in a row, are skipped.
    for (auto end = start; (end = std::find(start, tokens.end(), NODE_SEPARATOR)) != tokens.end(); start = end + 1) {
        if (end != start) ReadNode(RowReader(RowParams({start, end}), 0), graph);
    }
    RemoveUnknownNeighbours(graph);
}

}  // namespace Qarn
