/*
 * Casts spell cards in small battles and checks their effects. EverySpell puts the whole list of
 * spell cards through general rules: nothing is left in the scene, the caster's side stays unhurt,
 * and a battle can be repeated exactly. SpellsTest looks at single spells: whom they choose, when
 * they strike and when they end. Both start a level with StartRows, add units, cast and let time
 * pass with Step, then compare health, speed or the objects in the scene.
 */
#include <gmock/gmock.h>

#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/effects/LightningStormOverlay.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/ManaController.h"
#include "battle/spells/SpellFigure.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/views/UnitView.h"
#include "cards/library/CardsGenerator.h"
#include "engine/scene/SceneObject.h"
#include "levels/scene/LevelLocationHolder.h"
#include "spells/SpellType.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::Each;
using testing::ElementsAre, testing::IsEmpty, testing::Not;

class SpellsTest : public BattleTest {
protected:
    void Cast(const char* spell, const Vec2& position, Allegiance caster = Allegiance::DEFENDER) {
        fight->CastSpellCard(NewCard(CardGroup::SPELL, spell), caster, position);
    }
    // Enemies with plenty of health, at these distances to the right of the middle.
    std::vector<UnitModel*> Enemies(std::initializer_list<float> offsets) {
        std::vector<UnitModel*> enemies;
        for (const float x : offsets) enemies.push_back(&Enemy(Tough(), {500 + x, 384}));
        return enemies;
    }
    // Made at the first use and then shared, so that the units of a test don't each register a
    // type of their own.
    const UnitType& Tough() {
        if (!tough_) tough_ = &NewType("scml unit/grunt.scml grunt\nhealth 10000\nvelocity 50\nsize 12");
        return *tough_;
    }
    // Compares with full health, so units that were wounded before the spell count as hurt too.
    static std::vector<bool> AreHurt(const std::vector<UnitModel*>& units) {
        std::vector<bool> hurt;
        for (const UnitModel* unit : units) hurt.push_back(unit->CurrentHealth() < unit->MaxHealth());
        return hurt;
    }

private:
    const UnitType* tough_ = nullptr;
};

// Casts every spell of the game, for both sides, among units that fight each other.
class EverySpell : public BattleTest {
protected:
    void Start() {
        StartRows();
        for (const float x : {-60.0f, -20.0f, 0.0f, 30.0f, 70.0f}) Enemy("mino/grunt", {500 + x, 384});
        for (const float x : {-30.0f, 50.0f}) Defender("npc/chivalric_call", {500 + x, 420});
    }
    void Cast(const Card& spell) {
        for (const Allegiance caster : {Allegiance::DEFENDER, Allegiance::ENEMY}) {
            fight->CastSpellCard(spell, caster, {500, 384});
        }
    }
    // The names of all objects in the scene.
    static std::vector<std::string> Objects() {
        std::vector<std::string> names;
        // A lambda can't name itself, so it is passed to itself as an argument, and its return
        // type has to be written out.
        const auto add = [&](const auto& self, const Engine::SceneObject& object) -> void {
            names.push_back(object.Name());
            for (const auto& child : object.Children()) self(self, *child);
        };
        for (const auto& root : Engine::Scenes::Active().Roots()) add(add, *root);
        // The difference in Added needs both lists sorted.
        std::ranges::sort(names);
        return names;
    }

    // Equal names are counted: if there were two before and there are three now, one of them is
    // returned. Objects that have disappeared are not reported.
    static std::vector<std::string> Added(const std::vector<std::string>& before) {
        std::vector<std::string> added;
        std::ranges::set_difference(Objects(), before, std::back_inserter(added));
        return added;
    }

    const std::vector<Card> spells_ = CardsGenerator::GenerateAllCardsByGroup(CardGroup::SPELL);
};

