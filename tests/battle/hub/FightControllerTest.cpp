#include "battle/hub/FightController.h"

#include "support/BattleTest.h"

namespace Qarn {
namespace {

class FightControllerTest : public BattleTest {};

TEST_F(FightControllerTest, TheClockRunsOnlyWhileTheBattleIsntPaused) {
    StartRows();
    Step(1);
    EXPECT_NEAR(fight->BattleTime(), 1, 0.001f);
    fight->PauseBattle();
    Step(1);
    EXPECT_NEAR(fight->BattleTime(), 1, 0.001f);
    fight->UnpauseBattle();
    Step(1);
    EXPECT_NEAR(fight->BattleTime(), 2, 0.001f);
}

TEST_F(FightControllerTest, UnitsOfTheLevelStandOnTheFieldFromTheStart) {
    const std::string units =
        "item unit mino/grunt 500 600 1 7 enemy\nitem unit mino/grunt 300 200 0 8 defender\n"
        "item unit missing 0 0 0 9 enemy\n";
    for (int battle = 0; battle < 2; ++battle) {
        StartRows(Road + units);
        ASSERT_EQ(fight->UnitsController().Enemies().size(), 1);
        ASSERT_EQ(fight->UnitsController().Defenders().size(), 1);
        const UnitModel& enemy = *fight->UnitsController().Enemies()[0];
        EXPECT_EQ(enemy.LevelPosition(), Engine::Vec2(500, 600));
        EXPECT_TRUE(enemy.Flipped());
        EXPECT_FALSE(fight->UnitsController().Defenders()[0]->Flipped());
        EXPECT_EQ(fight->UnitsController().NeedToKillEnemiesCount(), 0);
    }
}

}  // namespace
}  // namespace Qarn
