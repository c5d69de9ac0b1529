/*
 * Lets heroes make one critical attack and follows the skill it sets off, second by second. Hero
 * and Target build types whose hits take exactly 10 health, so lost health can be turned into a
 * number of strikes. The long cooldown keeps a second attack from adding to it.
 */
#include <gmock/gmock.h>

#include <numeric>

#include "support/BattleTest.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

// Heroes whose first attack is critical, and takes them very long.
class CriticalSkillsTest : public BattleTest {
protected:
    CriticalSkillsTest() { StartRows(); }

    // The cooldown and the damage are appended to the last row, so the rows given have to end with
    // the critical attack and without a line break.
    const UnitType& Hero(const std::string& rows) {
        return NewType("scml unit/ranger.scml ranger\nhealth 1000\nsize 12\nreload 0.1\n" + rows +
                       " cooldown 100 damage 1 10 0");
    }
    UnitModel& Target(float x, float health = 1000) {
        return Enemy(NewType(fmt::format("scml unit/grunt.scml grunt\nhealth {}\nsize 12\nimmobile", health)),
                     {x, 384});
    }
    static std::vector<float> Lost(const std::vector<UnitModel*>& units) {
        std::vector<float> lost;
        for (const UnitModel* unit : units) lost.push_back(unit->MaxHealth() - unit->CurrentHealth());
        return lost;
    }
};

TEST_F(CriticalSkillsTest, LightningStrikesAroundWhereTheHeroStood) {
    const UnitType& ranger = Hero(
        "immobile\nrange 160\ncriticals_ranged 1\naction ranged_attack shoot slugtype arrow\n"
        "action critical_ranged_attack shoot_up critskill lightning 4 3");
    // The near ones stand 80 and 60 from the hero's first place, within the range of 160. The far
    // one is only 20 from where the hero is put later.
    const std::vector<UnitModel*> near = {&Target(420), &Target(560)}, far = {&Target(900)};
    UnitModel& hero = Defender(ranger, {500, 384});
    const auto strikes = [&] {
        const std::vector<float> lost = Lost(near);
        return std::accumulate(lost.begin(), lost.end(), 0.0f) / 10;
    };
    Step(1.4f);
    EXPECT_EQ(strikes(), 0);
    // Moved after the attack has begun but before the first strike. If the lightning followed the
    // hero, it would hit the far target.
    hero.SetLevelPosition({880, 384});
    Step(3.3f);
    EXPECT_EQ(strikes(), 4);
    EXPECT_THAT(Lost(far), ElementsAre(0));
}

TEST_F(CriticalSkillsTest, RaysStrikeTheStrongestOneAfterTheOther) {
    const UnitType& templar = Hero(
        "criticals_melee 1\naction melee_attack attack1\n"
        "action critical_melee_attack attack1 critskill rainbow_beam 3 0");
    // Neither the order of the list nor the distance decides: the health of 4000, 3000 and 2000
    // gives the order of the three rays. The weakest stands right beside the hero and isn't
    // touched, not even by the attack itself.
    const std::vector<UnitModel*> enemies = {&Target(524, 500), &Target(900, 4000), &Target(100, 2000),
                                             &Target(300, 3000)};
    Defender(templar, {500, 384});
    // The times lie between the rays, so each check sees one more of them.
    Step(1.75f);
    EXPECT_THAT(Lost(enemies), ElementsAre(0, 10, 0, 0));
    Step(0.35f);
    EXPECT_THAT(Lost(enemies), ElementsAre(0, 10, 0, 10));
    Step(3);
    EXPECT_THAT(Lost(enemies), ElementsAre(0, 10, 10, 10));
}

}  // namespace
}  // namespace Qarn