TEST_F(EverySpell, LeavesNothingBehindAfterARestart) {
    // With an empty list the loops below would check nothing and pass.
    ASSERT_GT(spells_.size(), 20);
    const auto restart = [&] {
        fight->ResetLevelForBattleRestart();
        fight->StartFight({});
        Step();
    };
    Start();
    Step(1);
    // The names to compare with are taken after a whole round, so that whatever the first battle
    // creates once and keeps isn't blamed on a spell.
    restart();
    const std::vector<std::string> before = Objects();
    for (const Card& spell : spells_) {
        // The restart hits spells at different stages, from just cast to long under way.
        for (const float seconds : {0.1f, 1.0f, 3.0f, 8.0f}) {
            Start();
            Cast(spell);
            Step(seconds);
            restart();
            EXPECT_THAT(Added(before), IsEmpty()) << spell.CardDescriptor().LogName() << " after " << seconds;
        }
    }
}

TEST_F(EverySpell, EndsByItself) {
    StartRows();
    fight->ScreenOverlays().GetOrSpawnLightningStormOverlay();  // stays, transparent, for the next storm
    Step(1);
    const std::vector<std::string> before = Objects();
    // No units are there, so what appears comes from the spells, cast for both sides at once.
    for (const Card& spell : spells_) Cast(spell);
    Step(10);
    // Shows that the spells did add objects; otherwise the check at the end would prove nothing.
    EXPECT_THAT(Added(before), Not(IsEmpty()));
    Step(70);
    EXPECT_THAT(Added(before), IsEmpty());
}

TEST_F(EverySpell, HurtsOnlyOpponents) {
    // It has no attack and doesn't move, so that health can only be lost to the spell.
    const UnitType& harmless = NewType("scml unit/grunt.scml grunt\nhealth 10000\nsize 12\nimmobile");
    const auto lost = [](const std::vector<UnitModel*>& units) {
        return std::ranges::any_of(units,
                                   [](const UnitModel* unit) { return unit->CurrentHealth() < unit->MaxHealth(); });
    };
    for (const Card& spell : spells_) {
        for (const Allegiance caster : {Allegiance::DEFENDER, Allegiance::ENEMY}) {
            // These always help the player.
            const CardBaseId id = spell.CardDescriptor().base.baseId;
            // For these three the caster makes no difference, so the defenders must be spared even
            // when an enemy casts them.
            const bool defends = caster == Allegiance::DEFENDER || id == CardBaseId::SPELL_DEATHRAY ||
                                 id == CardBaseId::SPELL_ELVENRANGERS || id == CardBaseId::SPELL_WARCRY;
            StartRows();
            std::vector<UnitModel*> enemies, defenders;
            // Both sides stand closely around the target, so an area that reaches one of them
            // reaches the other.
            for (const float x : {480.0f, 500.0f, 520.0f}) {
                enemies.push_back(&Enemy(harmless, {x, 390}));
                defenders.push_back(&Defender(harmless, {x, 378}));
            }
            fight->CastSpellCard(spell, caster, {500, 384});
            Step(10);
            EXPECT_FALSE(lost(defends ? defenders : enemies)) << spell.CardDescriptor().LogName();
        }
    }
}

// Whatever the speed of the battle is, however often it is paused, and after a restart.
TEST_F(EverySpell, DoesTheSameInEachBattle) {
    const auto play = [&](const Card& spell, float speed, bool pauses) {
        Start();
        Cast(spell);
        fight->HandleFastForwardToggle(true, speed);
        // The same battle time at any speed: 480 steps at 1, or 120 at 4.
        for (int i = 0; i < 480 / speed; ++i) {
            Step();
            // Pauses at the steps 0, 50, 100 and so on, also right after the cast. The time that
            // passes during a pause must not change anything.
            if (!pauses || i % 50 != 0) continue;
            fight->PauseBattle();
            Step(0.3f);
            fight->UnpauseBattle();
        }
        // The next random number is part of the result: if a spell drew one number more or less,
        // this one would differ even where the units look the same.
        std::string result =
            fmt::format("{} mana, chance {}", fight->ManaController().CurrentMana(), fight->Random().Next(1'000'000));
        for (const auto* units : {&fight->UnitsController().Enemies(), &fight->UnitsController().Defenders()}) {
            for (const UnitModel* unit : *units) {
                // Without a precision the numbers are written in full, so that even the smallest
                // difference shows.
                result += fmt::format("; {} {} {} {}", unit->Type().name, unit->LevelPosition().x,
                                      unit->LevelPosition().y, unit->CurrentHealth());
            }
        }
        return result;
    };
    for (const Card& spell : spells_) {
        const std::string result = play(spell, 1, false);
        EXPECT_EQ(play(spell, 4, false), result) << spell.CardDescriptor().LogName();
        EXPECT_EQ(play(spell, 1, true), result) << spell.CardDescriptor().LogName();
    }
}

