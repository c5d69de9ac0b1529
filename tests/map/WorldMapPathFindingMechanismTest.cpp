/*
 * Checks the search for ways between nodes of a world map and the share of battles won on the way
 * to a milestone. Both tests use one small map that is parsed from text, with a circle, a fork
 * without a battle, a level that can't be reached and a road to a node that isn't there. Roads can
 * be walked in both directions.
 */
#include "map/WorldMapPathFindingMechanism.h"

#include <gmock/gmock.h>

#include <map>
#include <string>

#include "data/rowformat/ZothgridFileParser.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::UnorderedElementsAre;
using Path = std::vector<std::int32_t>;

// Levels 1 to 5 and the fork 9. 1 and 3 are joined directly and by way of 2; nothing leads to 5.
constexpr const char* Nodes = R"(
mapnode 0 0 1 level 0 100 // a
mapnode 0 0 2 level 0 100 // b
mapnode 0 0 3 level 0 100 // c
mapnode 0 0 4 level 0 100 // d
mapnode 0 0 5 level 0 100 // e
mapnode 0 0 9 none 0 100
mapedge 1 2 0 0 0
mapedge 2 3 0 0 0
mapedge 3 1 0 0 0
mapedge 3 4 0 0 0
mapedge 9 4 0 0 0
mapedge 1 77 0 0 0
)";

struct WorldMapPaths : testing::Test {
    WorldMapPaths() { ZothgridFileParser::Parse(Nodes, map, "map"); }
    WorldMapData map;
};

// Levels 1, 2 and 3 form a circle, so a search that entered a node twice could go round without
// end. If the target can't be reached, the result is a single path with the start alone, the same
// as when start and target are equal.
TEST_F(WorldMapPaths, VisitNoNodeTwice) {
    const auto paths = [&](std::int32_t from, std::int32_t to) {
        return WorldMapPathFindingMechanism::GetPathFromData(map, from, to).GetPathsWithDepthFirstSearch();
    };
    EXPECT_THAT(paths(1, 4), UnorderedElementsAre(Path{1, 2, 3, 4}, Path{1, 3, 4}));
    EXPECT_THAT(paths(4, 2), UnorderedElementsAre(Path{4, 3, 2}, Path{4, 3, 1, 2}));
    EXPECT_THAT(paths(1, 1), ElementsAre(Path{1}));
    EXPECT_THAT(paths(1, 5), ElementsAre(Path{1})) << "there is no way";
}

// The ratio is the number of won levels on a path divided by its levels, and the path with the
// highest share counts. With 1 won, the short way gives 1/3 and the long one 1/4. With 1 and 2
// won, the long way gives 2/4 and beats 1/3. Ignoring the first node takes it out of both numbers.
// The result is -1 if there is no way or no level is left to count.
TEST_F(WorldMapPaths, TellHowFarTheMilestoneIs) {
    const struct {
        const char* what;
        Path won;
        std::int32_t start, target;
        bool ignoreFirst;
        float ratio;
    } cases[] = {
        {"nothing is won", {}, 1, 4, false, 0},
        {"the best way counts, not the one with more battles", {1}, 1, 4, false, 1 / 3.0f},
        {"the way round has more of them", {1, 2}, 1, 4, false, 0.5f},
        {"all of the short way", {1, 3, 4}, 1, 4, false, 1},
        {"the start was the last milestone", {3}, 3, 4, true, 0},
        {"the start was the last milestone, and the next one is won", {4}, 3, 4, true, 1},
        {"the start counts", {4}, 3, 4, false, 0.5f},
        {"forks don't count", {4}, 9, 4, false, 1},
        {"only a fork is left", {}, 4, 9, true, -1},
        {"no way", {}, 1, 5, false, -1},
        {"no way at all", {1}, 1, 1, false, -1},
    };
    for (const auto& each : cases) {
        // The log is new for each case, so the last check sees the messages of that case alone. A
        // result of -1 has to be logged, and other results must leave the log empty.
        Engine::CapturedLog log;
        WorldProgress progress([] {});
        // Two stars are enough for a level to count as won.
        for (const std::int32_t tag : each.won) progress.GetOrCreateMapNodeProgress(tag).SetStarsEarned(2);
        EXPECT_FLOAT_EQ(WorldMapPathFindingMechanism::CalculateMilestoneProgressRatio(map, progress, each.start,
                                                                                      each.target, each.ignoreFirst),
                        each.ratio)
            << each.what;
        EXPECT_EQ(log.Take().empty(), each.ratio >= 0) << each.what;
    }
}

}  // namespace
}  // namespace Qarn
