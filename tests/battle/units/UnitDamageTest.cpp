/*
 * Hurts units directly, with single hits or with damage spread over time, and checks the health
 * that is left and what the hit sets off: healing, vanishing, jumping, stunning or a reward.
 * Targets have 100 health and the usual hit takes 40, so a unit survives two of them. Abilities
 * with a single charge are struck twice to show that the second hit finds none left.
 */
#include "battle/hub/ManaController.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

const Damage Hit(DamageType::PHYSICAL, 40, 0);
const Engine::Vec2 Meadow(500, 600);  // away from the road

class UnitDamageTest : public BattleTest {
protected:
    UnitDamageTest() { StartRows(); }

    // An enemy with 100 health. Rows can be added.
    UnitModel& Target(const std::string& rows = "") { return Enemy(Grunt(rows), Meadow); }
    static void Strike(UnitModel& unit, const Damage& damage = Hit) { unit.Hurt(damage, {}, HurtType::MELEE, 1, {}); }
};

TEST_F(UnitDamageTest, ArmourShieldsAndEvasionReduceHits) {
    struct Case {
        const char* rows;
        float pierce, factor;
        int hits;
        float healthLeft;
    };
    // A resistance of 50 halves the hit of 40. Piercing is subtracted from the resistance: 0.5 -
    // 0.25 leaves 0.25, so 30 points get through and 70 health remain. The shield swallows two
    // hits, so the third is the first to hurt.
    for (const Case& test : {
             Case{"", 0, 1, 1, 60},
             Case{"", 0, 0.5f, 1, 80},
             Case{"resist 0 50", 0, 1, 1, 80},
             Case{"resist 0 50", 0.25f, 1, 1, 70},
             Case{"evasion 100", 0, 1, 2, 100},
             Case{"ethereal", 0, 1, 2, 100},
             Case{"shield 0 0 0 2 - -", 0, 1, 3, 60},
         }) {
        SCOPED_TRACE(test.rows);
        UnitModel& unit = Target(test.rows);
        Resistance pierce;
        pierce[DamageType::PHYSICAL] = test.pierce;
        for (int i = 0; i < test.hits; ++i) unit.Hurt(Hit, pierce, HurtType::MELEE, test.factor, {});
        EXPECT_FLOAT_EQ(unit.CurrentHealth(), test.healthLeft);
    }
}

TEST_F(UnitDamageTest, PoisonAddsUpAndTheLongerIntervalCounts) {
    struct Case {
        float firstInterval, secondInterval, after, healthLeft;
    };
    // Two running doses merge into 40 points over the longer interval: with 3 and 5 seconds that
    // is 8 a second, or 16 after 2 seconds. An interval of 0 isn't merged: its 10 points go at
    // once while the other 30 take 7.5 a second, which makes 10 + 15.
    for (const Case& test : {
             Case{3, 5, 2, 84},     // 40 points in 5 seconds
             Case{3, 5, 5.1f, 60},  //
             Case{4, 1, 2, 80},     // 40 points in 4 seconds
             Case{4, 0, 2, 75},     // the second at once, the first in 4 seconds
         }) {
        SCOPED_TRACE(test.secondInterval);
        UnitModel& unit = Target();
        unit.DotHurt(Damage(DamageType::POISON, 30, 0, test.firstInterval), {}, HurtType::POISON, 1, {});
        unit.DotHurt(Damage(DamageType::POISON, 10, 0, test.secondInterval), {}, HurtType::POISON, 1, {});
        Step(test.after);
        EXPECT_NEAR(unit.CurrentHealth(), test.healthLeft, 0.5f);
    }
}

