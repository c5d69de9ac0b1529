/*
 * Checks where units are after walking, teleporting or being sent somewhere. The speed is 60
 * points a second, so places can be computed: 300 after 5 seconds. Enemies follow a path, while
 * defenders obey Relocate. Changes to the type or the path come before the unit is created.
 */
#include <gmock/gmock.h>

#include "battle/hub/LifeController.h"
#include "battle/units/UnitModsController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

MATCHER_P(IsNear, point, "") { return glm::distance(arg, point) <= 1.5f; }

class UnitMovementTest : public BattleTest {
protected:
    UnitMovementTest() { type.velocity = 60; }

    // An enemy that walks from the start of the path.
    UnitModel& Walker(float offset = 0) { return BattleTest::Walker(type, {.path = &path, .offset = offset}); }

    // Walkers get a pointer to this path, so it has to live as long as they do. The middle point
    // is tight, which squeezes units together there.
    Pathway path{{{.point = {0, 384}}, {.point = {300, 384}, .tight = true}, {.point = {600, 384}}}};
    UnitType type = TypeOf("wolf/runner");
};

TEST_F(UnitMovementTest, CostsLivesAtTheEndOfItsPath) {
    StartRows();
    type.wards = 3;
    const UnitModel& unit = Walker();
    Step(5);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(300, 384)));
    EXPECT_TRUE(unit.Flipped());
    EXPECT_NEAR(unit.Dist(), 300, 1.5f);
    // After 9.9 seconds the unit is at 594 and has cost nothing yet. At 10.1 it has passed 600,
    // and its 3 wards are taken from the 20 lives.
    Step(4.9f);
    EXPECT_EQ(fight->LifeController().CurrentLife(), 20);
    Step(0.2f);
    EXPECT_EQ(fight->LifeController().CurrentLife(), 17);
    EXPECT_TRUE(fight->UnitsController().Enemies().empty());
}

TEST_F(UnitMovementTest, SomeStayAtTheEndOfTheirPath) {
    StartRows();
    const UnitModel& unit = BattleTest::Walker(
        type,
        {.path = &path, .groupFlags = static_cast<std::int32_t>(GroupFlag::GROUP_BIT_REMAIN), .defendPos = {500, 300}});
    // Long enough for the 10 seconds of the path and the way to defendPos. The unit costs no life
    // but still counts as one to be killed.
    Step(15);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(500, 300)));
    EXPECT_EQ(fight->LifeController().CurrentLife(), 20);
    EXPECT_EQ(fight->UnitsController().NeedToKillEnemiesCount(), 1);
}

TEST_F(UnitMovementTest, UnitsWalkSideBySideExceptWhereItIsNarrow) {
    StartRows();
    // A positive offset leads to a lower y. The 20 shows as 15 on the open road and as 5 at the
    // tight point, where -4 fits in almost unchanged.
    const UnitModel &far = Walker(20), &near = Walker(-4);
    EXPECT_THAT(far.LevelPosition(), IsNear(Vec2(0, 369)));
    Step(5);
    EXPECT_THAT(far.LevelPosition(), IsNear(Vec2(300, 379)));
    EXPECT_THAT(near.LevelPosition(), IsNear(Vec2(300, 387)));
    Step(4.9f);
    EXPECT_THAT(far.LevelPosition(), IsNear(Vec2(594, 369)));
}

TEST_F(UnitMovementTest, PaceNeverGoesBelowStandingStill) {
    // Two seconds at 60 * (1 + speed): 0.5 gives 180 and -0.5 gives 60. Below -1 the unit stays at
    // 0 and doesn't walk backwards.
    struct {
        float speed, x;
    } const cases[] = {{0.5f, 180}, {-0.5f, 60}, {-1, 0}, {-3, 0}};
    for (const auto& [speed, x] : cases) {
        StartRows();
        UnitModel& unit = Walker();
        unit.SetSpeedModifier(speed);
        Step(2);
        EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(x, 384))) << speed;
    }
}

