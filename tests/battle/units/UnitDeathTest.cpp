/*
 * Kills, removes or outlives units and checks what remains of them: explosions, bodies, and heroes
 * who come back. The view of an ordinary unit goes away some seconds after its death, whereas a
 * hero returns after the time in its respawn row. Where the moment matters, the tests step to just
 * before it and then just past it.
 */
#include <gmock/gmock.h>

#include "battle/units/UnitModsController.h"
#include "battle/units/views/HeroMarker.h"
#include "battle/units/views/UnitView.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class UnitDeathTest : public BattleTest {
protected:
    UnitDeathTest() { StartRows(); }
    // The death action precedes the rows of the test, so that these can change it with
    // action_replace.
    const UnitType& Grunt(const std::string& rows = "") { return BattleTest::Grunt("action deaths die\n" + rows); }
    static void Kill(UnitModel& unit) { unit.HurtDirect(1000, HurtType::MELEE, {}); }
};

TEST_F(UnitDeathTest, BombersExplodeWhenTheyAreKilledOrNearTheirTargets) {
    struct Case {
        const char* bomber;
        bool isNear, isKilled, explodes;
    };
    // A passive bomber explodes when it is killed, an active one when it gets near its target. The
    // other event sets neither of them off.
    for (const Case& test : {
             Case{"passive_bomber cannonball", false, true, true},
             Case{"passive_bomber cannonball", true, false, false},
             Case{"active_bomber cannonball", false, true, false},
             Case{"active_bomber cannonball", true, false, true},
         }) {
        SCOPED_TRACE(test.bomber);
        StartRows();
        const UnitType& bomber =
            Grunt(std::string("immobile\naction_replace deaths die hit_delay 0.5 damage 0 40 0\n") + test.bomber);
        // The radius of the explosion is 60.
        UnitModel& defender = Defender(Grunt("immobile"), {500, 600});
        // Both distances, 20 and 50, lie inside the blast, so an unhurt defender means that
        // nothing exploded.
        UnitModel& enemy = Enemy(bomber, {test.isNear ? 520 : 550, 600});
        if (test.isKilled) Kill(enemy);
        Step(3);
        EXPECT_EQ(defender.CurrentHealth() < 100, test.explodes);
        EXPECT_EQ(enemy.Dead(), test.isKilled || test.explodes);
    }
}

TEST_F(UnitDeathTest, AHeroRevivesWithAllItsAbilities) {
    for (const char* death : {"", "generic_death melee"}) {  // the second burns the body
        SCOPED_TRACE(death);
        StartRows();
        const UnitType& type = Grunt(std::string("respawn 4\nhero_marker hero_marker.png\n") + death);
        UnitModel& hero = fight->UnitsController().CreateHero(type, {500, 600}, false, 0, nullptr);
        // This would last 60 seconds, so a modifier of 0 after the return shows that reviving
        // clears it.
        fight->ModsController().AddModSpeed(hero, -1, 60);
        Kill(hero);
        // Together with the next step this encloses the respawn time: still dead after 3.9
        // seconds, alive after 4.1.
        Step(3.9f);
        EXPECT_TRUE(hero.Dead());
        EXPECT_TRUE(fight->UnitsController().Defenders().empty());
        EXPECT_FALSE(hero.View()->Object().GetInChildren<HeroMarker>(Engine::Search::ActiveOnly));
        Step(0.2f);
        EXPECT_EQ(hero.CurrentHealth(), 100);
        EXPECT_EQ(hero.SpeedModifier(), 0);
        EXPECT_THAT(fight->UnitsController().Defenders(), testing::ElementsAre(&hero));
        ASSERT_TRUE(hero.View());
        EXPECT_TRUE(hero.View()->Animatable().GetChildTransform()->IsActive());
    }
}

TEST_F(UnitDeathTest, AHeroWhomAScriptRemovesComesBackWithHisFigure) {
    for (const char* rows : {"", "action despawn die"}) {
        SCOPED_TRACE(rows);
        const UnitType& type = Grunt(std::string("respawn 4\n") + rows);
        UnitModel& hero = fight->UnitsController().CreateHero(type, {500, 600}, false, 0, nullptr);
        hero.Despawn();
        Step(3.9f);
        EXPECT_TRUE(hero.Dead());
        Step(0.2f);
        EXPECT_FALSE(hero.Dead());
        ASSERT_TRUE(hero.View());
        // No expectation follows; the call just has to work with the figure that has come back.
        fight->UnitsController().ActivateHero(hero);
    }
}

TEST_F(UnitDeathTest, TheBodyOfAUnitDisappears) {
    for (const char* rows : {"shadow shadow_unit.png 0.5 0.5", "", "generic_death melee"}) {
        SCOPED_TRACE(rows);
        UnitModel& enemy = Enemy(Grunt(rows), {500, 600});
        // Both changes would last 60 seconds, far longer than the 5 within which the body has to
        // go.
        fight->ModsController().AddModSpeed(enemy, -1, 60);
        fight->ModsController().AddModFreeze(enemy, 60);  // ice doesn't keep it from dying
        Kill(enemy);
        enemy.Relocate({600, 600}, true, true);  // the dead stay where they are
        Step();
        EXPECT_TRUE(enemy.View());
        Step(5);
        EXPECT_FALSE(enemy.View());
    }
}

TEST_F(UnitDeathTest, ASummonedUnitVanishesAfterItsFight) {
    // With a damage of 1 and a cooldown of 1 second, wounds don't decide who is left at the end.
    const UnitType& fighter = Grunt("action melee_attack attack hit_delay 0.5 damage 0 1 0 cooldown 1");
    // The third argument, 2, is how many seconds the unit stays. At 2.5 the idle one is gone,
    // while the busy one, 30 away from an enemy, is kept until that enemy is dead.
    UnitModel& idle = fight->UnitsController().CreateDefender(fighter, {100, 100}, 2, 0, nullptr);
    UnitModel& busy = fight->UnitsController().CreateDefender(fighter, {500, 600}, 2, 0, nullptr);
    UnitModel& enemy = Enemy(fighter, {530, 600});
    Step(2.5f);
    EXPECT_TRUE(idle.Dead());
    EXPECT_FALSE(busy.Dead());
    Kill(enemy);
    Step(2);
    EXPECT_TRUE(busy.Dead());
}

}  // namespace
}  // namespace Qarn
