/*
 * Sets up a battle and checks how the controller counts the enemies that still matter, lets units
 * pay out mana and marks the enemy near a finger. Units come from the BattleTest helpers or from
 * the controller itself, Step moves time on, and the results are read back from the controller,
 * the mana and the views of the units.
 */
#include "battle/units/UnitsController.h"

#include <gmock/gmock.h>

#include "battle/hub/ManaController.h"
#include "battle/units/views/UnitView.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

class UnitsControllerTest : public BattleTest {
protected:
    UnitsControllerTest() { StartRows(); }

    UnitsController& units = fight->UnitsController();
    const UnitType& soldier = TypeOf("mino/grunt");
};

TEST_F(UnitsControllerTest, ThePlayerNeedntKillOptionalEnemies) {
    // An enemy becomes optional through the flag of its group or through the parameter of
    // CreateEnemy. Both stay in Enemies(), so 2 enemies are there and 0 need to be killed.
    Walker(soldier, {.groupFlags = static_cast<std::int32_t>(GroupFlag::GROUP_BIT_OPTIONAL)});
    units.CreateEnemy(soldier, {500, 600}, 0, 0, /*optional=*/true);
    EXPECT_EQ(units.Enemies().size(), 2);
    EXPECT_EQ(units.NeedToKillEnemiesCount(), 0);
    UnitModel& enemy = Walker(soldier);
    EXPECT_EQ(units.NeedToKillEnemiesCount(), 1);
    enemy.HurtDirect(1000, HurtType::MELEE, {});
    Step();
    EXPECT_EQ(units.NeedToKillEnemiesCount(), 0);
}

TEST_F(UnitsControllerTest, UnitsMakeManaOnceTheBattleHasStarted) {
    Defender(Grunt("generate_mana 5"), {500, 600});
    const std::int32_t mana = fight->ManaController().CurrentMana();
    // Two seconds before the first wave bring nothing, while 1.1 seconds after its start are
    // enough for one payout of 5.
    Step(2);
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana);
    fight->StartFirstWave();
    Step(1.1f);
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana + 5);
}

TEST_F(UnitsControllerTest, HighlightsTheEnemyBelowTheFinger) {
    UnitModel& hero = units.CreateHero(soldier, {100, 600}, false, 0, nullptr);
    const UnitModel &first = Enemy(soldier, {500, 600}), &second = Enemy(soldier, {700, 600});
    units.ActivateHero(hero);
    const auto highlights = [&](const Engine::Vec2& finger) {
        units.SnapNearestEnemy(finger, hero);
        return std::vector{first.View()->IsHighlightingAsEnemy(), second.View()->IsHighlightingAsEnemy()};
    };
    // Snapping needs an enemy close by: {510, 600} is 10 away from the first, but {600, 700} is
    // about 141 away from both and clears the mark set before.
    EXPECT_THAT(highlights({510, 600}), ElementsAre(true, false));
    EXPECT_THAT(highlights({690, 600}), ElementsAre(false, true));
    EXPECT_THAT(highlights({600, 700}), ElementsAre(false, false));
    highlights({510, 600});
    units.CloseContext();
    EXPECT_FALSE(first.View()->IsHighlightingAsEnemy());
    EXPECT_EQ(units.ActiveHero(), nullptr);
}

}  // namespace
}  // namespace Qarn
