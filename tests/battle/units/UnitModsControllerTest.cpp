/*
 * Adds changes of speed and freezes to units and checks which one holds, how long it lasts and how
 * the resistances of a type weaken it. Plain changes of speed compete with each other,
 * accumulating ones add up. Steps of a known length then show what has run out.
 */
#include "battle/units/UnitModsController.h"

#include "support/BattleTest.h"

namespace Qarn {
namespace {

class UnitModsControllerTest : public BattleTest {
protected:
    // The reference is taken before StartRows runs, so it relies on the controller staying the
    // same object.
    UnitModsControllerTest() : mods(fight->ModsController()) { StartRows(); }
    UnitModel& Unit(const std::string& rows = "") { return Enemy(Grunt(rows), {500, 600}); }
    UnitModsController& mods;
};

TEST_F(UnitModsControllerTest, TheStrongestChangeOfSpeedCounts) {
    struct Case {
        const char* what;
        const char* rows;
        float speed, duration, secondSpeed, secondDuration;
        float now, afterThreeSeconds;
    };
    // A beaten change is dropped and doesn't wait its turn: when the boost ends after 2 seconds,
    // the slow of 5 doesn't come back. Resistance to the value gives -0.6 * 0.5 = -0.3. Resistance
    // to the duration turns 5 seconds into 2.5, which are over at the second check, and a
    // resistance of 1 leaves nothing.
    for (const Case& test : {
             Case{"a weaker slow does nothing", "", -0.5f, 2, -0.3f, 5, -0.5f, 0},
             Case{"a stronger slow replaces it", "", -0.5f, 2, -0.6f, 5, -0.6f, -0.6f},
             Case{"a boost replaces a slow", "", -0.5f, 5, 0.2f, 2, 0.2f, 0},
             Case{"the unit is half as slow", "resist_slow_value 0.5", -0.5f, 5, -0.6f, 5, -0.3f, -0.3f},
             Case{"it is slow for half as long", "resist_slow_duration 0.5", -0.5f, 5, -0.5f, 5, -0.5f, 0},
             Case{"it can't be slowed", "resist_slow_duration 1", -0.5f, 5, -0.5f, 5, 0, 0},
             Case{"it is immune", "immunity speed", -0.5f, 5, 0.5f, 5, 0, 0},
         }) {
        SCOPED_TRACE(test.what);
        UnitModel& unit = Unit(test.rows);
        mods.AddModSpeed(unit, test.speed, test.duration);
        mods.AddModSpeed(unit, test.secondSpeed, test.secondDuration);
        EXPECT_FLOAT_EQ(unit.SpeedModifier(), test.now);
        Step(3);
        EXPECT_FLOAT_EQ(unit.SpeedModifier(), test.afterThreeSeconds);
    }
}

TEST_F(UnitModsControllerTest, SlowsAddUpUntilTheUnitStandsStill) {
    UnitModel& unit = Unit();
    mods.AddModAccumulateSpeed(unit, -0.4f, 2);
    mods.AddModAccumulateSpeed(unit, -0.4f, 2);
    EXPECT_FLOAT_EQ(unit.SpeedModifier(), -0.8f);
    mods.AddModAccumulateSpeed(unit, -0.4f, 2);
    // The sum would be -1.2, but it is held at -1.
    EXPECT_FLOAT_EQ(unit.SpeedModifier(), -1);
    Step(2.1f);
    EXPECT_EQ(unit.SpeedModifier(), 0);
}

TEST_F(UnitModsControllerTest, TheLongestFreezeCounts) {
    UnitModel& unit = Unit("resist_freeze_duration 0.5");
    // Resistance halves this to 2 seconds, which the shorter freeze after it mustn't cut.
    mods.AddModFreeze(unit, 4);
    mods.AddModFreeze(unit, 1);
    Step(1.9f);
    EXPECT_TRUE(unit.Frozen());
    Step(0.2f);
    EXPECT_FALSE(unit.Frozen());

    UnitModel& warm = Unit("resist_freeze_duration 1");
    mods.AddModFreeze(warm, 4);
    Step();
    EXPECT_FALSE(warm.Frozen());
}

TEST_F(UnitModsControllerTest, AScriptEndsChangesByTheirTag) {
    UnitModel &first = Unit(), &second = Unit(), &third = Unit();
    // Nine seconds outlast the test, so a freeze that ends has been cancelled.
    mods.AddModFreeze(first, 9, 5);
    mods.AddModFreeze(second, 9, 5);
    mods.AddModFreeze(third, 9, 6);
    mods.CancelModsByTag(5, /*allTags=*/false);
    Step();
    // Without allTags one of the two freezes ends. Which one is left open here.
    EXPECT_NE(first.Frozen(), second.Frozen());
    mods.CancelModsByTag(5, /*allTags=*/true);
    Step();
    EXPECT_FALSE(first.Frozen() || second.Frozen());
    EXPECT_TRUE(third.Frozen());
}

}  // namespace
}  // namespace Qarn
