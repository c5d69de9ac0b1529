#include "screens/worldmap/WorldMapReveal.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "data/rowformat/ZothgridFileParser.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {
namespace {

// A level, a fork with two levels behind it, and a time lock behind one of these. 4 and 5 are joined, too.
constexpr const char* Map = R"(
mapnode 0 0 1 level 0 100 // a
mapnode 0 0 3 none 0 100
mapnode 0 0 4 level 0 100 // b
mapnode 0 0 5 level 0 100 // c
mapnode 0 0 6 timelock 0 100 // 60
mapnode 0 0 7 level 0 100 // d
mapedge 3 4 0 0 0
mapedge 3 1 0 0 0
mapedge 3 5 0 0 0
mapedge 4 5 0 0 0
mapedge 6 5 0 0 0
mapedge 6 7 0 0 0
mapedge 7 99 0 0 0
)";

class WorldMapRevealTest : public testing::Test {
protected:
    WorldMapRevealTest() {
        ZothgridFileParser::Parse(Map, map_, "map");
        progress_.GetOrCreateMapNodeProgress(1).SetIsShown(true);
    }

    // Shows the map after these nodes have been won. Returns the roads that open, each as "1-3" in the direction in
    // which it appears, with a "!" if it leads to a new node.
    std::string Open(const std::vector<std::int32_t>& won) {
        for (const std::int32_t tag : won) progress_.GetOrCreateMapNodeProgress(tag).SetStarsEarned(1);
        std::string roads;
        for (const auto& [edge, isStartNodePassed, target, isTargetNew] : WorldMapReveal::Open(map_, progress_)) {
            const std::int32_t from = isStartNodePassed ? edge->fromTag : edge->toTag;
            roads +=
                fmt::format("{}-{}{} ", from, isStartNodePassed ? edge->toTag : edge->fromTag, isTargetNew ? "!" : "");
            EXPECT_EQ(target->tag, isStartNodePassed ? edge->toTag : edge->fromTag);
        }
        return roads;
    }
    std::string Known() const {
        std::string roads;
        for (const MapEdgeData& edge : map_.MapEdges()) {
            if (WorldMapReveal::IsKnown(edge, progress_)) roads += fmt::format("{}-{} ", edge.fromTag, edge.toTag);
        }
        return roads;
    }

    WorldMapData map_;
    WorldProgress progress_{[] {}};
};

TEST_F(WorldMapRevealTest, RoadsOpenFromWonNodes) {
    EXPECT_EQ(Open({}), "") << "a new player has one level";
    EXPECT_EQ(Open({1}), "1-3! 3-5! 3-4! ") << "the fork is passed at once, and its roads open after the one to it";
    EXPECT_EQ(Known(), "3-4 3-1 3-5 ");
    EXPECT_EQ(Open({}), "") << "each road opens once";
    EXPECT_FALSE(progress_.CheckMapNodeWon(4));
    EXPECT_EQ(Open({5}), "5-4 5-6! 6-7! ") << "a road to a level that the player has seen brings nothing new";
    EXPECT_TRUE(progress_.GetMapNodeProgress(7)->IsNew());
    EXPECT_EQ(Open({7}), "") << "the map has no node 99";
}

// As in a save of a player who has won levels that the map hasn't shown.
TEST_F(WorldMapRevealTest, NodesThatAreWonOpenTheirRoadsTogether) {
    EXPECT_EQ(Open({1, 4, 5}), "1-3! 3-5! 5-4! 5-6! 6-7! 3-4 ");
}

}  // namespace
}  // namespace Qarn
