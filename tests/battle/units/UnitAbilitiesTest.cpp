/*
 * Gives units special abilities through rows of text and checks their timing, reach and effect.
 * The fixture starts a battle and its first wave at once, and each test then places its units,
 * steps the time and compares health, animation, visibility or reload. Tests that call StartRows
 * again must also start the wave again, or the abilities would stay idle. Long cooldowns and
 * intervals of 60 seconds keep an ability to a single use within a test, so the expected numbers
 * describe exactly one.
 */
#include <gmock/gmock.h>

#include "battle/units/views/UnitView.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::FloatEq;

class UnitAbilitiesTest : public BattleTest {
protected:
    UnitAbilitiesTest() {
        StartRows();
        fight->StartFirstWave();  // special abilities are only used after that
    }
    static std::string Animation(const UnitModel& unit) { return unit.View()->Animatable().GetCurrentAnimationName(); }
};

TEST_F(UnitAbilitiesTest, AbilitiesTakeTurns) {
    UnitModel& enemy = Enemy(Grunt("special_delay 1\nspecial_action a attack cooldown 2\n"
                                   "special_action b cast cooldown 2\nspecial_action c die cooldown 2"),
                             {500, 600});
    // The samples are taken at 0.9, 1.1, 3.15, 5.2 and 7.25 seconds. The delay of 1 has not passed
    // at the first one, and each later one falls just after a new turn. The turns begin with the
    // second ability, so attack, the first in the rows, comes last.
    Step(0.9f);
    std::vector<std::string> animations{Animation(enemy)};
    for (int i = 0; i < 4; ++i) {
        Step(i == 0 ? 0.2f : 2.05f);
        animations.push_back(Animation(enemy));
    }
    EXPECT_THAT(animations, ElementsAre("idle", "cast", "die", "attack", "cast"));
}

TEST_F(UnitAbilitiesTest, AnAuraSharesOutItsHealth) {
    const UnitType& wounded = Grunt();
    std::vector<UnitModel*> units;
    for (const float x : {500, 510, 520, 530, 900}) {
        units.push_back(&Enemy(wounded, {x, 600}));
        units.back()->HurtDirect(50, HurtType::MELEE, {});
    }
    // The aura gives up to 40 to each unit and 100 in total, in the order in which the units were
    // placed: 40 + 40 + 20 uses it up, so 50 becomes 90, 90 and 70, and the fourth unit gets
    // nothing although it is near. The healer is unhurt and takes no share.
    Enemy(Grunt("aura\naura_timer 1\naura_interval 60\naura_radius 100\naura_target_allegiance enemy\n"
                "aura_heal 40 100\naction aura cast hit_delay 0.5"),
          {505, 600});
    Step(3);
    std::vector<float> healths;
    for (const UnitModel* unit : units) healths.push_back(unit->CurrentHealth());
    EXPECT_THAT(healths, ElementsAre(90, 90, 70, 50, 50));  // the last one is too far away
}

TEST_F(UnitAbilitiesTest, AurasHurtLessAtTheirEdge) {
    // At distance 0 the full 40 is dealt. At 50, half the radius, it is 30.
    UnitModel &near = Defender(Grunt(), {500, 600}), &far = Defender(Grunt(), {550, 600});
    Enemy(Grunt("immobile\naura\naura_interval 60\naura_radius 100\naura_target_allegiance defender\n"
                "aura_damage 0 40 0\naura_attenuation"),
          {500, 600});
    Step(0.1f);
    EXPECT_THAT(near.CurrentHealth(), FloatEq(60));
    EXPECT_THAT(far.CurrentHealth(), FloatEq(70));  // three quarters of the damage
}

TEST_F(UnitAbilitiesTest, ProjectilesOfAbilitiesHit) {
    struct Case {
        const char* rows;
        std::vector<float> healths;  // of defenders 50, 150 and 250 in front of the enemy
    };
    // The special attack hits the nearest defender once for 40. The bombardment goes to the
    // farthest one within its range of 250, and its two hit delays make two hits of 20, so both
    // cases leave 60 of 100.
    for (const Case& test : {
             Case{"special_attack\nspecial_attack_range 200\n"
                  "action special_attack cast slugtype arrow hit_delay 0.5 damage 0 40 0 cooldown 60",
                  {60, 100, 100}},
             Case{"bombard\nbombard_slugtype cannonball\nbombard_count 1\nbombard_reload 60\nbombard_range 250\n"
                  "action bombard cast hit_delay 0.2 hit_delay 0.6 damage 0 20 0",
                  {100, 100, 60}},
         }) {
        SCOPED_TRACE(test.rows);
        StartRows();
        fight->StartFirstWave();
        std::vector<UnitModel*> defenders;
        for (const float x : {450, 350, 250}) defenders.push_back(&Defender(Grunt("immobile"), {x, 600}));
        Enemy(Grunt(std::string("immobile\n") + test.rows), {500, 600});
        Step(4);
        std::vector<float> healths;
        for (const UnitModel* unit : defenders) healths.push_back(unit->CurrentHealth());
        EXPECT_EQ(healths, test.healths);
    }
}

