#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "levels/geometry/GraphLevelData.h"
#include "levels/geometry/Pathway.h"

namespace Qarn {

// Finds routes through the walk graph of a level.
class GraphHelper {
public:
    // Builds the shortest pathway through some nodes of the graph: "3_7_12" leads from node 3 over 7 to 12. From the
    // end of "3_7*_12" units return to 7, and so on. Returns null and logs an error if the graph has no such pathway.
    static std::unique_ptr<Pathway> PathFromString(const GraphLevelData& graph, std::string_view path);

    // Returns the indexes of the nodes of the shortest route, with both ends, or none if there is no route.
    static std::vector<std::int32_t> NodesFrom(const GraphLevelData& graph, std::int32_t start, std::int32_t end);

    // Marks the pathway as discontinuous if one of its nodes is disabled.
    static void EvaluatePath(const GraphLevelData& graph, Pathway& pathway);

    // Returns the index of the node that is nearest to the position, except the current one, or NO_NODE.
    static std::int32_t GetNearestNode(const GraphLevelData& graph, const Engine::Vec2& position,
                                       std::int32_t currentNode);
};

}  // namespace Qarn
