/*
 * Tests how cards are paid for, cast, upgraded, cooled down and frozen during a battle. Each test
 * builds its deck, starts a battle with it through StartRows and then reads the hand through
 * Cards(), which asks the running fight anew each time. Casting goes through the fight controller,
 * while locking, freezing and the active card are handled by the cards controller. References into
 * the hand belong to one battle, so they are fetched after StartRows.
 */
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "spells/SpellType.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class BattleCardsTest : public BattleTest {
protected:
    BattleCardsController& Cards() { return fight->BattleCardsController(); }
};

TEST_F(BattleCardsTest, CardsArePaidForAndStayInHandUntilTheLastCast) {
    const Card& archer = NewCard(CardGroup::TOWER, "archer");
    StartRows(Road, {BattleCard(archer), BattleCard(NewCard(CardGroup::UNIT, "templar"))});
    // A live view of the free slots: once a tower stands on the first, slots[0] is the remaining
    // one and the size drops to 1.
    const auto& slots = fight->TowerSlotsController().TowerSlots();
    const BattleCard &tower = Cards().BattleCards()[0], &hero = Cards().BattleCards()[1];
    Cards().SetActiveCard(&tower);
    fight->PlaceTower(tower, *slots[0]);
    EXPECT_EQ(fight->TowersController().Towers().size(), 1);
    EXPECT_EQ(slots.size(), 1);
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1000 - archer.TypeObject().CastingCost());
    EXPECT_EQ(Cards().ActiveCard(), &tower);

    // Spends everything that is left, so the next placement has a free slot and an active card and
    // can fail for lack of mana alone.
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    fight->PlaceTower(tower, *slots[0]);
    EXPECT_EQ(slots.size(), 1) << "without mana";

    fight->ManaController().AddMana(1000);
    // The tower is still the active card here, and using the hero must not change that. The count
    // below covers both hero calls together.
    fight->UseActiveHeroCard(hero, {500, 384});
    EXPECT_EQ(Cards().ActiveCard(), &tower);
    Cards().SetActiveCard(&hero);
    fight->UseActiveHeroCard(hero, {500, 384});
    EXPECT_EQ(fight->UnitsController().Heroes().size(), 1) << "a hero comes only once";

    StartRows(Road, {BattleCard(NewCard(CardGroup::UNIT, "templar"))});
    Cards().SetActiveCard(&Cards().BattleCards()[0]);
    fight->UseActiveHeroCard(Cards().BattleCards()[0], {500, 384});
    EXPECT_FALSE(Cards().ActiveCard());
}

TEST_F(BattleCardsTest, AnUpgradeChangesOnlyTheNextBattle) {
    Card archer = NewCard(CardGroup::TOWER, "archer");
    StartRows(Road, {BattleCard(archer)});
    fight->PlaceTower(Cards().BattleCards()[0], *fight->TowerSlotsController().TowerSlots()[0]);
    // A reference into the type the standing tower uses, so the damage is copied into a number
    // before the upgrade.
    const TowerType& type = fight->TowersController().Towers().front().Type();
    const float damage = type.slugs[0].type.damage.base.Sum();
    archer.SetLevel(9);
    EXPECT_GT(archer.GetTowerType()->slugs[0].type.damage.base.Sum(), damage);
    Step(1);
    // The upgrade has raised the damage of the card's type, but the tower that already stands must
    // keep its old value, even after a second of battle.
    EXPECT_EQ(type.slugs[0].type.damage.base.Sum(), damage);

    StartRows(Road, {BattleCard(archer)});
    EXPECT_EQ(Cards().BattleCards()[0].GetCard().GetTowerType(), archer.GetTowerType());
}

// Counts how often it is cast.
struct CountedSpell final : ISpell {
    void Cast(FightController&, const Card&, Allegiance, const Engine::Vec2&) const override { ++count; }
    mutable int count = 0;
};

TEST_F(BattleCardsTest, SpellsCoolDownAndFrozenCardsThaw) {
    const auto spell = std::make_shared<CountedSpell>();
    auto type = std::make_unique<SpellType>();
    // The handler is shared, so the test can still read the count after the type has moved into
    // the card.
    type->handler = spell;
    type->cooldown = 4;
    // Three casts succeed below, so 9 keeps the card from being used up.
    type->commonCardTypeData.castingCount = 9;
    const Card card(NewCard(CardGroup::SPELL, "freeze").CardDescriptor(), std::move(type));
    // The battle begins with CallWave, which leaves the 5 seconds before it as preparation.
    StartRows(Road + std::string("wave 30 0 0 -1 -1\ngroup enemy 0_1 wolf/runner 1 0 0 0 0 0 0 0 0"),
              {BattleCard(card)});
    const auto cast = [&] {
        fight->UseActiveSpellCard(Cards().BattleCards()[0], {500, 384});
        return spell->count;
    };
    EXPECT_EQ(cast(), 1);
    Step(5);
    EXPECT_EQ(cast(), 1) << "cards don't cool down before the first wave";
    CallWave();
    Step(3);
    EXPECT_EQ(cast(), 1);
    // After 3 of the 4 seconds 1 is left, and a reduction of 1.1 covers it.
    fight->HandleCooldownsReduced(1.1f);
    EXPECT_EQ(cast(), 2);
    // Lets the cooldown of the second cast run out, so that from here on frost alone can block the
    // card.
    Step(5);

    UnitType freezer;
    freezer.freezeCardsCount = 3;
    freezer.freezeCardsDuration = 1;
    // Locked cards can't be frozen, and the lock must be gone before the second attempt, which
    // works.
    Cards().SetAllLocked(true);
    Cards().FreezeCardsByUnitType(freezer);
    Cards().SetAllLocked(false);
    EXPECT_FALSE(Cards().BattleCards()[0].Frozen());
    Cards().FreezeCardsByUnitType(freezer);
    // With a duration of 1 the card still refuses after 1.5 seconds and can be cast again after 2.
    Step(1.5f);
    EXPECT_EQ(cast(), 2);
    Step(0.5f);
    EXPECT_EQ(cast(), 3);
}

}  // namespace
}  // namespace Qarn