TEST_F(UnitAbilitiesTest, SummonersCallMinionsToTheirSide) {
    const UnitType& type =
        Grunt("special_delay 4\nsummon_minions self 60 group enemy (null) wolf/runner 3 0 0 0 0 0 0 0 0");
    // A summoner without a path must work as well, because its minions can't take one over from
    // it.
    for (const bool hasPath : {true, false}) {
        StartRows();
        fight->StartFirstWave();
        const UnitModel& summoner = hasPath ? Walker(type) : Enemy(type, {500, 384});
        Step(4.2f);
        // These are the summoner and its 3 minions.
        ASSERT_EQ(fight->UnitsController().Enemies().size(), 4);
        for (const UnitModel* unit : fight->UnitsController().Enemies()) {
            // The check comes 0.2 seconds after the delay of 4, before the minions can have walked
            // far from where they appeared.
            EXPECT_NEAR(unit->LevelPosition().x, summoner.LevelPosition().x, 30);
        }
    }
}

TEST_F(UnitAbilitiesTest, SomeFreezeCardsAndDisableTowers) {
    StartRows(Road, {BattleCard(NewCard(CardGroup::SPELL, "freeze"))});
    fight->StartFirstWave();
    const TowerModel& tower = Tower("archer");
    // The delay of 1 and the hit delay of 0.5 put both effects at about 1.5 seconds, between the
    // first two checks. The cards are locked for 2 seconds and thus free again at 4.5, the time of
    // the last check.
    Enemy(Grunt("special_delay 1\nfreeze_cards\nfreeze_cards_count 1\nfreeze_cards_duration 2\n"
                "freeze_cards_reload 60\naction freeze_cards cast hit_delay 0.5"),
          {500, 600});
    Enemy(Grunt("special_delay 1\ndisable_towers 900 1 30 60 zap\naction disable_towers cast hit_delay 0.5"),
          {900, 600});
    const auto isLocked = [&] { return fight->BattleCardsController().BattleCards().front().Frozen(); };
    Step(1);
    EXPECT_FALSE(isLocked());
    EXPECT_LT(tower.ReloadSeconds(), 10);
    Step(1.5f);
    EXPECT_TRUE(isLocked());
    // The tower is disabled for 30 seconds, far more than its own reload could explain.
    EXPECT_GT(tower.ReloadSeconds(), 20);
    Step(2);
    EXPECT_FALSE(isLocked());
}

TEST_F(UnitAbilitiesTest, PeriodicallyInvisibleUnitsAreSeenNearby) {
    // The unit is invisible for 2 seconds, then visible for 3. The checks fall at 1, 2.5, 4.5 and
    // 5.5 seconds, the last one in the second cycle.
    UnitModel& enemy = Enemy(Grunt("invisible_periodic 2 3"), {500, 600});
    const auto isInvisibleAt = [&](float seconds) {
        Step(seconds);
        return enemy.Invisible();
    };
    EXPECT_TRUE(isInvisibleAt(1));
    EXPECT_FALSE(isInvisibleAt(1.5f));
    EXPECT_FALSE(isInvisibleAt(2));
    EXPECT_TRUE(isInvisibleAt(1));
    const RevealCircle circle{{500, 600}, 50};
    fight->RevealCirclesController().AddRevealCircle(circle);
    EXPECT_FALSE(isInvisibleAt(0.1f));
    // At 15.6 seconds the cycle is again in an invisible phase, 0.6 after its start, so it is the
    // circle that reveals the unit. That phase still lasts at 15.7, when the circle is gone.
    EXPECT_FALSE(isInvisibleAt(10));
    fight->RevealCirclesController().RemoveRevealCircle(circle);
    EXPECT_TRUE(isInvisibleAt(0.1f));
}

TEST_F(UnitAbilitiesTest, UnitsThatLeaveTheFieldRevealNothingAnyMore) {
    UnitModel& scout = Defender(Grunt("reveal_invisible_radius 50"), {500, 600});
    EXPECT_TRUE(fight->RevealCirclesController().RevealInvisible({520, 600}));
    // The circle has to go together with its unit, or the place would stay revealed with nobody
    // there.
    fight->ProcessEndOfPath(scout);
    EXPECT_FALSE(fight->RevealCirclesController().RevealInvisible({520, 600}));
}

// A frozen defender can't hold its enemy, but a frozen enemy is still hit.
TEST_F(UnitAbilitiesTest, FrozenUnitsDontFight) {
    const UnitType& type = Grunt("action melee_attack attack hit_delay 0.5 damage 0 1 0 cooldown 0.5\nreload 0.5");
    UnitModel &defender = Defender(type, {500, 600}), &enemy = Enemy(type, {524, 600});
    Step(2);
    // The two must be fighting already, or the unchanged health below would prove nothing.
    ASSERT_EQ(enemy.Opponent(), &defender);
    enemy.SetFrozen(true);
    const float defenderHealth = defender.CurrentHealth(), enemyHealth = enemy.CurrentHealth();
    Step(2);
    EXPECT_EQ(defender.CurrentHealth(), defenderHealth);
    EXPECT_LT(enemy.CurrentHealth(), enemyHealth);
    enemy.SetFrozen(false);
    defender.SetFrozen(true);
    // The enemy is let go at once, without a step in between.
    EXPECT_FALSE(enemy.Opponent());
    defender.SetFrozen(false);
    Step(2);
    // The health noted before the first freeze still serves for comparison, as the defender has
    // lost none since.
    EXPECT_LT(defender.CurrentHealth(), defenderHealth);
}

}  // namespace
}  // namespace Qarn
