/*
 * Casts spells by name into a small battle and checks whom they strike, when, and what remains.
 * Cast hands a new card to the handler of its spell type and aims at (500, 384), so a test sets
 * distances by where it puts its units. Checks between two steps bracket the moment of a change.
 * The last test casts nothing and shows each spell's picture on a canvas.
 */
#include "battle/units/UnitModel.h"
#include "cards/library/CardsGenerator.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "levels/scene/LevelLocationHolder.h"
#include "spells/SpellType.h"
#include "spells/SpellUiView.h"
#include "support/BattleTest.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

class StrikeSpellsTest : public BattleTest {
protected:
    StrikeSpellsTest() { StartRows(); }

    void Cast(const char* spell, Allegiance caster) {
        const Card& card = NewCard(CardGroup::SPELL, spell);
        card.GetSpellType()->handler->Cast(*fight, card, caster, {500, 384});
    }
    static bool IsHurt(const UnitModel& unit) { return unit.GetCurrentHealthPercentage() < 1; }
};

TEST_F(StrikeSpellsTest, AMeteorHitsWhenItHasFallenAndLeavesACrater) {
    // They stand 40 and 100 from the point of impact, inside and outside the blast.
    const UnitModel &near = Enemy("mino/grunt", {540, 384}), &far = Enemy("mino/grunt", {600, 384});
    const auto& remains = fight->LevelLocationHolder().RemainsParent().Children();
    Cast("meteor", Allegiance::DEFENDER);
    Step(1);
    // The paused seconds must not count towards the fall: the meteor lands between 1 and 1.1
    // seconds of battle time.
    fight->PauseBattle();
    Step(5);
    fight->UnpauseBattle();
    EXPECT_FALSE(IsHurt(near));
    EXPECT_TRUE(remains.empty());
    Step(0.1f);
    EXPECT_TRUE(IsHurt(near));
    EXPECT_FALSE(IsHurt(far));
    Step(8);
    EXPECT_EQ(remains.size(), 1);  // it fades slowly
    Step(1);
    EXPECT_TRUE(remains.empty());
}

TEST_F(StrikeSpellsTest, IceHoldsTheOpponentsOfTheCaster) {
    const UnitModel &enemy = Enemy("mino/grunt", {480, 384}), &defender = Defender("mino/grunt", {520, 384});
    Cast("freeze", Allegiance::ENEMY);
    Step(0.6f);
    EXPECT_TRUE(defender.Frozen());
    EXPECT_FALSE(enemy.Frozen());
    // This makes 4.5 seconds since the cast; the ice is gone by 4.8.
    Step(3.9f);
    EXPECT_TRUE(defender.Frozen());
    Step(0.3f);
    EXPECT_FALSE(defender.Frozen());
}

TEST_F(StrikeSpellsTest, MenusShowWhatASpellLooksLike) {
    auto& canvas = Engine::SceneObject::Create();
    canvas.Add<Engine::Canvas>();
    auto& view =
        Instantiate(Engine::TemplateOf<SpellUiView>(Engine::Template::Require("battle/SpellPicture")), &canvas);
    Engine::CapturedLog log(Engine::LogLevel::Warning);
    for (const Card& spell : CardsGenerator::GenerateAllCardsByGroup(CardGroup::SPELL)) {
        SCOPED_TRACE(spell.CardDescriptor().LogName());
        view.Init(spell);
        Step();
        const CardBaseId id = spell.CardDescriptor().base.baseId;
        // These two spells have no figure to draw, so their picture holds no FigureGraphic.
        const bool isOnlyLightning = id == CardBaseId::SPELL_CHAINLIGHTNING || id == CardBaseId::SPELL_LIGHTNINGSTORM;
        EXPECT_EQ(view.Object().GetAllInChildren<Engine::FigureGraphic>().size(), isOnlyLightning ? 0 : 1);
        EXPECT_EQ(log.Take(), "");
    }
}

}  // namespace
}  // namespace Qarn
