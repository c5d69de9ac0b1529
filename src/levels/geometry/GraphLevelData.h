#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Vectors.h"

namespace Qarn {

struct GraphNode {
    Engine::Vec2 point{0, 0};              // position
    float weight = 1;                      // factor of the speed of units near the node
    bool safe = false;                     // units between two safe nodes can't be shot
    bool disabled = false;                 // pathways can start here, but not lead here
    bool tight = false;                    // units stay close to the middle of the pathway
    std::vector<std::int32_t> neighbours;  // indexes of the nodes to which a pathway can continue
};

// The walk graph of a level, from which GraphHelper builds pathways:
//
//   graph 0 -40 420 1 0 1 255 1 260 420 1 0 0 2 255 2 480 300 1 8 1 255
//
// Each node has an index below 255, a position, a weight, bits (1: safe, 4: disabled, 8: tight) and up to 16
// neighbours. It ends with 255, so a coordinate of 255 is written as 255.0.
struct GraphLevelData {
    static constexpr std::int32_t NO_NODE = 255;

    std::vector<std::optional<GraphNode>> nodes;  // by index

    // Returns null if there is no such node.
    const GraphNode* GetGraphNode(std::int32_t index) const {
        return index >= 0 && index < std::ssize(nodes) && nodes[index] ? &*nodes[index] : nullptr;
    }
};

void ReadValue(RowReader& row, GraphLevelData& graph);

}  // namespace Qarn
