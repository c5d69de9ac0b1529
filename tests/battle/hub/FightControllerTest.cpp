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

}  // namespace
}  // namespace Qarn
