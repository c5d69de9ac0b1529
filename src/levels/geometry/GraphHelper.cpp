/*
 * Turns the text of a pathway into a route over the nodes of a walk graph, and answers questions
 * about those nodes. PathFromString splits the text into key nodes, joins the shortest routes
 * between them and hands the nodes to a Pathway, which computes the geometry. The graph is passed
 * in, and nothing is kept between calls. PathFromString doesn't mark pathways as discontinuous:
 * that takes a call of EvaluatePath, and another one whenever nodes of the graph are disabled or
 * enabled.
 */
#include "levels/geometry/GraphHelper.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <limits>
#include <optional>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "framework/Logging.h"

namespace Qarn {

namespace {

// The nodes that a pathway has to pass.
struct Keynodes {
    explicit Keynodes(std::string_view path) {
        for (const std::string_view keynode : Engine::Split(path, '_')) {
            const auto star = keynode.find('*');
            // The size is read before the node is added, so it is the position of this node:
            // "3_7*_12" gives the indexes 3, 7, 12 and the loop 1.
            if (star != std::string_view::npos) loop = indexes.size();
            indexes.push_back(Engine::ParseNumber<std::int32_t>(keynode.substr(0, star)).value_or(0));
        }
    }

    std::vector<std::int32_t> indexes;
    std::optional<std::size_t> loop;  // the position in the list to which units return from the last
};

// Returns the nodes on the way over the key nodes, or none if there is no way.
std::vector<std::int32_t> NodesFromKeynodes(const GraphLevelData& graph, const Keynodes& keynodes,
                                            std::int32_t& loopNodeIndex) {
    std::vector<std::int32_t> nodes;
    for (std::size_t i = 1; i < keynodes.indexes.size(); ++i) {
        const auto route = GraphHelper::NodesFrom(graph, keynodes.indexes[i - 1], keynodes.indexes[i]);
        // A single node means that the same key node stands twice in a row. That counts as no way,
        // like an empty route.
        if (route.size() < 2) return {};
        if (keynodes.loop == i - 1) loopNodeIndex = static_cast<std::int32_t>(nodes.size());
        // The last node is left out, because the next route starts with it.
        nodes.insert(nodes.end(), route.begin(), route.end() - 1);
    }
    const std::int32_t last = keynodes.indexes.back();
    // A loop needs the way back, so that the pathway ends with the same graph node that stands at
    // loopNodeIndex. Without a loop, the route from the last node to itself adds just that node,
    // which the routes above left out.
    const auto end = GraphHelper::NodesFrom(graph, last, keynodes.loop ? keynodes.indexes[*keynodes.loop] : last);
    nodes.insert(nodes.end(), end.begin(), end.end());
    return nodes;
}

PathNode ToPathNode(const GraphLevelData& graph, std::int32_t index, std::int32_t nextIndex) {
    const GraphNode &node = *graph.GetGraphNode(index), &next = *graph.GetGraphNode(nextIndex);
    return {.index = index,
            .point = node.point,
            .weight = (node.weight + next.weight) / 2,
            .projectileSafe = node.safe && next.safe,
            .tight = node.tight};
}

}  // namespace

std::unique_ptr<Pathway> GraphHelper::PathFromString(const GraphLevelData& graph, std::string_view path) {
    std::int32_t loopNodeIndex = Pathway::NO_LOOP;
    const std::vector<std::int32_t> indexes = NodesFromKeynodes(graph, Keynodes(path), loopNodeIndex);
    if (indexes.size() < 2) {
        Brimwick::Logging::LogErrorFormat("The walk graph has no path {0}", path);
        return nullptr;
    }
    std::vector<PathNode> nodes;
    for (std::size_t i = 0; i < indexes.size(); ++i) {
        // The last node is paired with itself and so keeps its own weight. Others get the average
        // with the next node: 1 and 0.5 give 0.75.
        nodes.push_back(ToPathNode(graph, indexes[i], indexes[std::min(i + 1, indexes.size() - 1)]));
    }
    return std::make_unique<Pathway>(std::move(nodes), std::string(path), loopNodeIndex);
}

std::vector<std::int32_t> GraphHelper::NodesFrom(const GraphLevelData& graph, std::int32_t start, std::int32_t end) {
    if (!graph.GetGraphNode(start) || !graph.GetGraphNode(end)) return {};

    // Dijkstra's algorithm. Of routes with the same length, the one that was found first counts.
    struct Step {
        std::int32_t index, from;
        float distance;  // from the start
    };
    std::array<std::int32_t, GraphLevelData::NO_NODE> cameFrom;
    cameFrom.fill(GraphLevelData::NO_NODE);
    std::vector<Step> steps = {{start, start, 0}};  // sorted by distance
    for (std::size_t i = 0; i < steps.size(); ++i) {
        // This has to be a copy, because the insertion below can move the memory of the vector.
        const Step step = steps[i];
        // A node can be in the list several times, reached over different neighbours. Its first
        // step is the shortest, so later ones are skipped.
        if (cameFrom[step.index] != GraphLevelData::NO_NODE) continue;
        cameFrom[step.index] = step.from;
        if (step.index == end) break;

        const GraphNode& node = *graph.nodes[step.index];
        for (const std::int32_t neighbour : node.neighbours) {
            const GraphNode& next = *graph.nodes[neighbour];
            if (next.disabled || cameFrom[neighbour] != GraphLevelData::NO_NODE) continue;
            const float distance = step.distance + glm::distance(node.point, next.point);
            // The search begins behind the current step, as those before it are done. Behind equal
            // distances, the new step keeps the order in which they were found.
            const auto position =
                std::ranges::upper_bound(steps.begin() + i + 1, steps.end(), distance, {}, &Step::distance);
            steps.insert(position, {neighbour, step.index, distance});
        }
    }
    if (cameFrom[end] == GraphLevelData::NO_NODE) return {};

    std::vector<std::int32_t> route = {end};
    while (route.back() != start) route.push_back(cameFrom[route.back()]);
    std::ranges::reverse(route);
    return route;
}

void GraphHelper::EvaluatePath(const GraphLevelData& graph, Pathway& pathway) {
    pathway.SetDiscontinuous(std::ranges::any_of(pathway.PathNodes(), [&](const PathNode& pathNode) {
        const GraphNode* node = graph.GetGraphNode(pathNode.index);
        return node && node->disabled;
    }));
}

std::int32_t GraphHelper::GetNearestNode(const GraphLevelData& graph, const Engine::Vec2& position,
                                         std::int32_t currentNode) {
    std::int32_t nearest = GraphLevelData::NO_NODE;
    float nearestDistance = std::numeric_limits<float>::max();
    for (std::int32_t i = 0; i < std::ssize(graph.nodes); ++i) {
        if (!graph.nodes[i] || i == currentNode) continue;
        const float distance = glm::distance(position, graph.nodes[i]->point);
        // Disabled nodes count too. Of nodes at the same distance, the one with the lowest index
        // stays.
        if (distance >= nearestDistance) continue;
        nearest = i;
        nearestDistance = distance;
    }
    return nearest;
}

}  // namespace Qarn
