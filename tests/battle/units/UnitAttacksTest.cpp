/*
 * Lets defenders with various attack rows fight enemies that stand still, and reads the outcome
 * from health and position. A test writes its rows first, then creates the units, then steps the
 * battle. Victims start with 200 health, and the cooldown of 60 seconds outlasts the few seconds
 * that are stepped, so an attack comes once.
 */
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class UnitAttacksTest : public BattleTest {
protected:
    UnitAttacksTest() { StartRows(); }
    const UnitType& Grunt(const std::string& rows) { return BattleTest::Grunt("health 200\n" + rows); }
    UnitModel& Victim(float x) { return Enemy(Grunt("faction mino\nimmobile"), {x, 600}); }
};

// Each attacker has lost 110 of its 200 points, and strikes once.
TEST_F(UnitAttacksTest, MeleeAttacksHurtTheOpponent) {
    struct Case {
        const char* rows;
        float victimsHealth;
        float health = 90;
    };
    // The victim's loss tells which rule worked: idamage adds its 30 to the 10, the multiplier
    // makes 30 of 10 because the victim is a mino, and rage makes 40 of 10 at 90 of 200 health. In
    // the last case the victim stands 24 away, so the melee blow of 20 lands and not the arrow of
    // 10.
    for (const Case& test : {
             Case{"action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 10 0", 190},
             Case{"action melee_attack attack cooldown 60 hit_delay 0.2 hit_delay 0.4 hit_delay 0.6 damage 0 10 0",
                  170},
             Case{"action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 10 0 idamage 2 0 30 0", 160},
             Case{"action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 10 0 drain_life 0.5", 190, 95},
             Case{"action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 10 0\nrage", 160},
             Case{"action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 10 0\nmultipliers mino 3", 170},
             Case{"criticals_melee 1\naction melee_attack attack cooldown 60\n"
                  "action critical_melee_attack attack cooldown 60 hit_delay 0.5 damage 0 50 0",
                  150},
             Case{"action ranged_attack attack cooldown 60 hit_delay 0.5 slugtype arrow damage 0 10 0\n"
                  "action melee_attack attack cooldown 60 hit_delay 0.5 damage 0 20 0\nrange 200",
                  180},
         }) {
        SCOPED_TRACE(test.rows);
        StartRows();
        const UnitModel& victim = Victim(524);
        UnitModel& attacker = Defender(Grunt(test.rows), {500, 600});
        // Comes before the first step, so that rage and drain_life find a wounded attacker.
        // Draining half of the 10 then raises 90 to 95.
        attacker.HurtDirect(110, HurtType::MELEE, {});
        Step(5);
        EXPECT_NEAR(victim.CurrentHealth(), test.victimsHealth, 0.5f);
        EXPECT_FLOAT_EQ(attacker.CurrentHealth(), test.health);
    }
}

TEST_F(UnitAttacksTest, SomeShootAtSeveralEnemies) {
    // They stand 100, 120 and 190 from the shooter, so the last one is beyond its range of 150.
    const std::vector<const UnitModel*> victims{&Victim(600), &Victim(620), &Victim(690)};
    Defender(Grunt("range 150\naction ranged_attack attack cooldown 60 slugtype arrow damage 0 10 0 strafe 50 "
                   "hit_delay 0.2 hit_delay 0.4 hit_delay 0.6"),
             {500, 600});
    Step(3);
    // The three shots take turns, beginning with the second enemy.
    EXPECT_EQ(victims[0]->CurrentHealth(), 190);
    // The first and the third shot land here: 200 - 2 * 10.
    EXPECT_EQ(victims[1]->CurrentHealth(), 180);
    EXPECT_EQ(victims[2]->CurrentHealth(), 200);
}

TEST_F(UnitAttacksTest, SomeTeleportToTheirVictim) {
    UnitModel& victim = Victim(800);
    UnitModel& attacker = Defender(Grunt("relocate_teleport_threshold 200\naction teleport_out die\n"
                                         "action teleport_attack attack cooldown 60 hit_delay 0.5 damage 0 50 0"),
                                   {300, 600});
    // The way of 500 exceeds the threshold of 200, so the attacker teleports and ends 24 short of
    // the victim.
    attacker.TrackSnappedEnemy(victim, fight->UnitsController().Enemies());
    Step(5);
    EXPECT_EQ(victim.CurrentHealth(), 150);
    EXPECT_EQ(attacker.LevelPosition(), Engine::Vec2(776, 600));
    EXPECT_EQ(victim.Opponent(), &attacker);
}

TEST_F(UnitAttacksTest, SomeAppearBehindTheirOpponent) {
    Victim(524);
    const UnitModel& attacker =
        Defender(Grunt("action melee_attack attack cooldown 60 backstab_delay 0.5"), {500, 600});
    Step(3);
    // It started 24 to the left of the victim at 524 and ends 24 to the right of it.
    EXPECT_EQ(attacker.LevelPosition(), Engine::Vec2(548, 600));
    EXPECT_FALSE(attacker.Flipped());  // it faces left
}

}  // namespace
}  // namespace Qarn
