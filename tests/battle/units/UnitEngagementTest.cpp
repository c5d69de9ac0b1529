/*
 * Checks who fights whom: how defenders, towers, heroes and enemies choose an opponent, and when
 * they let go of it. The types are varied in code from one soldier, units are placed at measured
 * distances, and after some steps Opponent tells the choice. Hogs counts the units that fight an
 * enemy hand to hand, so a shooter doesn't add to it.
 */
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

class UnitEngagementTest : public BattleTest {
protected:
    UnitEngagementTest() {
        archer.Parse(Row("action ranged_attack attack hit_delay 0.4 cooldown 1.2 slugtype arrow"));
        archer.range = 200;
        flyer.immunityFlags.set(static_cast<std::size_t>(ImmunityType::MELEE));
        boss.boss = true;
        // Has to come after the archer has got its attack and its range, since both are copied.
        tower = archer;
        tower.immobile = true;
    }

    // Has to stay first: members are initialised in the order of declaration, and the types below
    // copy this one.
    const UnitType soldier = TypeOf("mino/grunt");
    UnitType archer = soldier, flyer = soldier, boss = soldier, tower;
};

TEST_F(UnitEngagementTest, DefendersChooseTheirOpponents) {
    struct Enemy {
        const UnitType& type;
        Vec2 position;
        bool isTaken = false;  // fights somebody else already
    };
    // A soldier at 500 reaches a free enemy about 100 away: 590 is chosen, 601 isn't. Height
    // weighs more, so 76 is already too far. A fight that has begun draws help from farther off,
    // here from 140. An archer reaches 200, but prefers a blow at 45 to a shot at 10; a tower
    // shoots even at 45.
    struct {
        const char* description;
        const UnitType& defender;
        std::vector<Enemy> enemies;
        int opponent;  // index, or -1 for none
        bool isMelee = true;
    } const cases[] = {
        {"the nearest", soldier, {{soldier, {590, 300}}, {soldier, {450, 300}}}, 1},
        {"too far", soldier, {{soldier, {601, 300}}}, -1},
        {"vertical distances look shorter", soldier, {{soldier, {500, 376}}}, -1},
        {"in the air", soldier, {{flyer, {550, 300}}}, -1},
        {"behind the wall", soldier, {{soldier, {415, 300}}}, -1},
        {"free before taken", soldier, {{soldier, {510, 300}, true}, {soldier, {590, 300}}}, 1},
        {"help against a taken one", soldier, {{soldier, {640, 300}, true}}, 0},
        {"shoot from afar", archer, {{soldier, {690, 300}}, {flyer, {320, 300}}}, 1, false},
        {"fight with the bow in hand", archer, {{flyer, {510, 300}}, {soldier, {545, 300}}}, 1},
        {"a tower only shoots", tower, {{soldier, {545, 300}}}, 0, false},
    };
    for (const auto& [description, type, enemies, opponent, isMelee] : cases) {
        // Columns are 10 wide, so the two marked cells after 42 open ones put a wall between 420
        // and 440. It keeps the soldier from the enemy at 415, but not the archer from the flyer
        // at 320.
        StartRows(std::string(Road) + "collision_map 102 1 10 768 " + std::string(42, '!') + "\"\"" +
                  std::string(58, '!'));
        std::vector<UnitModel*> units;
        for (const Enemy& enemy : enemies) {
            // The qualified name is needed because the local struct hides the function.
            units.push_back(&BattleTest::Enemy(enemy.type, enemy.position));
            if (!enemy.isTaken) continue;
            Defender(soldier, enemy.position + Vec2(30, 0));
            // Lets this fight begin before the next enemy appears, so that the helper can't pick
            // that one.
            Step(1);
        }
        const UnitModel& unit = Defender(type, {500, 300});
        Step(0.1f);
        const UnitModel* expected = opponent < 0 ? nullptr : units[opponent];
        EXPECT_EQ(unit.Opponent(), expected) << description;
        // A melee choice and an earlier fighter count 1 each: helping gives 2, the shot of a tower
        // 0.
        if (expected) EXPECT_EQ(expected->Hogs(), isMelee + enemies[opponent].isTaken) << description;
    }
}

