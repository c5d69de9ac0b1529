/*
 * Builds towers from rows of text and checks how they pick targets, fire, upgrade, get disabled
 * and raise the dead. Most tests start a battle with StartRows, place units that stand still or
 * walk along the road, let Build put a tower on the first slot and then advance the time. ShotsOf
 * turns a stretch of firing into text, so that a table can state the expected rhythm. Where a test
 * loops over cases, most start a new battle each time, but the cases on disabling towers build on
 * each other.
 */
#include "battle/towers/TowerModel.h"

#include <fmt/format.h>

#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugsController.h"
#include "battle/units/views/UnitView.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"
#include "spells/effects/IEffect.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// The tower is at (300, 450), and the road leads from left to right below it.
class TowerModelTest : public BattleTest {
protected:
    // The rows are read into the fixture's field instead of a local, so the type lives as long as
    // the test and can still be changed after the tower is built.
    TowerModel& Build(const std::string& rows) {
        type = ReadRows<TowerType>(rows);
        return fight->TowersController().CreateTower(type, *fight->TowerSlotsController().TowerSlots().at(0),
                                                     NewCard(CardGroup::TOWER, "archer"));
    }
    // Returns the times at which a tower fires, and the damage of its projectiles: "0.0:10 0.5:20".
    std::string ShotsOf(TowerModel& tower, float seconds) {
        std::string shots;
        for (int step = 0; step < std::lround(seconds * 60); ++step) {
            // The slug is read before the step, because firing may already move the tower on to
            // its next one.
            const TowerSlugData* slug = tower.GetCurrentSlug();
            const std::size_t before = fight->SlugsController().Count();
            Step();
            // Only growth of the count reveals a shot, so no projectile may vanish while shots are
            // counted, or it could cancel out a new one.
            if (fight->SlugsController().Count() == before) continue;
            // Times are cut to tenths, not rounded: step 75 is 75 / 60 = 1 second and 15 / 6 = 2
            // tenths, so it prints 1.2.
            shots += fmt::format("{}.{}:{} ", step / 60, step % 60 / 6, slug->type.damage.base.Sum());
        }
        return shots;
    }

    TowerType type;
};

// Without a targeting row the unit closest to the end of the path wins. The other modes pass over
// a front unit that is already frozen, poisoned or slowed at least as much as the slug would do
// it: a modifier of -0.5 beats the slug's -0.3, but -0.1 does not. Plain factions exclude other
// units, while favor only prefers them and falls back to the front unit if none fits.
TEST_F(TowerModelTest, ChoosesItsTarget) {
    const auto nothing = [](UnitModel&) {};
    const auto poison = [](UnitModel& unit) {
        unit.DotHurt(Damage(DamageType::PURE, 10, 0, 5), {}, HurtType::POISON, 1, {});
    };
    // Another 300 puts the front unit at 700 along the road, out of the tower's range of 150.
    const auto leave = [](UnitModel& unit) { unit.TeleportAhead(300); };
    const auto die = [](UnitModel& unit) { unit.HurtDirect(1000, HurtType::MELEE, {}); };
    // The wall begins at x 310, to the right of the tower at x 300, so it hides the front unit but
    // not the one behind it.
    const std::string wall = "\nwallgraph 0 310 420 0 0 1 255 1 400 420 0 0 0 255";
    struct {
        const char* slug;
        const char* rowsOfFront;
        void (*change)(UnitModel&);  // what happens to the unit that is closer to the end of the path
        const char* target;
        std::string rowsOfLevel = "";
    } const cases[] = {
        {"", "", nothing, "front"},
        {"", "", die, "back"},
        {"", "", leave, "back"},
        {"", "", nothing, "back", wall},
        {"", "invisible", nothing, "back"},
        {"target_invisible", "invisible", nothing, "front"},
        {"factions mino", "faction undead", nothing, "back"},
        {"targeting favor factions mino", "faction undead", nothing, "back"},
        {"targeting favor factions bee", "faction undead", nothing, "front"},
        {"targeting bullseye", "health 99", nothing, "back"},
        {"targeting bullseye", "", nothing, "front"},
        {"targeting freeze", "", nothing, "front"},
        {"targeting freeze", "", [](UnitModel& unit) { unit.SetFrozen(true); }, "back"},
        {"targeting slow mod_speed -0.3", "", [](UnitModel& unit) { unit.SetSpeedModifier(-0.5f); }, "back"},
        {"targeting slow mod_speed -0.3", "", [](UnitModel& unit) { unit.SetSpeedModifier(-0.1f); }, "front"},
        {"targeting poison", "", poison, "back"},
        {"targeting random", "", die, "back"},
        {"targeting none", "", nothing, "none"},
    };
    for (const auto& [slug, rowsOfFront, change, target, rowsOfLevel] : cases) {
        StartRows(Road + rowsOfLevel);
        const std::string unit = "velocity 50\nhealth 100\nfaction ";
        UnitModel& back = Walker(NewType(unit + "mino"));
        // The rows of the case come last, so their faction or health replaces the value given in
        // the common rows. One point less health is enough for bullseye to prefer the other unit.
        UnitModel& front = Walker(NewType(unit + "mino\n" + rowsOfFront));
        back.TeleportAhead(250);
        front.TeleportAhead(400);
        change(front);
        Step();  // invisible units hide
        const UnitModel* found = Build(std::string("range 150\nreload 1\nslug 0 type arrow ") + slug).FindTarget();
        // EXPECT_STREQ compares the text, since equal literals need not share an address.
        EXPECT_STREQ(found == &front ? "front" : found == &back ? "back" : "none", target) << slug << rowsOfFront;
    }
}