TEST_F(UnitMovementTest, TeleportsAlongItsPath) {
    // The unit is at 120 when it teleports. It lands between the ends of the path, 0 and 600, and
    // resistance shortens a jump back: 120 - 100 * 0.5 = 70.
    struct {
        float distance, resistance, x;
    } const cases[] = {{100, 0, 220}, {300, 0, 420}, {1000, 0, 600}, {-100, 0, 20}, {-100, 0.5f, 70}, {-500, 0, 0}};
    for (const auto& [distance, resistance, x] : cases) {
        StartRows();
        type.resistTeleportBackDistance = resistance;
        UnitModel& unit = Walker();
        Step(2);
        unit.TeleportAhead(distance);
        EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(x, 384))) << distance;
        Step(0.5f);
        // At 600 the path is over, so there is nothing left to walk.
        if (x < 600) EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(x + 30, 384))) << distance;
    }
}

TEST_F(UnitMovementTest, GoesOnAsItCameWhereTheRoadCrossesItself) {
    StartRows();
    path = Pathway{{{.point = {0, 384}},
                    {.point = {400, 384}},
                    {.point = {400, 600}},
                    {.point = {200, 600}},
                    {.point = {200, 0}}}};
    UnitModel& unit = Walker(20);
    // The stops are at about 192, 204 and 216, around the crossing at 200. If the unit took up the
    // later stretch there, its remaining way would shrink by some 830 points.
    for (const float seconds : {3.2f, 0.2f, 0.2f}) {
        Step(seconds);
        const float left = unit.Dist();
        unit.NoOpponent();  // as after a fight
        EXPECT_NEAR(unit.Dist(), left, 1) << unit.LevelPosition().x;
    }
}

TEST_F(UnitMovementTest, FindsItsWayAroundObstacles) {
    // A wall from the bottom to the upper row, between the positions 400 and 500.
    std::string cells;
    // The last row, from 672 up, stays open and is the one way round the wall.
    for (int y = 0; y < 8; ++y) cells += y < 7 ? "!!!!\"!!!!!" : "!!!!!!!!!!";
    StartRows(std::string(Road) + "collision_map 10 8 100 96 " + cells);
    UnitModel& unit = Defender(type, {250, 100});

    unit.Relocate({650, 100}, true, true);
    // The limit keeps the test from hanging if the unit stays busy.
    for (int i = 0; i < 30 * 60 && unit.Busy(); ++i) {
        Step();
        const Vec2& position = unit.LevelPosition();
        if (position.x > 420 && position.x < 480) ASSERT_GT(position.y, 600);
    }
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(650, 100)));

    unit.Relocate({450, 100}, true, true);  // in the wall
    Step(10);
    EXPECT_FALSE(unit.Busy());
    // This is the centre of the free cell to the right of the wall: 5 * 100 + 50 and 1 * 96 + 48.
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(550, 144)));
}

TEST_F(UnitMovementTest, KeepsItsPositionIfItCantGetToTheNewOne) {
    // A single row of the full height, so this wall leaves no gap.
    StartRows(std::string(Road) + "collision_map 10 1 100 768 !!!!\"!!!!!");
    UnitModel& unit = Defender(type, {250, 100});
    EXPECT_FALSE(unit.Relocate({650, 100}, true, true));
    EXPECT_FALSE(unit.Busy());
    // As the move isn't permanent, 250 remains the place to which the unit returns.
    EXPECT_TRUE(unit.Relocate({350, 100}, false, /*permanent=*/false));
    Step(5);
    fight->ModsController().AddModFreeze(unit, 0.1f);  // after that it goes back
    Step(5);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(250, 100)));
}

TEST_F(UnitMovementTest, SomeTeleportInsteadOfWalkingFar) {
    // The threshold is held as a square. The way of 150 is walked, whereas the one from 160 to 800
    // is done at once, without a step.
    type.sqRelocateTeleportThreshold = 200 * 200;
    StartRows();
    UnitModel& unit = Defender(type, {100, 100});
    unit.Relocate({250, 100}, true, true);
    Step(1);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(160, 100)));
    unit.Relocate({800, 100}, true, true);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(800, 100)));
}

TEST_F(UnitMovementTest, FrozenUnitsFollowAnOrderWhenTheyHaveThawed) {
    StartRows();
    UnitModel& unit = Defender(type, {100, 100});
    fight->ModsController().AddModFreeze(unit, 1);
    // The order waits for the thaw after 1 second, and the 60 points take another, so 2.4 seconds
    // are enough.
    unit.Relocate({160, 100}, true, true);
    Step(0.9f);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(100, 100)));
    Step(1.5f);
    EXPECT_THAT(unit.LevelPosition(), IsNear(Vec2(160, 100)));
}

}  // namespace
}  // namespace Qarn
