/*
 * Checks which corners of the cloud cells are cleared and in how many steps, with time passing
 * through UpdateTick alone.
 */
#include "screens/worldmap/CloudsController.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace Qarn {
namespace {

using Engine::Vec2;

constexpr Vec2 Cell{64, 48};

// The shapes of all cells in hexadecimal digits, the upper row first.
std::string Draw(const CloudsController& clouds) {
    std::string rows;
    for (int y = clouds.Cells().y - 1; y >= 0; --y) {
        for (int x = 0; x < clouds.Cells().x; ++x) rows += "0123456789ABCDEF"[clouds.ShapeOf({x, y})];
        rows += ' ';
    }
    return rows;
}

TEST(CloudsController, AClearedCornerChangesFourCells) {
    CloudsController clouds;
    // The area is rounded outwards to whole cells: x from -64 to 192 gives four columns, y from 0
    // to 144 gives three rows.
    clouds.Init({{-60, 10}, {180, 140}}, Cell);
    EXPECT_EQ(clouds.CornerOf({0, 0}), Vec2(-64, 0)) << "so the cells don't move when the area grows";
    EXPECT_EQ(Draw(clouds), "FFFF FFFF FFFF ");
    EXPECT_TRUE(clouds.UpdateTick(0));
    EXPECT_FALSE(clouds.UpdateTick(1));
    clouds.ClearPoint({0, 48}, 10, false);
    // The point (0, 48) is the upper right corner of cell (0, 0), which loses bit 8 and becomes 7.
    // For the three cells around it, the same point is the upper left (bit 2), the lower right
    // (bit 4) and the lower left (bit 1).
    EXPECT_EQ(Draw(clouds), "FFFF BEFF 7DFF ");
    EXPECT_TRUE(clouds.UpdateTick(0));
    clouds.ClearPoint({5000, 5000}, 100, false);
    clouds.ClearPoint({0, 0}, 10000, false);
    EXPECT_EQ(Draw(clouds), "0000 0000 0000 ");
}

TEST(CloudsController, CloudsAreEatenFromTheirEdge) {
    struct Case {
        const char* what;
        bool hasHole;
        int bites;
    };
    for (const Case& each : {Case{"from a hole", true, 4}, Case{"all at once inside the clouds", false, 1}}) {
        CloudsController clouds;
        clouds.Init({{0, 0}, Cell * 10.0f}, Cell);
        if (each.hasHole) clouds.ClearPoint(Cell * Vec2(2, 5), 10, false);
        // Takes up the change that the hole has made, which would otherwise count as a bite.
        clouds.UpdateTick(0);
        // The radius of 96 units reaches corners such as (5, 4), which is four steps along the
        // sides of cells away from the hole at (2, 5).
        clouds.ClearPoint(Cell * Vec2(4, 5), 1.5f * Cell.x, true);
        int bites = 0;
        for (int frame = 0; frame < 100; ++frame) bites += clouds.UpdateTick(CloudsController::MUNCH_ANIMATE_TIMER / 2);
        EXPECT_EQ(bites, each.bites) << each.what;
        EXPECT_EQ(clouds.ShapeOf({3, 4}), 0) << each.what;
        EXPECT_EQ(clouds.ShapeOf({2, 3}), 0b0111) << each.what;
    }
}

}  // namespace
}  // namespace Qarn