// A slug that is cooling down or disabled is skipped. With a cooldown of 1.5 and a reload of 1,
// slug 0 fires at 0, is not ready at 1, where slug 1 steps in, and fires again at 2. After a burst
// the reload of 2 counts from its last shot at 0.4, so the next burst starts at about 2.5.
TEST_F(TowerModelTest, FiresItsProjectilesInTurn) {
    struct {
        const char* rows;
        const char* shots;
    } const cases[] = {
        {"reload 1 0\nslug 0 type arrow damage 0 1 0", "0.0:1 1.0:1 2.0:1 "},
        {"reload 2 0\nburst 3 0.2\nslug 0 type arrow damage 0 1 0", "0.0:1 0.2:1 0.4:1 2.5:1 2.7:1 2.9:1 "},
        {"reload 1 0\nslug 0 type arrow cooldown 1.5 damage 0 1 0\nslug 1 type arrow cooldown 10 damage 0 2 0",
         "0.0:1 1.0:2 2.0:1 "},
        {"reload 1 0\nslug 0 type arrow cooldown 9 damage 0 1 0\nslug 1 type arrow disabled\n"
         "slug 2 type arrow damage 0 3 0",
         "0.0:1 1.0:3 2.0:3 "},
        {"reload 0.5 0\nbattery_capacity 0 10 10\nbattery_recharge_rate 5\n"
         "slug 0 type arrow battery_drain 6.2 damage 0 1 0",
         "1.2:1 2.4:1 "},
        {"reload 0.7 0\nbattery_capacity 0 5 5\nbattery_recharge_rate 4.5\n"
         "slug 0 type arrow disabled\nslug 1 type arrow battery_drain 5 damage 0 2 0",
         "1.1:2 2.2:2 "},
    };
    // The batteries start empty and here are slower than the reload: a drain of 6.2 at a rate of 5
    // takes 1.24 seconds, so shots come at 1.2 and 2.4, and 5 at 4.5 takes 1.11 seconds, giving
    // 1.1 and 2.2.
    for (const auto& [rows, shots] : cases) {
        StartRows();
        Enemy(NewType("velocity 0\nhealth 10000"), {300, 384});
        TowerModel& tower = Build(std::string("range 150\n") + rows);
        // They fly until the end of the test, so that they can be counted.
        for (TowerSlugData& slug : type.slugs) slug.type.invVelocity = 0, slug.type.time = 100;
        tower.Upgrade(0, 0);
        EXPECT_EQ(ShotsOf(tower, 3), shots) << rows;
    }
}

TEST_F(TowerModelTest, MarksItsTargetWheneverItIsInRange) {
    // The effect has to be known by the name that targeticon refers to, and it is perpetual so
    // that it can't run out by itself.
    ParseRows(*GameManager::Instance()->EffectManager(), "mark xspriter effect/ice.scml ice freeze ; perpetual");
    StartRows();
    Build("range 150\nreload 1\nslug 0 type arrow damage 0 0 0 targeting obsessive targeticon mark");
    UnitModel& enemy = Enemy(NewType("velocity 0\nhealth 100"), {300, 384});
    // The enemy is in range, leaves it and comes back; 1.5 seconds each time are more than one
    // reload.
    for (const float x : {300, 900, 300}) {
        enemy.SetLevelPosition({x, 384});
        Step(1.5f);
        int marks = 0;
        for (const auto& effect : enemy.View()->EffectsRoot().Children()) {
            marks += effect->Require<IEffect>().Data().name == "mark";
        }
        // The comparison yields 1 or 0, so a second mark on the same unit fails just like a
        // missing one.
        EXPECT_EQ(marks, x == 300) << x;
    }
}

TEST_F(TowerModelTest, AShotWhoseTargetDiesTooEarlyIsTheFirstAtAnother) {
    StartRows();
    const UnitType& unit = NewType("velocity 50\nhealth 1000");
    UnitModel& back = Walker(unit);
    UnitModel& front = Walker(unit);
    back.TeleportAhead(250);
    front.TeleportAhead(300);
    const Card& card = NewCard(CardGroup::TOWER, "archer");
    // This is a copy, so the changes below don't reach the type that belongs to the card.
    type = *card.GetTowerType();
    type.reload = 1;
    type.reloadRandom = 0;
    type.slugs[0].doRepetitiveDamage = true;
    // With the value equal to the cap, a single repeated shot already reaches the full bonus.
    type.slugs[0].repetitiveDamageValue = type.slugs[0].repetitiveDamageCap = 9;
    fight->TowersController().CreateTower(type, *fight->TowerSlotsController().TowerSlots().at(0), card);
    // The second shot leaves after about 1 second and is still in flight when its target is killed
    // below.
    Step(1.1f);
    const float firstShot = front.MaxHealth() - front.CurrentHealth();
    EXPECT_GT(firstShot, 0);
    front.HurtDirect(1000, HurtType::MELEE, {});
    Step(0.8f);
    EXPECT_LT(back.CurrentHealth(), 1000);
    EXPECT_GT(back.CurrentHealth(), 1000 - 5 * firstShot) << "more only for repeated shots at the same unit";
}

