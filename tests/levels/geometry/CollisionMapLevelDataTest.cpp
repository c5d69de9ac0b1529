/*
 * Checks a grid of blocked and open cells: reading it, numbering its regions, opening and closing
 * cell values, testing lines, moving points to open cells and finding walks. Most tests draw a
 * small map as text and ask about the centers of its cells. The last one compares the methods with
 * each other on a random map.
 */
#include "data/rowformat/RowReader.h"
#include "levels/geometry/CollisionMapLevelData.h"

#include <gmock/gmock.h>

#include <string>

#include "engine/App.h"
#include "engine/base/Random.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

class CollisionMapTest : public testing::Test {
protected:
    // Draws a map with cells of 10 x 10 units as one sees it, with the highest row first: "." is open, a digit is the
    // value of a cell.
    static CollisionMapLevelData Draw(const std::vector<std::string>& rows) {
        std::string characters;
        // The map stores its lowest row first, so the drawing is read from the bottom up. '!' is
        // value 0 and the characters after it are 1, 2 and so on: a drawn 3 becomes '$'.
        for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
            for (const char cell : *row) characters += static_cast<char>('!' + (cell == '.' ? 0 : cell - '0'));
        }
        return CollisionMapLevelData({rows[0].size(), rows.size()}, {10, 10}, characters);
    }
    static Vec2 Center(int x, int y) { return {x * 10 + 5, y * 10 + 5}; }

    Engine::App app;
    Engine::CapturedLog log;
};

TEST_F(CollisionMapTest, ReadsItsRow) {
    CollisionMapLevelData map;
    const auto read = [&](const std::string& text) {
        Row row(text);
        RowReader words(row);
        ReadValue(words, map);
        return log.Take();
    };
    // Returns the cells that are open, as digits: 0 to 2 below, 3 to 5 above.
    const auto openCells = [&] {
        std::string open;
        for (int i = 0; i < 6; ++i) {
            const Vec2 center(i % 3 * 10 + 5, i / 3 * 20 + 10);
            if (map.LineClearFrom(center, center)) open += std::to_string(i);
        }
        return open;
    };
    // Six cells get seven characters, and the extra one is ignored without a message. '4' comes 19
    // after '!', a value that is still known.
    EXPECT_EQ(read("collision_map 3 2 10 20 !\"!!4!!"), "");
    EXPECT_EQ(openCells(), "0235");
    // '5' would be value 20 and is unknown, like '~'. With the two missing cells that makes 4, and
    // all of them count as blocked.
    EXPECT_EQ(read("collision_map 3 2 10 20 !!5~"), "4 cells of a collision map are missing or unknown\n");
    EXPECT_EQ(openCells(), "01");

    // The product of -3 and -2 would fit the six characters, and 70000 x 70000 exceeds 32 bits, so
    // the sizes must be checked one by one. A refused row also empties the map that was read
    // before.
    for (const char* sizes : {"0 2 10 10", "-3 -2 10 10", "3 2 0.1 10", "70000 70000 10 10"}) {
        EXPECT_THAT(read("collision_map " + std::string(sizes) + " !!!!!!"),
                    testing::StartsWith("A collision map can't"));
        EXPECT_TRUE(map.IsEmpty());
        Vec2 point(5, 5);
        EXPECT_TRUE(map.BlockedOrOutside(point));
        EXPECT_FALSE(map.MakeValid(point));
        EXPECT_EQ(map.GetRegion(point), 0);
    }
}

TEST_F(CollisionMapTest, PointsAreRoundedToCells) {
    const auto map = Draw({"..", ".."});
    // This point has a region although it counts as outside: the two methods don't place points
    // alike. BlockedOrOutside goes to the nearest whole cell, so 14 / 10 gives row 1, but 15 / 10
    // gives row 2, above the map.
    EXPECT_GT(map.GetRegion({-5, 3}), 0);
    EXPECT_TRUE(map.BlockedOrOutside({-5, 3}));
    EXPECT_FALSE(map.BlockedOrOutside({-4, 14}));
    EXPECT_TRUE(map.BlockedOrOutside({5, 15}));
}

TEST_F(CollisionMapTest, RegionsTouchAndHaveTheSameValue) {
    const auto map = Draw({"..1.",  //
                           "11..",  //
                           ".311"});
    // Regions are numbered from 1 as they are met, from the lowest row up and from left to right;
    // 0 is left for points outside.
    EXPECT_EQ(map.GetRegion(Center(0, 0)), 1);
    EXPECT_EQ(map.GetRegion(Center(1, 0)), 2);
    EXPECT_EQ(map.GetRegion(Center(2, 0)), 3);
    EXPECT_EQ(map.GetRegion(Center(0, 1)), 3);  // touches at a corner
    EXPECT_EQ(map.GetRegion(Center(2, 1)), map.GetRegion(Center(0, 2)));
    EXPECT_EQ(map.GetRegion(Center(4, 0)), 0);
}

TEST_F(CollisionMapTest, ABattleOpensAndClosesItsOwnCells) {
    const auto level = Draw({"13."});
    auto battle = level;
    // 25 and -1 are no cell values and must be passed over, as must 20 below. Closing value 0
    // blocks cells that were drawn open.
    battle.OpenRegions({{3, 25, -1}});
    EXPECT_TRUE(battle.LineClearFrom(Center(1, 0), Center(2, 0)));
    EXPECT_FALSE(battle.LineClearFrom(Center(0, 0), Center(2, 0)));
    EXPECT_FALSE(level.LineClearFrom(Center(1, 0), Center(2, 0)));
    battle.CloseRegions({{0, 20}});
    EXPECT_TRUE(battle.LineClearFrom(Center(1, 0), Center(1, 0)));
    EXPECT_FALSE(battle.LineClearFrom(Center(2, 0), Center(2, 0)));
}

