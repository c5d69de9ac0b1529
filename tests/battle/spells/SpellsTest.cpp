#include <gmock/gmock.h>

#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/spells/SpellFigure.h"
#include "battle/units/views/UnitView.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "levels/scene/LevelLocationHolder.h"
#include "spells/SpellType.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::Each;
using testing::ElementsAre;

class SpellsTest : public BattleTest {
protected:
    // The files of the cards. Those of their ranks have a number in their names.
    static std::vector<std::string> AllSpells() {
        std::vector<std::string> spells;
        for (const auto& [name, text] : Engine::Assets::Texts("cards/spell")) {
            if (name.find_first_of("123456789") == std::string::npos) spells.push_back(name);
        }
        return spells;
    }

    void Cast(const std::string& spell, const Vec2& position, Allegiance caster = Allegiance::DEFENDER) {
        fight->CastSpellCard(NewCard(CardGroup::SPELL, spell), caster, position);
    }
    // Enemies with plenty of health, at these distances to the right of the middle.
    std::vector<UnitModel*> Enemies(std::initializer_list<float> offsets) {
        std::vector<UnitModel*> enemies;
        for (const float x : offsets) enemies.push_back(&Enemy(Tough(), {500 + x, 384}));
        return enemies;
    }
    const UnitType& Tough() {
        if (!tough_) tough_ = &NewType("scml unit/grunt.scml grunt\nhealth 10000\nvelocity 50\nsize 12");
        return *tough_;
    }
    static std::vector<bool> AreHurt(const std::vector<UnitModel*>& units) {
        std::vector<bool> hurt;
        for (const UnitModel* unit : units) hurt.push_back(unit->CurrentHealth() < unit->MaxHealth());
        return hurt;
    }
    // What spells have put on the field and over it.
    std::size_t Objects() {
        const LevelLocationHolder& level = fight->LevelLocationHolder();
        std::size_t count = fight->ScreenOverlays().Object().Children().size();
        for (const auto* parent :
             {&level.TrapsParent(), &level.LightningParent(), &level.DeathRayParent(), &level.SlugsParent(),
              &level.EffectsParent(), &level.UnitsParent(), &level.FlashesParent()}) {
            count += parent->Children().size();
        }
        return count;
    }

private:
    const UnitType* tough_ = nullptr;
};

TEST_F(SpellsTest, ARestartLeavesNothingOfThemBehind) {
    for (const std::string& spell : AllSpells()) {
        for (const Allegiance caster : {Allegiance::ENEMY, Allegiance::DEFENDER}) {
            for (const float seconds : {0.1f, 1.0f, 3.0f, 8.0f}) {
                StartRows();
                Enemies({-40, 0, 40});
                Defender(Tough(), {500, 600});
                Cast(spell, {500, 384}, caster);
                Step(seconds);
                fight->ResetBattle();
                Step();
                EXPECT_EQ(Objects(), 0) << spell << " after " << seconds;
            }
        }
    }
}

// Whatever the speed of the battle is, and however often it is paused.
TEST_F(SpellsTest, DoTheSameInEachBattle) {
    const auto play = [&](const std::string& spell, float speed, bool pauses) {
        StartRows();
        std::vector<UnitModel*> units = Enemies({-60, -20, 0, 30, 70});
        units.push_back(&Defender(Tough(), {480, 420}));
        Cast(spell, {500, 384});
        Cast(spell, {500, 384}, Allegiance::ENEMY);
        fight->HandleFastForwardToggle(true, speed);
        for (int i = 0; i < 480 / speed; ++i) {
            Step();
            if (!pauses || i % 50 != 0) continue;
            fight->PauseBattle();
            Step(0.3f);
            fight->UnpauseBattle();
        }
        std::vector<float> healths;
        for (const UnitModel* unit : units) healths.push_back(unit->CurrentHealth());
        return healths;
    };
    for (const std::string& spell : AllSpells()) {
        const std::vector<float> healths = play(spell, 1, false);
        EXPECT_EQ(play(spell, 4, false), healths) << spell;
        EXPECT_EQ(play(spell, 1, true), healths) << spell;
    }
}

TEST_F(SpellsTest, LightningLeapsToTheNearestWhoIsAlive) {
    StartRows();
    const std::vector<UnitModel*> enemies = Enemies({10, 100, 190, 330, -100});
    UnitModel& dead = Enemy(TypeOf("wolf/runner"), {500, 384});
    dead.HurtDirect(1e6f, HurtType::UNDEFINED, {});
    Cast("chain_lightning", {500, 384});
    Step(0.05f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, false, false, false, false)) << "the others come later";
    Step(1);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, true, true, false, false));
    EXPECT_GT(enemies[2]->CurrentHealth(), enemies[0]->CurrentHealth());
}