TEST_F(TowerModelTest, UpgradesChangeOnlyLaterShots) {
    StartRows();
    UnitModel& enemy = Enemy(NewType("velocity 0\nhealth 10000"), {300, 384});
    // The first projectile is disabled, so the tower fires the other.
    TowerModel& tower = Build(
        "range 150\nreload 2 0\nslug 0 type arrow disabled\nslug 1 type arrow damage 0 100 0\n"
        "upgrade 0 level 0 cost 30 slug 1 damage 0 700 0 level 1 cost 990 range_max 200");
    TowersController& towers = fight->TowersController();
    Step(0.1f);
    // The first projectile is already on its way, so it still takes 100 from the enemy. Only the
    // one fired after the reload of 2 seconds takes 700.
    towers.PerformUpgrade(tower, 0);
    EXPECT_EQ(fight->ManaController().CurrentMana(), 970);
    Step(1);
    EXPECT_EQ(enemy.CurrentHealth(), 9900);
    Step(2);
    EXPECT_EQ(enemy.CurrentHealth(), 9200);

    // The second level costs 990 and only 970 is left. Adding 20 gives exactly the price, which is
    // enough.
    towers.PerformUpgrade(tower, 0);
    EXPECT_EQ(tower.MaxRange(), 150) << "too little mana";
    fight->ManaController().AddMana(20);
    towers.PerformUpgrade(tower, 0);
    EXPECT_EQ(tower.MaxRange(), 200);
    // No third level exists, so this call must leave the rank at 2.
    towers.PerformUpgrade(tower, 0);
    EXPECT_EQ(tower.GetUpgradeRank(0), 2);
    EXPECT_EQ(fight->ManaController().CurrentMana(), 0);
}

TEST_F(TowerModelTest, UnitsDisableTheTowersThatWouldFireNext) {
    StartRows();
    TowerModel& near = Tower("archer", 0);
    TowerModel& far = Tower("archer", 0);
    // The near tower now waits 3 seconds and the far one is ready, so the far one would fire next.
    near.Disable("", 3);
    struct {
        const char* rows;
        std::vector<float> reloads;
    } const cases[] = {
        {"disable_towers 100 2 5 8 fx", {3, 0}},
        {"disable_towers 900 1 5 8 fx", {3, 5}},
        {"disable_towers 900 2 4 8 fx", {4, 5}},
    };
    // The reloads carry over from case to case. A reach of 100 finds no tower. A count of 1 takes
    // the far one, which goes from 0 to 5. Finally both are hit with 4 seconds: the near one rises
    // from 3 to 4, but the far one keeps its 5, since disabling never shortens a wait.
    for (const auto& [rows, reloads] : cases) {
        fight->TowersController().DisableTowersByUnit(Enemy(NewType(rows), {100, 384}));
        EXPECT_EQ((std::vector{near.ReloadSeconds(), far.ReloadSeconds()}), reloads) << rows;
    }
}

TEST_F(TowerModelTest, NecromancersRaiseEachCorpseOnce) {
    StartRows();
    type = ReadRows<TowerType>("range 150\nreload 1\nnecromancer\nsummon_limit 2");
    type.summonUnitType = TypeOf("wolf/runner");
    const Card& card = NewCard(CardGroup::TOWER, "archer");
    // A tower on every slot lets several of them compete for the same corpse, which must still
    // yield one defender.
    for (TowerSlot* slot : fight->TowerSlotsController().TowerSlots()) {
        fight->TowersController().CreateTower(type, *slot, card);
    }
    // The corpse is raised while the blow is dealt, so the defenders can be counted without a
    // step.
    const auto kill = [&](float x) {
        Enemy("wolf/runner", {x, 384}).HurtDirect(10000, HurtType::MELEE, {});
        return fight->UnitsController().Defenders().size();
    };
    EXPECT_EQ(kill(500), 0) << "out of range";
    EXPECT_EQ(kill(300), 1);
    EXPECT_EQ(kill(310), 2);
    EXPECT_EQ(kill(320), 2) << "no more at the same time";
    fight->UnitsController().Defenders()[0]->HurtDirect(10000, HurtType::MELEE, {});
    // The step lets the battle notice the fallen defender, which makes room under the limit of 2.
    Step();
    EXPECT_EQ(kill(300), 2);
}

}  // namespace
}  // namespace Qarn