TEST_F(SpellsTest, LightningLeapsToTheNearestWhoIsAlive) {
    StartRows();
    // From 10 the lightning goes to 100 and to 190, 90 each time. The one at -100 is 110 from the
    // first and loses against the nearer one.
    const std::vector<UnitModel*> enemies = Enemies({10, 100, 190, 330, -100});
    UnitModel& dead = Enemy(TypeOf("wolf/runner"), {500, 384});
    // The dead unit lies exactly at the target, where it would be the nearest if it counted.
    dead.HurtDirect(1e6f, HurtType::UNDEFINED, {});
    Cast("chain_lightning", {500, 384});
    Step(0.05f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, false, false, false, false)) << "the others come later";
    Step(1);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, true, true, false, false));
    // The third one hit loses less than the first.
    EXPECT_GT(enemies[2]->CurrentHealth(), enemies[0]->CurrentHealth());
}

TEST_F(SpellsTest, DeathRaysFindTheStrongest) {
    StartRows();
    std::vector<UnitModel*> enemies = Enemies({0, 100, 200, 300});
    // Leaves this one with half the health of the others, so that it is the weakest.
    enemies[1]->HurtDirect(5000, HurtType::UNDEFINED, {});
    // It is wounded already, so AreHurt can't tell whether a ray struck it; its health has to be
    // compared.
    const float before = enemies[1]->CurrentHealth();
    // Cast far from everybody, as the place plays no part in the choice.
    Cast("death_ray", {0, 0});
    Step(3);
    EXPECT_EQ(enemies[1]->CurrentHealth(), before);
    enemies.erase(enemies.begin() + 1);
    EXPECT_THAT(AreHurt(enemies), Each(true));
}

TEST_F(SpellsTest, ABearTrapHoldsTheFirstWhoComes) {
    StartRows();
    UnitModel& far = Enemy(Tough(), {560, 384});
    Cast("bear_trap", {500, 384});
    Step(2);
    // Two come at the same moment, and the trap takes the nearer one, 10 away instead of 20,
    // although it stands second in the list.
    const std::vector<UnitModel*> enemies = {&Enemy(Tough(), {520, 384}), &Enemy(Tough(), {510, 384}), &far};
    Step(0.1f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(false, true, false));
    // A modifier of -1 takes away the whole speed.
    EXPECT_EQ(enemies[1]->SpeedModifier(), -1);
    Step(3);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(false, true, false)) << "it can be used only once";
    EXPECT_EQ(enemies[1]->SpeedModifier(), 0);
    EXPECT_TRUE(fight->LevelLocationHolder().TrapsParent().Children().empty());
}

