/*
 * Tests the rain of a level: its row sets the weather up, scripts change the number of drops over
 * time, and a reset removes it. Drops() adds up the drops of the rain that is shown, while
 * Bounds() tells how much of the screen it covers.
 */
#include "battle/effects/Rain.h"

#include "battle/effects/RainController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class RainTest : public BattleTest {
protected:
    // The drops of all weather.
    static std::size_t Drops() {
        std::size_t drops = 0;
        for (const Rain* rain : Shown<Rain>()) drops += rain->Drops();
        return drops;
    }
};

TEST_F(RainTest, ScriptsLetItRainMoreAndLess) {
    StartRows(Road + std::string("rain 0 4 0 10\naction rain_ramp -2 1 0 0 0 0 300.9 3\n"
                                 "action rain_ramp -2 2 0 0 0 0 0 3\n"));
    Step();
    // A row with 0 drops shows nothing until a script asks for rain.
    EXPECT_TRUE(Shown<Rain>().empty());
    CallScript(1);
    Step(1.5f);
    // Halfway through the 3 seconds half of the 300 drops fall.
    EXPECT_NEAR(Drops(), 150, 5);
    Step(1.6f);
    // The fraction of 300.9 is cut off.
    EXPECT_EQ(Drops(), 300);
    CallScript(2);
    Step(1.5f);
    EXPECT_NEAR(Drops(), 150, 5);
    // Leaves 2.5 seconds after the ramp's end for the last rings to fade.
    Step(4);
    EXPECT_EQ(Drops(), 0);
    EXPECT_EQ(Shown<Rain>().at(0)->Bounds().Size(), Engine::Vec2(0, 0)) << "rings are left";
}

TEST_F(RainTest, LevelsWithoutARowHaveNoWeather) {
    StartRows(Road + std::string("action rain_ramp -2 1 0 0 0 0 300 0"));
    // Without a rain row the script has nothing to change.
    CallScript();
    Step();
    EXPECT_TRUE(Shown<Rain>().empty());
}

TEST_F(RainTest, FallsOnWideScreensUntilTheBattleIsReset) {
    // Includes a negative value and two billion drops, which must still run through ten seconds.
    for (const char* row : {"rain 300 4 0 10 0", "rain 2000 -9 0 0 0", "rain 300 1 0 2 1", "rain 2000000000 0 0 0 2"}) {
        StartRows(Road + std::string(row));
        Step(10);
        ASSERT_EQ(Shown<Rain>().size(), 1);
        // A view of 20:9 is 1707 units wide and 768 high. Chance leaves a little at its edges.
        const Engine::Rect area = Shown<Rain>()[0]->Bounds();
        // Half of the width is 853 and half of the height 384, so each limit stays a little
        // inside.
        EXPECT_LT(area.min.x, -830) << row;
        EXPECT_GT(area.max.x, 830) << row;
        EXPECT_LT(area.min.y, -370) << row;
        EXPECT_GT(area.max.y, 340) << row;
        fight->ResetBattle();
        Step();
        EXPECT_TRUE(Shown<Rain>().empty());
    }
}

}  // namespace
}  // namespace Qarn
