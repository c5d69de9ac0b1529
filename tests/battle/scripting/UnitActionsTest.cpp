/*
 * Runs script rows that spawn, remove, move, change or animate units or cast spells at them, and
 * checks the units that result. StartScript builds a level with one tagged unit for each side,
 * CallScript runs the rows with the given tag, and Tagged looks the units up afresh, so it shows
 * who is there at that moment. Effects that need time are read after a Step. Where a row fails,
 * the log is the evidence.
 */
#include "battle/hub/SpawnItemsController.h"
#include "battle/slugs/SlugsController.h"
#include "battle/units/views/UnitView.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using Units = UnitsController::Units;

// Three units with the tag 5 and markers with the tags 3 and 4. A script is called by its tag.
class UnitActionsTest : public BattleTest {
protected:
    void StartScript(const std::string& rows) {
        StartRows(Road + std::string(R"(
item marker 300 600 0 0 3 0
item marker 700 600 0 0 4 0
item unit mino/grunt 500 600 0 5 enemy
item unit mino/grunt 520 600 0 5 defender
item unit mino/grunt 540 600 0 5 neutral
)") + rows);
        Step();
    }
    // Builds a new list at each call; a test that must still see units after they have vanished
    // keeps an earlier list.
    Units Tagged(std::int32_t tag = 5) const { return fight->UnitsController().GetUnitsWithTags({tag}); }
    UnitsController& All() const { return fight->UnitsController(); }
};

TEST_F(UnitActionsTest, UnitsEnterAtMarkersWithTheirTags) {
    StartScript(R"(
action spawn -2 1 0 0 0 0 1 3 4 ; wolf/runner enemy 1 0 0 1 0 0
action spawn -2 2 0 0 0 0 0 3 4 ; wolf/runner defender 0 0 0 0 0 2
action spawn -2 3 0 0 0 0 1 3 ; wolf/runner neutral 0 0 0 0 1 0
action spawn -2 4 0 0 0 0 1 3 ; wolf/runner enemy 0 0 0 0 1 0
)");
    // The flag before the markers is 1, so a runner enters at both of them. With the grunt that is
    // already there this makes three enemies, but only two that have to be killed.
    CallScript(1);
    ASSERT_EQ(All().Enemies().size(), 3);
    EXPECT_EQ(All().NeedToKillEnemiesCount(), 2);
    EXPECT_EQ(Tagged(3).at(0)->LevelPosition(), Vec2(300, 600));
    EXPECT_EQ(Tagged(4).at(0)->LevelPosition(), Vec2(700, 600));
    EXPECT_TRUE(Tagged(4).at(0)->Flipped());
    EXPECT_EQ(fight->Level().GetEnemyListing().At(&TypeOf("wolf/runner")), 1) << "only scouts are listed";
    // With the flag 0 a single marker is used, so one defender joins the one from the level.
    CallScript(2);
    EXPECT_EQ(All().Defenders().size(), 2) << "at one marker";
    CallScript(3);
    EXPECT_EQ(All().Neutrals().size(), 2);
    CallScript(4);
    EXPECT_EQ(All().NeedToKillEnemiesCount(), 2) << "an optional enemy";
}

TEST_F(UnitActionsTest, AGroupComesOnItsPath) {
    StartScript("action group -2 1 0 0 0 0 1 group enemy 0_1 wolf/runner 3 0 0 0.5 0 0 0 8 0");
    // The listing already holds the three before the script is called, so it is filled from the
    // rows and not from the units that appear.
    EXPECT_EQ(fight->Level().GetEnemyListing().At(&TypeOf("wolf/runner")), 3);
    CallScript();
    // The three come half a second apart, so two seconds are enough for the whole group.
    Step(2);
    ASSERT_EQ(Tagged(8).size(), 3);
    EXPECT_EQ(Tagged(8)[0]->Path(), fight->Level().Paths()[0].get());
}

TEST_F(UnitActionsTest, UnitsVanish) {
    StartScript("action despawn -2 1 0 0 0 0 0 5 ;\naction despawn -2 2 0 0 0 0 1 5 ;");
    // The models are read again after they have vanished, so they have to outlive their views.
    const Units units = Tagged();
    // The flag 0 takes away just one of the three, and script 2 takes the rest.
    CallScript(1);
    EXPECT_EQ(Tagged().size(), 2);
    CallScript(2);
    Step(5);
    for (const UnitModel* unit : units) EXPECT_EQ(unit->View(), nullptr);
    EXPECT_TRUE(All().Enemies().empty() && All().Defenders().empty() && All().Neutrals().empty());
}

TEST_F(UnitActionsTest, UnitsWalkToMarkersOrAlongAPath) {
    StartScript(R"(
action walk -2 1 0 0 0 0 1 5 ; 3 (null) 0
action walk -2 2 0 0 0 0 1 5 ; 0 0_1 1
action walk -2 3 0 0 0 0 1 5 ; 0 (null) 0
action walk -2 4 0 0 0 0 1 6 ; 3 (null) 0
)");
    fight->UnitsController().Enemies()[0]->Despawn();  // or it would fight the defender
    Step(1);
    const Units units = Tagged();
    ASSERT_EQ(units.size(), 2);
    CallScript(1);
    Step(15);
    for (const UnitModel* unit : units) EXPECT_LT(glm::distance(unit->LevelPosition(), Vec2(300, 600)), 20);
    CallScript(2);
    Step(60);
    for (const UnitModel* unit : units) {
        EXPECT_FALSE(unit->Dead()) << "it remains at the end of the path";
        EXPECT_GT(unit->LevelPosition().x, 900);
    }
    // Captures only from here on, so that the comparison with exactly two lines isn't disturbed by
    // the walks before. Script 3 names neither a marker nor a path; script 4 has a valid marker,
    // but nobody has the tag 6.
    Engine::CapturedLog log;
    CallScript(3);
    CallScript(4);
    EXPECT_EQ(log.Take(), "Action Walk: No dst and illegal path\nAction Walk: No tagged units found\n");
}

TEST_F(UnitActionsTest, UnitsAreChangedForAWhile) {
    StartScript(R"(
action unit_mod -2 1 0 0 0 0 1 7 1 5 ; speed 1 -0.5
action unit_mod -2 1 0 0 0 0 1 7 1 5 ; damage 9 0 10 5 4 1 20 0
action unit_mod -2 1 0 0 0 0 1 7 1 5 ; idamage 9 2 2 8 0
action unit_mod -2 1 0 0 0 0 1 7 1 5 ; resist 9 0 1 3 50
action unit_mod -2 2 0 0 0 0 0 7 1 ;
action unit_mod -2 3 0 0 0 0 1 7 0 5 ; freeze 9
action flip -2 4 0 0 0 0 1 5 ;
action unit_action -2 5 0 0 0 0 1 5 ; none 1 1
action unit_mod -2 6 0 0 0 0 1 8 1 5 ; aspeed 9 0.2
)");
    // Four rows share the tag 1 and run together. In the damage row 9 is the duration and 0 10 5
    // means physical damage of 10 with a random part of 5. The 4 names no type and is skipped
    // alone, so 1 20 0 is still read as magic damage of 20. The interval row has one more number,
    // the interval 2, after its duration.
    CallScript(1);
    for (const UnitModel* unit : Tagged()) {
        EXPECT_EQ(unit->SpeedModifier(), -0.5f);
        EXPECT_EQ(unit->modDamage.base[DamageType::PHYSICAL], 10);
        EXPECT_EQ(unit->modDamage.random[DamageType::PHYSICAL], 5);
        EXPECT_EQ(unit->modDamage.base[DamageType::MAGIC], 20) << "after a type that doesn't exist";
        EXPECT_EQ(unit->modIntervalDamage.interval, 2);
        EXPECT_EQ(unit->modIntervalDamage.base[DamageType::POISON], 8);
        EXPECT_EQ(unit->modResistance[DamageType::PHYSICAL], 1);
        EXPECT_EQ(unit->modResistance[DamageType::PURE], 50);
    }
    // Only the speed change lasts one second; the others have nine.
    Step(1.1f);
    EXPECT_EQ(Tagged()[0]->SpeedModifier(), 0);
    CallScript(6);
    CallScript(6);
    EXPECT_FLOAT_EQ(Tagged()[0]->SpeedModifier(), 0.4f) << "these changes add up";
    // Ends the changes that were made under the number 7. Their nine seconds are far from over, so
    // it is this call that clears the damage, and it takes a step to show.
    CallScript(2);
    Step();
    EXPECT_TRUE(Damage::IsDamageNone(Tagged()[0]->modDamage));
    // The 0 before the tag 5 limits the change to one unit, whereas the rows with a 1 there reach
    // all three.
    CallScript(3);
    EXPECT_EQ(std::ranges::count_if(Tagged(), &UnitModel::Frozen), 1);
    CallScript(4);
    EXPECT_TRUE(std::ranges::all_of(Tagged(), &UnitModel::Flipped));
    CallScript(5);
    EXPECT_TRUE(std::ranges::none_of(Tagged(), &UnitModel::Flipped));
}

TEST_F(UnitActionsTest, UnitsPlayAnActionOnce) {
    StartScript("action unit_action -2 1 0 0 0 0 0 5 6 ; cheer 1 1");
    const UnitModel& unit = fight->UnitsController().CreateNeutral(Grunt("action cheer cheer"), {500, 500}, 0, 6);
    // The row picks one unit among the tags 5 and 6. With the others gone it has to be the one
    // that knows how to cheer.
    for (UnitModel* other : Tagged()) other->Despawn();
    Step();
    const auto animation = [&] { return unit.View()->Animatable().GetCurrentAnimationName(); };
    const std::string before = animation();
    CallScript();
    Step(0.1f);
    EXPECT_EQ(animation(), "cheer");
    // Long enough for the cheer to end; if it were repeated, the name would still be cheer.
    Step(3);
    EXPECT_EQ(animation(), before);
}

TEST_F(UnitActionsTest, SpellsAreCastAtMarkersAndUnits) {
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    const CardBaseId spell = library.GetCardBaseIds(CardGroup::SPELL).at(0);
    const CardBaseId tower = library.GetCardBaseIds(CardGroup::TOWER).at(0);
    const CardRarity rarity = library.GetCardRarities(spell).at(0);
    // The last number of the row is a set of bits: 1 stands for units and 2 for markers. With all
    // targets and both bits there are 3 units + 2 markers = 5 casts; without all, one of each kind
    // makes 2. A card that is no spell, or an id that can't be used, casts nothing and logs a
    // failure.
    struct {
        CardBaseId card;
        int all, bits;
        std::size_t casts;
    } const cases[] = {{spell, 1, 3, 5}, {spell, 1, 1, 3}, {spell, 1, 2, 2},
                       {spell, 0, 3, 2}, {tower, 1, 3, 0}, {CardBaseId(1), 1, 3, 0}};
    for (const auto& test : cases) {
        StartScript(fmt::format("action spell -2 1 0 0 0 0 {} 3 4 5 ; {} {} 1 1 {} enemy", test.all,
                                static_cast<int>(test.card), static_cast<int>(rarity), test.bits));
        Engine::CapturedLog log;
        CallScript();
        const std::string lines = log.Take();
        std::size_t casts = 0;
        // Counts the casts by their log lines, going on one character after each match.
        for (auto at = lines.find("[Spell] Cast"); at != lines.npos; at = lines.find("[Spell] Cast", at + 1)) ++casts;
        EXPECT_EQ(casts, test.casts) << lines;
        if (test.casts == 0) EXPECT_NE(lines.find("Failed to"), lines.npos);
        Step(3);
        // Clears away what the spell left, so that it can't reach into the next case.
        fight->ResetLevelForBattleRestart();
    }
}

TEST_F(UnitActionsTest, AUnitsActionRunsTheLevelsScript) {
    // Only script 1 is called by the unit. The 2 after its tag leads on to the second row, so the
    // luck at the end shows that the chain continued after the unit had been removed.
    StartScript("action despawn -2 1 2 0 0 0 1 6 ;\naction luck -2 2 0 0 0 0 1 1");
    const UnitType& type = Grunt("action cheer1 ready run_level_action 1");
    UnitModel& unit = fight->UnitsController().CreateNeutral(type, {500, 500}, 0, 6);
    Step();
    // The script is put off until the next step, because a unit that vanished at once would do so
    // while its own action is still being carried out.
    unit.RunUnitAction(UnitActionType::CHEER1);
    EXPECT_FALSE(unit.Dead()) << "not in the middle of its own decision";
    Step(0.1f);
    EXPECT_TRUE(unit.Dead());
    EXPECT_EQ(fight->LuckFromActions(), 1);
}

}  // namespace
}  // namespace Qarn