TEST_F(SpellsTest, EachDragonHasItsColour) {
    for (const auto& [id, file, colour] : {std::tuple(CardBaseId::SPELL_DRAGON, "dragon", ""),
                                           std::tuple(CardBaseId::SPELL_DRAGON_GREEN, "green_dragon", "plaguedragon"),
                                           std::tuple(CardBaseId::SPELL_DRAGON_BLACK, "black_dragon", "blackdragon")}) {
        FuseEvolveCardBaseDescriptor base;
        base.baseId = id;
        base.group = CardGroup::SPELL;
        base.file = file;
        const FuseEvolveCardDescriptor descriptor(base, CardRarity::COMMON, nullptr, {});
        const Card card(descriptor, 1, 1);
        EXPECT_EQ(card.GetSpellType()->handler->Preview(card).characterMapName, colour);
    }
}

TEST_F(SpellsTest, DeathRaysFindTheStrongest) {
    StartRows();
    std::vector<UnitModel*> enemies = Enemies({0, 100, 200, 300});
    enemies[1]->HurtDirect(5000, HurtType::UNDEFINED, {});
    const float before = enemies[1]->CurrentHealth();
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
    const std::vector<UnitModel*> enemies = {&Enemy(Tough(), {520, 384}), &Enemy(Tough(), {510, 384}), &far};
    Step(0.1f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(false, true, false));
    EXPECT_EQ(enemies[1]->SpeedModifier(), -1);
    Step(3);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(false, true, false)) << "it can be used only once";
    EXPECT_EQ(enemies[1]->SpeedModifier(), 0);
    EXPECT_TRUE(fight->LevelLocationHolder().TrapsParent().Children().empty());
}

TEST_F(SpellsTest, ABombHitsTheWholeCrowdWhenItsFuseHasBurntDown) {
    StartRows();
    const std::vector<UnitModel*> enemies = Enemies({-30, 0, 50, 150});
    Cast("big_bomb", {500, 384});
    Step(1.4f);
    EXPECT_THAT(AreHurt(enemies), Each(false));
    Step(0.5f);
    EXPECT_THAT(AreHurt(enemies), ElementsAre(true, true, true, false));
}

TEST_F(SpellsTest, AGlyphSlowsWithoutJerks) {
    StartRows();
    UnitModel& inside = Enemy(Tough(), {520, 384});
    const UnitModel& outside = Enemy(Tough(), {600, 384});
    Cast("glyph", {500, 384});
    Step(1);
    for (int i = 0; i < 120; ++i) {
        ASSERT_EQ(inside.SpeedModifier(), -0.4f) << i;
        ASSERT_EQ(outside.SpeedModifier(), 0);
        Step();
    }
    inside.SetLevelPosition({700, 384});
    Step(0.5f);
    EXPECT_EQ(inside.SpeedModifier(), 0);
}

TEST_F(SpellsTest, ASpringSharesItsWaterAndDriesUp) {
    StartRows();
    std::vector<UnitModel*> wounded;
    for (const float x : {480.0f, 500.0f, 520.0f}) {
        wounded.push_back(&Defender(Tough(), {x, 384}));
        wounded.back()->HurtDirect(5000, HurtType::UNDEFINED, {});
    }
    Cast("healing_spring", {500, 384});
    Step(1.1f);
    for (const UnitModel* unit : wounded) EXPECT_EQ(unit->CurrentHealth(), 5010);
    Step(15);
    for (const UnitModel* unit : wounded) EXPECT_EQ(unit->CurrentHealth(), 5110);
    EXPECT_TRUE(fight->LevelLocationHolder().TrapsParent().Children().empty());
}

TEST_F(SpellsTest, HelpersComeForAWhile) {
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
            if (stone->Animatable().GetCurrentAnimationName() != "impact") continue;
            ++landed;
            EXPECT_NEAR(stone->Object().LocalPosition().y, 384, 40) << "the road";
        }
    }
    EXPECT_GT(landed, 0);
}

// Ice on somebody who goes on walking would be a lie.
TEST_F(SpellsTest, AFrostStormHoldsAllWhoCanBeHeld) {
    StartRows();
    const UnitModel& frozen = Enemy(Tough(), {10, 10});
    const UnitModel& immune =
        Enemy(NewType("scml unit/grunt.scml grunt\nhealth 100\nsize 12\nresist_freeze_duration 1"), {900, 700});
    Cast("frost_storm", {0, 0});
    Step(1);
    EXPECT_TRUE(frozen.Frozen());
    EXPECT_FALSE(immune.Frozen());
    EXPECT_EQ(frozen.View()->EffectsRoot().Children().size(), 1);
    EXPECT_TRUE(immune.View()->EffectsRoot().Children().empty());
}

}  // namespace
}  // namespace Qarn