TEST_F(SpellsTest, TrapsChooseTheirVictims) {
    struct Walker {
        const char* name;
        float x;
        const char* rows;
    };
    // Each is the best choice by one measure only among those a spell may take. The flying one is
    // nearest and strongest of all and must still be passed over by the traps on the ground; the
    // invisible one is farthest ahead, yet the thunderstorm takes the first who can be seen.
    constexpr Walker walkers[] = {{"nearest", 502, "health 5000"},
                                  {"strongest", 470, "health 9000"},
                                  {"first", 540, "health 5000"},
                                  {"flying", 500, "health 9500\nimmunity melee"},
                                  {"invisible", 550, "health 5000\ninvisible"}};
    constexpr std::pair<const char*, const char*> cases[] = {
        {"bear_trap", "nearest"}, {"hungry_teeth", "strongest"}, {"thunderstorm", "first"}, {"clock", "invisible"}};
    for (const auto& [spell, victim] : cases) {
        StartRows();
        std::vector<UnitModel*> units;
        for (const Walker& walker : walkers) {
            // The struct of this test hides the method of the same name, hence the this.
            units.push_back(&this->Walker(
                NewType(fmt::format("scml unit/grunt.scml grunt\nsize 12\nbestiary_ignore\nvelocity {}\n{}",
                                    (walker.x + 40) / 10, walker.rows))));
        }
        // The velocity is chosen so that all arrive together: for 502 it is 54.2, which makes 542
        // in ten seconds, from -40 to 502.
        Step(10);
        // Stops them where they are, for longer than the test lasts, so that the order stays as
        // planned.
        for (UnitModel* unit : units) fight->ModsController().AddModSpeed(*unit, -1, 1000);
        Cast(spell, {500, 384});
        std::string found;
        for (int i = 0; i < 300 && found.empty(); ++i) {
            Step();
            for (std::size_t j = 0; j < units.size(); ++j) {
                // The clock sends its victim back instead of hurting it, so a jump of more than 50
                // counts as well.
                const bool isSentBack = units[j]->LevelPosition().x < walkers[j].x - 50;
                // Names are joined, so two victims in the same step give a text that matches no
                // case.
                if (isSentBack || units[j]->CurrentHealth() < units[j]->MaxHealth()) found += walkers[j].name;
            }
        }
        EXPECT_EQ(found, victim) << spell;
    }
}

// Those who fly don't burn, but they breathe.
TEST_F(SpellsTest, LavaOnlyBurnsThoseWhoWalk) {
    // The immunity to melee is what makes it count as flying.
    const UnitType& flyer = NewType("scml unit/grunt.scml grunt\nhealth 9000\nsize 12\nimmunity melee");
    for (const auto& [spell, hurtsFlyers] : {std::pair{"lava", false}, {"poison_cloud", true}}) {
        StartRows();
        const std::vector<UnitModel*> units = {&Enemy(Tough(), {480, 384}), &Enemy(flyer, {520, 384})};
        Cast(spell, {500, 384});
        Step(5);
        EXPECT_THAT(AreHurt(units), ElementsAre(true, hurtsFlyers)) << spell;
    }
}

TEST_F(SpellsTest, ABombHitsTheWholeCrowdWhenItsFuseHasBurntDown) {
    StartRows();
    const std::vector<UnitModel*> enemies = Enemies({-30, 0, 50, 150});
    Cast("big_bomb", {500, 384});
    // The fuse burns down between this check and the next, 1.4 to 1.9 seconds after the cast.
    Step(1.4f);
    EXPECT_THAT(AreHurt(enemies), Each(false));
    Step(0.5f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, true, true, false));
}

TEST_F(SpellsTest, AGlyphSlowsWithoutJerks) {
    StartRows();
    UnitModel& inside = Enemy(Tough(), {520, 384});
    const UnitModel& outside = Enemy(Tough(), {650, 384});
    Cast("glyph", {500, 384});
    const float slowed = NewCard(CardGroup::SPELL, "glyph").GetSpellType()->modSpeed;
    // If the card didn't slow anybody, the loop would compare 0 with 0.
    ASSERT_LT(slowed, 0);
    Step(1);
    // Looks at every single step, because a gap between two renewals of the effect would let the
    // unit go at full speed for a moment.
    for (int i = 0; i < 120; ++i) {
        ASSERT_EQ(inside.SpeedModifier(), slowed) << i;
        ASSERT_EQ(outside.SpeedModifier(), 0);
        Step();
    }
    // Out of the glyph's reach; the slowing isn't lifted at once but has to be gone after half a
    // second.
    inside.SetLevelPosition({700, 384});
    Step(0.5f);
    EXPECT_EQ(inside.SpeedModifier(), 0);
}

TEST_F(SpellsTest, ASpringSharesItsWaterAndDriesUp) {
    StartRows();
    std::vector<UnitModel*> wounded;
    for (const float x : {480.0f, 500.0f, 520.0f}) {
        wounded.push_back(&Defender(Tough(), {x, 384}));
        // Leaves 5000 of 10000, enough room for the healing not to be cut off at full health.
        wounded.back()->HurtDirect(5000, HurtType::UNDEFINED, {});
    }
    Cast("healing_spring", {500, 384});
    // Each of the three gets a thirtieth of the total at a time, together a tenth. One portion has
    // come after 1.1 seconds and eleven by the end.
    const auto share = static_cast<float>(NewCard(CardGroup::SPELL, "healing_spring").GetSpellType()->healTotal / 30);
    Step(1.1f);
    for (const UnitModel* unit : wounded) EXPECT_EQ(unit->CurrentHealth(), 5000 + share);
    Step(15);
    for (const UnitModel* unit : wounded) EXPECT_EQ(unit->CurrentHealth(), 5000 + 11 * share);
    EXPECT_TRUE(fight->LevelLocationHolder().TrapsParent().Children().empty());
}