TEST_F(UnitEngagementTest, EnemiesWalkOnWhenTheirOpponentIsGone) {
    StartRows();
    UnitModel& defender = Defender(soldier, {200, 384});
    const UnitModel& enemy = Walker(soldier);
    const auto positionAfter = [&](float seconds) {
        Step(seconds);
        return enemy.LevelPosition().x;
    };
    while (enemy.Opponent() != &defender) ASSERT_LT(positionAfter(0.1f), 200);
    EXPECT_EQ(defender.Opponent(), &enemy);
    const float x = enemy.LevelPosition().x;
    EXPECT_EQ(positionAfter(2), x);
    defender.Relocate({200, 600}, true, true);
    EXPECT_GT(positionAfter(5), x + 20);
    EXPECT_EQ(enemy.Hogs(), 0);
}

TEST_F(UnitEngagementTest, HeroesGoWhereTheyAreSent) {
    StartRows();
    UnitModel& hero = fight->UnitsController().CreateHero(soldier, {500, 300}, false, 0, nullptr);
    UnitModel &first = Enemy(soldier, {550, 300}), &second = Enemy(soldier, {900, 300});
    Step(2);
    EXPECT_EQ(first.Opponent(), &hero);
    UnitsController& units = fight->UnitsController();
    // The enemies are 150 and 200 away from this point, too far to snap to. The next point is
    // about 14 from the second enemy.
    EXPECT_EQ(units.SnapNearestEnemy({700, 300}, hero), nullptr);
    EXPECT_EQ(units.SnapNearestEnemy({890, 310}, hero), &second);
    hero.TrackSnappedEnemy(second, units.Enemies());
    Step(0.1f);
    EXPECT_EQ(first.Opponent(), nullptr);
    Step(15);
    EXPECT_EQ(second.Opponent(), &hero);
}

TEST_F(UnitEngagementTest, OnlyOneDefenderAtATimeAttacksABoss) {
    StartRows();
    UnitModel& enemy = Enemy(boss, {500, 300});
    UnitModel &first = Defender(soldier, {570, 300}), &second = Defender(soldier, {580, 300});
    // Both are sent at the boss by hand, so that they compete for it from the same moment.
    first.trackedUnit = second.trackedUnit = &enemy;
    Step(0.1f);
    EXPECT_EQ(enemy.Hogs(), 1);
    Step(2);
    EXPECT_EQ(enemy.Hogs(), 2);
}

TEST_F(UnitEngagementTest, EnemiesWalkPastWhomTheyCantSee) {
    StartRows();
    const UnitModel& defender = Defender(tower, {300, 450});
    UnitType hidden = tower;
    hidden.invisible = true;
    Defender(hidden, {100, 450});
    const UnitModel& enemy = Walker(archer);
    // The hidden tower is passed first. The assertion ends the loop if the enemy reaches 300
    // without an opponent.
    while (!enemy.Opponent()) {
        ASSERT_LT(enemy.LevelPosition().x, 300);
        Step(0.1f);
    }
    EXPECT_EQ(enemy.Opponent(), &defender);
}

TEST_F(UnitEngagementTest, DefendersAttackWhoShootsThem) {
    StartRows();
    UnitModel& shooter = Enemy(archer, {500, 300});
    const UnitModel& target = Defender(soldier, {650, 300});
    // At 150 the soldier doesn't attack of his own accord. He turns on the shooter only after
    // being shot at.
    Step(0.5f);
    EXPECT_EQ(shooter.Opponent(), &target);
    EXPECT_EQ(target.Opponent(), nullptr);
    Step(5);
    EXPECT_EQ(target.Opponent(), &shooter);
}

TEST_F(UnitEngagementTest, TowersDontWaitForShootersWhoAreTooFarAway) {
    StartRows();
    UnitType sniper = archer;
    sniper.range = 400;
    const UnitModel &shooter = Enemy(sniper, {500, 300}), &target = Defender(tower, {800, 300});
    // The shooter is 300 away, beyond the tower's range of 200, and the tower can't walk. Being
    // shot at mustn't tie it to him, or it would ignore the soldier who appears 100 away.
    Step(4);
    EXPECT_EQ(shooter.Opponent(), &target);
    const UnitModel& near = Enemy(soldier, {700, 300});
    Step(1);
    EXPECT_EQ(target.Opponent(), &near);
}

}  // namespace
}  // namespace Qarn
