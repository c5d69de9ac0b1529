/*
 * Checks how a unit's actions are collected from rows, chosen for an attack or a death, and
 * completed from a skeleton's animations. Most tests build a UnitType from rows and ask it for
 * actions, while the hit count is tested on a UnitAction made from a single row.
 */
#include <gmock/gmock.h>

#include "combat/units/UnitType.h"
#include "engine/animation/ScmlProject.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using enum UnitActionType;

TEST(UnitAction, RowsAddReplaceAndAugmentVariations) {
    UnitType unit =
        ReadRows<UnitType>("action melee_attack swing damage 5 8 4\naction melee_attack stab hit_delay 0.5");
    // Augmenting changes only variations that exist. Index 2 is past the two attacks and there is
    // no walk action, so those two rows have no effect.
    ParseRows(unit,
              "action_augment melee_attack all pierce 1 30\naction_augment melee_attack 1 cooldown 2\n"
              "action_augment melee_attack 2 cooldown 9\naction_augment walk all cooldown 9");
    // This is a reference into the unit, so it also shows what the action_replace row does further
    // down.
    const auto& attacks = unit.actions.At(MELEE_ATTACK);
    ASSERT_EQ(attacks.size(), 2u);
    EXPECT_EQ(attacks[0].damage, Damage(DamageType::MAGIC, 8, 4));
    // The row names no hurt, so a melee attack gets this one by itself.
    EXPECT_EQ(attacks[0].hurt, HurtType::MELEE);
    EXPECT_EQ(attacks[0].cooldown, 0);
    EXPECT_EQ(attacks[0].pierce[DamageType::MAGIC], 0.3f);
    EXPECT_EQ(attacks[1].cooldown, 2);
    EXPECT_THAT(attacks[1].hitDelay, ElementsAre(0.5f));
    // An index past the end still finds a variation: 3 gives the second of two.
    EXPECT_EQ(unit.GetAction(MELEE_ATTACK, 3), &attacks[1]);

    ParseRows(unit, "action_replace melee_attack bash");
    ASSERT_EQ(attacks.size(), 1u);
    EXPECT_EQ(attacks[0].animationName, "bash");
}

TEST(UnitAction, DeathsAreFoundByTheWound) {
    const UnitType unit =
        ReadRows<UnitType>("action deaths die\naction_replace death burn hurt scorch hurl 0.1 0.9 40 10 20 5 2");
    Engine::Random random(1);
    // A deaths row puts nothing under DEATH_FIRST itself, so deaths have to be looked up by their
    // wound.
    EXPECT_EQ(unit.GetAction(DEATH_FIRST, random), nullptr);
    EXPECT_EQ(unit.GetDeathAction(HurtType::UNDEFINED, random)->animationName, "die");
    EXPECT_EQ(unit.GetDeathAction(HurtType::HOLY, random)->hurt, HurtType::HOLY);
    // The choice is random, so it is repeated. If replacing had left the old death in place, die
    // would very likely turn up within ten draws.
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(unit.GetDeathAction(HurtType::SCORCH, random)->animationName, "burn");
    }
}

TEST(UnitAction, CountsItsHits) {
    std::string row = "action melee_attack swing";
    for (int i = 0; i < 17; ++i) row += " hit_delay 0.5";
    struct Case {
        std::string row;
        int hits;
    };
    // The count stops at 16 although the first row has 17 delays. The critskill row counts no hits
    // despite its two delays, and the unknown word wings doesn't keep the delays after it from
    // being counted.
    for (const Case& c : {
             Case{row, 16},
             {"action melee_attack swing hit_delay 0.2 hit_delay 0.4 critskill lightning 3 100 cooldown 2", 0},
             {"action melee_attack swing wings 2 hit_delay 0.2 hit_delay 0.4", 2},
         }) {
        EXPECT_EQ(UnitAction(Row(c.row)).hitCount, c.hits) << c.row;
    }
}

TEST(UnitAction, SkeletonsCompleteWhatFilesLeaveOut) {
    const UnitType unit = ReadRows<UnitType>("action ready stand\naction death burn hurt scorch");
    Engine::ScmlEntity skeleton;
    for (const char* name : {"idle", "walk_r", "die"}) skeleton.animations.emplace_back().name = name;
    // Works on a const unit, yet later lookups find the added actions. Rows take precedence: ready
    // stays stand although the skeleton has idle, and die serves only wounds without a death of
    // their own.
    unit.GenerateFallbackUnitActions(skeleton);
    Engine::Random random(1);
    EXPECT_EQ(unit.GetAction(READY, random)->animationName, "stand");
    EXPECT_EQ(unit.GetAction(WALK, random)->animationName, "walk_r");
    EXPECT_EQ(unit.GetAction(BORED, random), nullptr);
    EXPECT_EQ(unit.GetDeathAction(HurtType::SCORCH, random)->animationName, "burn");
    EXPECT_EQ(unit.GetDeathAction(HurtType::ZAP, random)->animationName, "die");
}

}  // namespace
}  // namespace Qarn