TEST_F(CollisionMapTest, LinesAreTestedFromCellToCell) {
    // Flat lines change their row late, and steep ones their column.
    const auto map = Draw({"...1...",  //
                           ".......",  //
                           "....1.."});
    // The obstacles are at (3, 2) and (4, 0). From (0, 0) to (6, 1) the line is two thirds of a
    // row up at column 4 but still counts as row 0, so it is blocked.
    const struct {
        int fromX, fromY, toX, toY;
        bool clear;
    } cases[] = {
        {0, 0, 3, 0, true}, {0, 0, 6, 0, false}, {0, 0, 6, 1, false}, {0, 1, 6, 1, true},  {0, 1, 6, 2, true},
        {6, 2, 0, 1, true}, {1, 0, 3, 2, false}, {2, 0, 3, 2, true},  {0, 1, 0, 3, false}, {-2, 1, 3, 1, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(map.LineClearFrom(Center(c.fromX, c.fromY), Center(c.toX, c.toY)), c.clear)
            << c.fromX << "," << c.fromY << " to " << c.toX << "," << c.toY;
    }
}

TEST_F(CollisionMapTest, MovesPointsToOpenCells) {
    const auto map = Draw({"11111",  //
                           "11111",  //
                           "1111.",  //
                           "111.."});
    const struct {
        Vec2 from, to;
        float range;  // that just suffices, or 0 if the point needn't move
    } cases[] = {
        {{44.4f, 3.3f}, {44.4f, 3.3f}, 0},
        {{12, 5}, {35, 5}, 30},
        {{45, 35}, {45, 15}, 30},
        {{-100005, 5}, {35, 5}, 100041},  // without searching all that is between them
    };
    for (const auto& c : cases) {
        Vec2 point = c.from;
        EXPECT_TRUE(map.MakeValid(point));
        EXPECT_EQ(point, c.to);
        point = c.from;
        EXPECT_TRUE(map.MakeValidRange(point, c.range));
        EXPECT_EQ(point, c.to);
        point = c.from;
        // An open point is accepted even with the range -7. In the third case 23 isn't enough
        // though the target is 20 away, so the range isn't simply the distance. A failed search
        // must leave the point where it was.
        EXPECT_EQ(map.MakeValidRange(point, c.range - 7), c.range == 0);
        EXPECT_EQ(point, c.from);
    }
    Vec2 point(5, 5);
    EXPECT_FALSE(Draw({"11", "11"}).MakeValid(point));
    EXPECT_EQ(point, Vec2(5, 5));
}

TEST_F(CollisionMapTest, WalksAroundObstacles) {
    auto map = Draw({"......1",  //
                     ".1111..",  //
                     "....1..",  //
                     "1131...",  //
                     "......."});
    std::vector<Vec2> path;
    EXPECT_TRUE(map.GenerateWalkPath(Center(0, 0), Center(0, 2), path));
    // A path holds the turns between start and end, without either. The step from (4, 1) to (3, 2)
    // passes diagonally between two blocked cells.
    EXPECT_THAT(path, ElementsAre(Center(4, 1), Center(3, 2)));
    EXPECT_TRUE(map.GenerateWalkPath(Center(6, 0), Center(6, 4), path));  // ends next to a blocked cell
    EXPECT_THAT(path, ElementsAre(Center(6, 3)));
    // A blocked neighbour, the start itself and a point beyond the left edge: the walk succeeds
    // without a turn and must clear the old path.
    for (const Vec2& end : {Center(1, 1), Center(0, 0), Vec2(-90, 5)}) {
        EXPECT_TRUE(map.GenerateWalkPath(Center(0, 0), end, path));
        EXPECT_THAT(path, IsEmpty());
    }

    map.OpenRegions({{3}});
    EXPECT_TRUE(map.GenerateWalkPath(Center(0, 0), Center(0, 2), path));
    EXPECT_THAT(path, ElementsAre(Center(2, 1)));

    EXPECT_FALSE(Draw({".11."}).GenerateWalkPath(Center(0, 0), Center(3, 0), path));
    EXPECT_THAT(path, IsEmpty());
}

// On a map with obstacles by chance
TEST_F(CollisionMapTest, WalksNeverCrossObstacles) {
    Engine::Random random(1);
    std::vector<std::string> rows(30, std::string(40, '.'));
    for (std::string& row : rows) {
        for (char& cell : row) cell = random.Next(4) == 0 ? '1' : '.';
    }
    const auto map = Draw(rows);
    std::vector<Vec2> path;
    int walks = 0;
    for (int i = 0; i < 300; ++i) {
        Vec2 from = Center(random.Next(40), random.Next(30)), to = Center(random.Next(40), random.Next(30));
        // Blocked cells have regions, too, so both ends must be open before equal regions can tell
        // that a walk exists.
        EXPECT_TRUE(map.MakeValid(from) && map.MakeValid(to));
        const bool isConnected = map.GetRegion(from) == map.GetRegion(to);
        EXPECT_EQ(map.GenerateWalkPath(from, to, path), isConnected);
        if (!isConnected) continue;
        ++walks;
        path.push_back(to);
        for (const Vec2& point : path) {
            const Vec2 distance = glm::abs(point - from);
            const bool isStep = distance.x <= 10 && distance.y <= 10;  // may touch the corner of an obstacle
            EXPECT_TRUE(isStep || map.LineClearFrom(from, point));
            from = point;
        }
    }
    // Makes sure that the checks of the legs above have run often enough to mean something.
    EXPECT_GT(walks, 100);
}

}  // namespace
}  // namespace Qarn
