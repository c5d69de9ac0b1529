/*
 * Checks how the rows of a world map file become its settings, nodes and roads. The first test
 * parses rows directly and reads back the values, including rows that are wrong or repeated. The
 * second loads a map by name through an App and checks the angles that roads get when the file has
 * no curve for them.
 */
#include "map/WorldMapData.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(WorldMapData, IsReadFromRows) {
    Engine::CapturedLog log;
    WorldMapData map;
    EXPECT_EQ(map.BackgroundFileName(), "map_gradient");
    ParseRows(map, R"(
        levels_path level/forest
        clear 255 0 51 255
        background art/sea.png 256 255 0 255
        background none 1 2 3
        clouds 1 0 1.5
        root 4
        energy_cost 6
        sheet art/map_trees.png
        mapnode 412.5 96 4 level 3 2.5 THE   BRIDGE // bridge
        mapnode 0 0 5 timelock 0 1 // 90
        mapnode 0 0 6 raid 4 1 ORCS
        mapnode 0 0 4 none 0 1
        mapnode 0 0 7 castle 0 1
        mapedge 4 5 1 2 0.5 3 4
        bridge 1)");
    // An unknown type of node and an unknown key are logged, and the rows around them are still
    // read.
    EXPECT_EQ(log.Take(),
              "There is no type of map nodes with the name castle\n"
              "Not supported key for world map data parsing bridge\n");

    EXPECT_EQ(map.LevelsPath(), "level/forest");
    // Colors are given from 0 to 255 and kept from 0 to 1, so 51 becomes 0.2.
    EXPECT_EQ(map.ClearColor(), (Engine::Color{1, 0, 0.2f, 1}));
    // The row with "none" clears the name of the file but leaves the color of the background row
    // before it. The 256 in that row comes out as a red of 0.
    EXPECT_THAT(map.BackgroundFileName(), IsEmpty());
    EXPECT_EQ(map.BackgroundColor(), (Engine::Color{0, 1, 0, 1}));
    EXPECT_TRUE(map.HasClouds());
    EXPECT_FALSE(map.HasCloudsShadow());
    EXPECT_EQ(map.RootMapNodeTag(), 4);
    EXPECT_EQ(map.EnergyCost(), 6);
    EXPECT_THAT(map.Sheets(), ElementsAre("map_trees"));

    const MapNodeData& bridge = *map.GetMapNode(4);  // the first of two
    EXPECT_EQ(bridge.pos, (Engine::Vec2{412.5f, 96}));
    EXPECT_TRUE(bridge.HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE));
    EXPECT_FALSE(bridge.HasFlag(MapNodeFlag::MAPNODE_BIT_IMMEDIATEOPEN));
    // Several spaces in a name become one. What follows the slashes depends on the type of the
    // node: a file name for the level, seconds for the time lock.
    EXPECT_EQ(bridge.nameKey, "THE BRIDGE");
    EXPECT_EQ(bridge.levelFileName, "bridge");
    EXPECT_EQ(map.GetMapNode(5)->unlockTimeSeconds, 90);
    EXPECT_EQ(map.GetMapNode(6)->nameKey, "ORCS");
    EXPECT_EQ(map.GetMapNode(8), nullptr);
    EXPECT_EQ(map.GetMaxStars(), 6);
    // The points of a curve are read three numbers at a time. The two numbers left over at the end
    // of the row make no second point.
    EXPECT_EQ(map.MapEdges()[0].nodes.size(), 1u);
}

// A road turns left at node 2, and a side road joins it there from behind.
TEST(WorldMapData, RoadsWithoutACurveBendAtTheirNodes) {
    const Engine::TemporaryFolder content;
    // The file has to exist before the map is asked for by name below.
    content.Write("map/bend.txt", R"(
        mapnode 0 0 1 none 0 1
        mapnode 100 0 2 none 0 1
        mapnode 100 100 3 none 0 1
        mapnode 0 10 4 none 0 1
        mapedge 1 2
        mapedge 3 2
        mapedge 4 2 7 8 0)");
    const Engine::App app({.contentFolder = content.Path()});
    const std::vector<MapEdgeData>& roads = WorldMapData::Get("map/bend").MapEdges();

    constexpr float Pi = std::numbers::pi_v<float>;
    // A road without a curve gets a point at each of its two ends.
    ASSERT_EQ(roads[0].nodes.size(), 2u);
    EXPECT_EQ(roads[0].nodes[1].p, Engine::Vec2(100, 0));
    EXPECT_FLOAT_EQ(roads[0].nodes[0].t, 0);
    // The first road arrives at angle 0 and the way goes on to node 3 at Pi / 2, so the bend is
    // halfway, at Pi / 4. The side road from node 4 has no influence on it. The remainder makes
    // angles equal that differ by full turns.
    EXPECT_FLOAT_EQ(std::remainder(roads[0].nodes[1].t, 2 * Pi), Pi / 4);
    // The road from node 3 to node 2 leads straight down, hence -Pi / 2 at its start.
    EXPECT_FLOAT_EQ(roads[1].nodes[0].t, -Pi / 2);
    EXPECT_EQ(roads[2].nodes.size(), 1u) << "the file has a curve";
}

}  // namespace
}  // namespace Qarn