TEST_F(SpellsTest, HelpersComeForAWhile) {
    // Knights join the side that casts them, and no side if it is neutral. Gnomes defend, whoever
    // casts them.
    struct {
        const char* spell;
        Allegiance caster;
        std::size_t defenders, enemies;
    } const cases[] = {
        {"knights", Allegiance::DEFENDER, 3, 0}, {"knights", Allegiance::ENEMY, 0, 3},
        {"knights", Allegiance::NEUTRAL, 0, 0},  {"gnomes", Allegiance::DEFENDER, 4, 0},
        {"gnomes", Allegiance::ENEMY, 4, 0},
    };
    for (const auto& test : cases) {
        StartRows();
        Cast(test.spell, {500, 384}, test.caster);
        Step(3);
        const UnitsController& units = fight->UnitsController();
        EXPECT_EQ(units.Defenders().size(), test.defenders) << test.spell;
        EXPECT_EQ(units.Enemies().size(), test.enemies) << test.spell;
        // Helpers of the enemy must not count, or the battle couldn't be won without killing them.
        EXPECT_EQ(units.NeedToKillEnemiesCount(), 0);
        Step(25);
        EXPECT_TRUE(units.Defenders().empty() && units.Enemies().empty()) << test.spell;
    }
}

TEST_F(SpellsTest, StonesOfAFirestormFallWhereTheyHurt) {
    StartRows();
    Cast("fire_storm", {0, 0});
    int landed = 0;
    for (int i = 0; i < 600; ++i) {
        Step();
        for (SpellFigure* stone : Shown<SpellFigure>()) {
            // A stone is counted in each step in which it shows its impact, so this is no number
            // of stones, only proof that some landed.
            if (stone->Animatable().GetCurrentAnimationName() != "impact") continue;
            ++landed;
            EXPECT_NEAR(stone->Object().LocalPosition().y, 384, 40) << "the road";
        }
    }
    EXPECT_GT(landed, 0);
}

// The end of a battle stops its clock, and so do scripts.
TEST_F(SpellsTest, ALightningStormAlsoEndsWhenTheClockStandsStill) {
    StartRows();
    Cast("lightning_storm", {0, 0});
    Step(1);
    // From here on the battle clock gives the storm no time, so its end has to come from
    // elsewhere.
    fight->BattleTimer().SetStalled(true);
    Step(8.5f);
    // The rain still falls after 9.5 seconds, so stopping the clock doesn't cut the storm short;
    // it is gone by 13.5.
    EXPECT_EQ(Shown<Rain>().size(), 1);
    Step(4);
    EXPECT_TRUE(Shown<Rain>().empty());
}

// Ice on somebody who goes on walking would be a lie.
TEST_F(SpellsTest, AFrostStormHoldsAllWhoCanBeHeld) {
    StartRows();
    const UnitModel& frozen = Enemy(Tough(), {10, 10});
    // A resistance of 1 takes away the whole duration of the freezing.
    const UnitModel& immune =
        Enemy(NewType("scml unit/grunt.scml grunt\nhealth 100\nsize 12\nresist_freeze_duration 1"), {900, 700});
    Cast("frost_storm", {0, 0});
    Step(1);
    EXPECT_TRUE(frozen.Frozen());
    EXPECT_FALSE(immune.Frozen());
    // The ice hangs below the root of the effects, so its children tell whether it is shown.
    EXPECT_EQ(frozen.View()->EffectsRoot().Children().size(), 1);
    EXPECT_TRUE(immune.View()->EffectsRoot().Children().empty());
}

}  // namespace
}  // namespace Qarn
