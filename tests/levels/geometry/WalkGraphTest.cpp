/*
 * Reads walk graphs and wall graphs from rows, turns path strings such as 1_3 into pathways, and
 * looks up nearest nodes, nearest pathways and lines of sight. The route of a pathway is compared
 * as the list of its node indices. The captured log is checked as well, since bad rows and paths
 * are reported there.
 */
#include <gmock/gmock.h>

#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/RowReader.h"
#include "engine/App.h"
#include "levels/geometry/GraphHelper.h"
#include "levels/geometry/WallgraphLevelData.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

class WalkGraphTest : public testing::Test {
protected:
    template <class Graph>
    static Graph Read(const std::string& text) {
        Row row(text);
        RowReader words(row);
        Graph graph;
        ReadValue(words, graph);
        return graph;
    }

    // The route of a pathway, or nothing if there is none.
    static std::vector<std::int32_t> RouteOf(const Pathway* pathway) {
        std::vector<std::int32_t> nodes;
        if (!pathway) return nodes;
        for (const PathNode& node : pathway->PathNodes()) nodes.push_back(node.index);
        return nodes;
    }

    Engine::App app;
    Engine::CapturedLog log;
};

TEST_F(WalkGraphTest, ReadsNodes) {
    // A node is its index, x, y, weight, flags and neighbours up to 255; a coordinate of 255 ends
    // nothing. The flags 13 = 8 + 4 + 1 set tight, disabled and safe. A weight of 0 becomes 1, and
    // the cut off node 9 is dropped without a message.
    const auto graph =
        Read<GraphLevelData>("graph 0 100 200 1 0 1 255 1 255.0 200 0.5 13 0 2 255 2 200 200 0 0 1 255.0 9 255 300 7");
    EXPECT_EQ(graph.nodes.size(), 3);
    const GraphNode& node = *graph.GetGraphNode(1);
    EXPECT_EQ(node.point, Vec2(255, 200));
    EXPECT_EQ(node.weight, 0.5f);
    EXPECT_TRUE(node.safe && node.disabled && node.tight);
    EXPECT_THAT(node.neighbours, ElementsAre(0, 2));
    EXPECT_THAT(graph.GetGraphNode(2)->neighbours, ElementsAre(1));
    EXPECT_EQ(graph.GetGraphNode(2)->weight, 1);
    for (const std::int32_t index : {-1, 3, 255}) EXPECT_FALSE(graph.GetGraphNode(index));
    EXPECT_EQ(log.Take(), "");
}

TEST_F(WalkGraphTest, DropsWhatAGraphCannotHave) {
    // Node 1 is there so that the neighbours of node 0 are known. Of its 18 neighbours 16 are
    // kept, with one message for the node.
    std::string crowded = "graph 1 0 0 1 0 255 0 0 0 1 0";
    for (int i = 0; i < 18; ++i) crowded += " 1";
    EXPECT_EQ(Read<GraphLevelData>(crowded + " 255").GetGraphNode(0)->neighbours.size(), 16);
    EXPECT_EQ(log.Take(), "Node 0 of a graph has more than 16 neighbours\n");

    // Neighbours can be checked only after all nodes are read, as node 1 comes last. A refused
    // node must still be read up to its 255, or the next one would start at the wrong word.
    const auto graph =
        Read<GraphLevelData>("graph 0 0 0 1 0 -1 1 7 300 255 -1 0 0 1 0 255 300 0 0 1 0 255 1 0 0 1 0 255");
    EXPECT_THAT(graph.GetGraphNode(0)->neighbours, ElementsAre(1));
    EXPECT_EQ(log.Take(),
              "A graph can't have a node -1\nA graph can't have a node 300\n"
              "A node of a graph has the unknown neighbour -1\nA node of a graph has the unknown neighbour 7\n"
              "A node of a graph has the unknown neighbour 300\n");
}

// A diamond from 1 over 2 or 4 to 3, a long way around over 5, and 6, from which no way leads back.
constexpr const char* DIAMOND =
    " 2 10 10 1 1 1 3 255 4 10 -10 1 0 1 3 255 3 20 0 1 9 2 4 5 6 255 5 10 90 3 0 1 3 255 6 30 0 1 0 255";