// The hunter earns the reward for its victim a second time.
TEST_F(UnitDamageTest, WhoeverPoisonedAUnitHasKilledItOnce) {
    UnitModel& hunter = Defender(Grunt("mana_bonus_on_kill 1"), {100, 100});
    UnitModel& victim = Target("coins 10");
    const std::int32_t mana = fight->ManaController().CurrentMana();
    // 200 points in 2 seconds use up the 100 health after about one second, so the victim is dead
    // before the strike below.
    victim.DotHurt(Damage(DamageType::POISON, 200, 0, 2), {}, HurtType::POISON, 1, {.unit = &hunter});
    Step(1.5f);
    EXPECT_TRUE(victim.Dead());
    Strike(victim);
    // The 10 coins count twice, as the usual reward and as the hunter's bonus. The strike at the
    // dead victim adds nothing.
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana + 20);
}

TEST_F(UnitDamageTest, HurtUnitsHealThemselvesWhileTheyHaveCharges) {
    UnitModel& unit = Target("heal_count 1\nheal_threshold 70\nheal_points 20\naction heal cast hit_delay 0.5");
    Strike(unit);
    EXPECT_FLOAT_EQ(unit.CurrentHealth(), 60);
    // 60 is below the threshold of 70, so the charge is spent on 20 points. The next strike leaves
    // 40, which is below it too, but without a charge the health stays there.
    Step(2);
    EXPECT_FLOAT_EQ(unit.CurrentHealth(), 80);
    Strike(unit);
    Step(2);
    EXPECT_FLOAT_EQ(unit.CurrentHealth(), 40);
}

TEST_F(UnitDamageTest, AHitMakesSomeUnitsVanishForAWhile) {
    UnitModel& enemy = Target("invisible_on_hit 2\ninvisible_charges 1");
    // The defender shares the enemy's type but has a charge of its own, so both sides go through
    // the same steps.
    for (UnitModel* unit : {&enemy, &Defender(enemy.Type(), {100, 100})}) {
        Strike(*unit);
        Step(1);
        EXPECT_TRUE(unit->Invisible());
        Step(1.1f);
        EXPECT_FALSE(unit->Invisible());
        Strike(*unit);
        EXPECT_FALSE(unit->Invisible());
    }
}

TEST_F(UnitDamageTest, AHitMakesSomeUnitsJumpAhead) {
    UnitModel& unit = Walker(Grunt("forward_blink_on_hit\nforward_blink_charges 1\nforward_blink_distance 80"));
    // The first strike uses up the charge and jumps 80; the second finds none, so the expected
    // jump is 0.
    for (const float jump : {80, 0}) {
        const float x = unit.LevelPosition().x;
        Strike(unit);
        EXPECT_NEAR(unit.LevelPosition().x, x + jump, 1);
        Step(1);
        EXPECT_NEAR(unit.LevelPosition().x, x + jump + 50, 2);  // it walks on
    }
}

TEST_F(UnitDamageTest, PoisonMakesNobodyJump) {
    UnitModel& unit = Walker(Grunt("forward_blink_on_hit\nforward_blink_charges 4\nforward_blink_distance 80"));
    unit.DotHurt(Damage(DamageType::POISON, 10, 0, 1), {}, HurtType::POISON, 1, {});
    const float x = unit.LevelPosition().x;
    Step(1);
    EXPECT_NEAR(unit.LevelPosition().x, x + 50, 2);
    // Shows that the poison did its work, so the jump isn't missing for lack of damage.
    EXPECT_LT(unit.CurrentHealth(), 95);
}

TEST_F(UnitDamageTest, LightningStunsUnits) {
    const UnitModel& defender = Defender("mino/grunt", {400, 300});
    UnitModel& archer = Enemy(Grunt("range 200\neffect_zap zap\n"
                                    "action ranged_attack attack hit_delay 0.5 cooldown 1 slugtype arrow"),
                              {500, 300});
    archer.Hurt(Hit, {}, HurtType::ZAP, 1, {});
    // The defender is 100 away, well within the range of 200, so it is the stun that keeps the
    // archer from choosing it.
    Step(0.5f);
    EXPECT_FALSE(archer.Opponent());
    Step(2);
    EXPECT_EQ(archer.Opponent(), &defender);
}

}  // namespace
}  // namespace Qarn