TEST_F(WalkGraphTest, FindsPathways) {
    // The ways over 2 and over 4 are equally long, so the order of the neighbours of node 1
    // decides.
    const std::string upFirst = std::string("graph 1 0 0 1 1 2 4 5 255") + DIAMOND;
    const std::string downFirst = std::string("graph 1 0 0 1 1 4 2 5 255") + DIAMOND;
    // A second entry for node 2 replaces the first, now with the flag 4 for disabled. A pathway
    // may start at such a node, but not end there or pass through it.
    const std::string upDisabled = upFirst + " 2 10 10 1 4 1 3 255";
    const struct {
        std::string graph, path;
        std::vector<std::int32_t> route;
        std::int32_t loopNodeIndex = Pathway::NO_LOOP;
    } cases[] = {
        {upFirst, "1_3", {1, 2, 3}},
        {downFirst, "1_3", {1, 4, 3}},
        {upDisabled, "1_3", {1, 4, 3}},
        {upDisabled, "2_3", {2, 3}},
        {upDisabled, "1_2", {}},
        {upFirst, "1_5_3", {1, 5, 3}},
        {upFirst, "5_1*_3", {5, 1, 2, 3, 2, 1}, 1},
        {upFirst, "1*_3_6", {1, 2, 3}, 0},
        {upFirst, "1_3*", {1, 2, 3}},
        {upFirst, "6_1", {}},
        {upFirst, "3", {}},
        {upFirst, "3_3", {}},
        {upFirst, "1_9", {}},
        {upFirst, "1_-1", {}},
        {upFirst, "1_300", {}},
        {upFirst, "", {}},
    };
    // A star marks the loop node, whose index is its place in the route: 5_1*_3 goes on from 3
    // back to 1, at place 1. 1*_3_6 must stop at 3, as no way leads from 6 back to 1. A star on
    // the last node makes no loop.
    for (const auto& c : cases) {
        // The graph is destroyed at the end of this statement, so the pathway must not refer to
        // it.
        const auto pathway = GraphHelper::PathFromString(Read<GraphLevelData>(c.graph), c.path);
        EXPECT_EQ(RouteOf(pathway.get()), c.route) << c.path;
        EXPECT_EQ(log.Take(), pathway ? "" : "The walk graph has no path " + c.path + "\n");
        if (!pathway) continue;
        EXPECT_EQ(pathway->Name(), c.path);
        EXPECT_EQ(pathway->LoopNodeIndex(), c.loopNodeIndex) << c.path;
    }
}

TEST_F(WalkGraphTest, PathwaysHaveTheFlagsOfTheirNodes) {
    const auto graph = Read<GraphLevelData>(std::string("graph 1 0 0 2 1 2 4 5 255") + DIAMOND);
    const auto nodes = GraphHelper::PathFromString(graph, "1_2_3_5")->PathNodes();
    // A leg is safe if both its nodes are: 3 has the flag, but 5 doesn't. Its weight is the mean
    // of both, (2 + 1) / 2 = 1.5 for the first, while the last node keeps its own 3.
    EXPECT_THAT(std::vector({nodes[0].projectileSafe, nodes[1].projectileSafe, nodes[2].projectileSafe}),
                ElementsAre(true, true, false));
    EXPECT_THAT(std::vector({nodes[0].tight, nodes[2].tight}), ElementsAre(false, true));
    EXPECT_THAT(std::vector({nodes[0].weight, nodes[2].weight, nodes[3].weight}), ElementsAre(1.5f, 2, 3));
}

TEST_F(WalkGraphTest, FindsTheNearestNodeAndPathway) {
    auto graph = Read<GraphLevelData>(std::string("graph 1 0 0 1 4 2 4 5 255") + DIAMOND);
    // The last argument is a node to leave out: without 2, the nearest to (12, 11) is 3.
    EXPECT_EQ(GraphHelper::GetNearestNode(graph, {12, 11}, 3), 2);
    EXPECT_EQ(GraphHelper::GetNearestNode(graph, {12, 11}, 2), 3);
    EXPECT_EQ(GraphHelper::GetNearestNode({}, {12, 11}, 2), GraphLevelData::NO_NODE);

    std::vector<std::shared_ptr<const Pathway>> pathways;
    EXPECT_FALSE(GetNearestContinuousPath(pathways, {0, 0}));
    for (const char* path : {"1_2", "3_6", "5_3"}) {
        auto pathway = GraphHelper::PathFromString(graph, path);
        // GetNearestContinuousPath gets no graph, so what it has to know of disabled nodes must be
        // in the pathways before.
        GraphHelper::EvaluatePath(graph, *pathway);
        pathways.push_back(std::move(pathway));
    }
    EXPECT_EQ(GetNearestContinuousPath(pathways, {5, 5}), pathways[2].get());  // the first starts at a disabled node
    EXPECT_EQ(GetNearestContinuousPath(pathways, {25, 5}), pathways[1].get());
}

TEST_F(WalkGraphTest, WallsBlockTheLineOfSight) {
    const auto wallgraph =
        Read<WallgraphLevelData>("wallgraph 0 100 200 0 0 1 255 1 150 200 0 0 0 2 255 2 200 250 0 0 1 255");
    // Nodes 0 and 1 name each other, and so do 1 and 2, but each pair makes one wall.
    EXPECT_EQ(wallgraph.walls.size(), 2);
    EXPECT_EQ(wallgraph.walls[1].a, Vec2(150, 200));
    EXPECT_EQ(wallgraph.walls[1].b, Vec2(200, 250));
    EXPECT_FALSE(wallgraph.HasLineOfSight({120, 190}, {130, 210}));
    EXPECT_TRUE(wallgraph.HasLineOfSight({120, 190}, {130, 199}));
    EXPECT_FALSE(wallgraph.HasLineOfSight({200, 200}, {150, 250}));
    EXPECT_TRUE(WallgraphLevelData().HasLineOfSight({0, 0}, {500, 500}));
}

}  // namespace
}  // namespace Qarn
