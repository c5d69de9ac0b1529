/*
 * Checks how the stats of towers, spells, heroes, equipment and enemies become the list of
 * attributes that the player sees. Each loader takes a card, or a unit type with a power level for
 * enemies, and returns a collection that keeps its attributes in order. Describe turns such a
 * collection into one line of text, so that a single comparison covers order, values and what is
 * left out. The first tests cover the parts that the loaders build on: formatting, adding up and
 * comparing attributes.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>

#include "cards/attributes/AttributeUtils.h"
#include "cards/attributes/EnemyAttributesLoader.h"
#include "cards/attributes/EquipmentAttributesLoader.h"
#include "cards/attributes/HeroAttributesLoader.h"
#include "cards/attributes/SpellAttributesLoader.h"
#include "cards/attributes/TowerAttributesLoader.h"
#include "cards/equipment/EquipmentType.h"
#include "combat/towers/TowerType.h"
#include "engine/base/Numbers.h"
#include "spells/SpellType.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum AttributeFieldType;
using AttributeOwnerType::HERO, AttributeOwnerType::TOWER;
using enum DamageType;

class AttributesTest : public SaveTest {
protected:
    AttributesTest() {
        // Each attribute is shown for each owner, except RADIUS.
        std::string owners, infos, keys;
        // The names come from the enums, so a new owner or attribute gets its entry here by
        // itself. The first placeholder of a format is the comma between entries, and doubled
        // braces stand for single ones in the JSON.
        for (const std::string_view owner : Engine::Enum::Names<AttributeOwnerType>()) {
            owners +=
                fmt::format(R"({}{{"OwnerType": "{}", "DecimalPlacesToDraw": 2, "ImprovedCondition": "DECREASED"}})",
                            owners.empty() ? "" : ",", owner);
        }
        for (const std::string_view type : Engine::Enum::Names<AttributeFieldType>()) {
            if (type == "RADIUS") continue;
            infos += fmt::format(R"({}{{"FieldType": "{}", "IconSprite": "icon", "OwnerBasedInfos": [{}]}})",
                                 infos.empty() ? "" : ",", type, owners);
        }
        for (const std::string_view type : Engine::Enum::Names<DamageType>()) {
            // Damage with a spread takes the key with _RANGE and fixed damage the plain one, so
            // the tests can tell from the key which was chosen.
            keys += fmt::format(R"({}"{}": {{"Damage Key": "{}", "Interval Damage Key": "{}_RANGE"}})",
                                keys.empty() ? "" : ",", type, type, type);
        }
        Configure(Configuration::ATTRIBUTE_DRAW_INFOS_DATA_FILE,
                  fmt::format(R"({{"DrawInfos": [{}], "DamageExtraKeys": {{{}}}, "GeneralData": {{}}}})", infos, keys));
    }

    // Returns each attribute with its values: "RANGE 200, RANGED_MAGIC_DAMAGE 10-15".
    static std::string Describe(const AttributesCollection& attributes) {
        std::string text;
        // Goes by the order of insertion, which is the order of the lines on screen, and not by
        // that of the enum.
        for (const AttributeFieldType type : attributes.InsertOrder()) {
            const AttributeDescriptor& attribute = *attributes.GetAttributeDescriptor(type);
            text += fmt::format("{}{} {}", text.empty() ? "" : ", ", Engine::Enum::Name(type),
                                Engine::ToText(attribute.minValue, 4));
            // A maximum of 0 means that the attribute has one value and no interval.
            if (attribute.maxValue != 0) text += '-' + Engine::ToText(attribute.maxValue, 4);
        }
        return text;
    }

    template <class Stats>
    Card CardWith(Stats stats) const {
        // The card gets its own copy of the stats. A test can therefore go on changing its tower
        // or spell and make a new card for the next comparison.
        return Card(descriptor_, std::make_unique<Stats>(std::move(stats)));
    }

    FuseEvolveCardBaseDescriptor base_;
    FuseEvolveCardDescriptor descriptor_{base_, CardRarity::COMMON, nullptr, {}};
};

TEST_F(AttributesTest, DamageHasALineForEachType) {
    // This isn't plain rounding to one decimal: 2.34 becomes 2.4, while 2.04 becomes 2. Trailing
    // zeros are dropped.
    for (const auto& [value, text] : {std::pair{3.0f, "3"}, {2.04f, "2"}, {2.34f, "2.4"}, {7.96f, "8"}}) {
        EXPECT_EQ(AttributeUtils::FloatToString(value), text);
    }
    // The last number is a spread on top of the minimum: magic is 10 to 15 and pure exactly 1,
    // together 11 to 16. The tooltip keeps the two types apart.
    const AttributeDescriptor damage(HERO, AURA_MOD_DAMAGE, Damage(MAGIC, 10, 5) + Damage(PURE, 1, 0));
    EXPECT_EQ(damage.minValue, 11);
    EXPECT_EQ(damage.maxValue, 16);
    ASSERT_EQ(damage.tooltipExtraFields->size(), 2u);
    EXPECT_EQ(damage.tooltipExtraFields->at(0).textKey, "MAGIC_RANGE");
    EXPECT_EQ(damage.tooltipExtraFields->at(0).textArgs, (Engine::TextArguments{"10", "15"}));
    EXPECT_EQ(damage.tooltipExtraFields->at(1).textKey, "PURE");
}

TEST_F(AttributesTest, AddsUpAttributesOfOneType) {
    Engine::CapturedLog log;
    AttributesCollection a, b;
    a.AddAttribute({TOWER, BLAST, 60});
    a.AddAttribute({TOWER, HEALTH, 5});
    EXPECT_EQ(log.Take(), "");
    // RADIUS has no entry in the configuration of the fixture, which must be logged. The attribute
    // doesn't appear in the sums below either.
    a.AddAttribute({TOWER, RADIUS, 5});
    EXPECT_NE(log.Take(), "") << "can't be shown";
    a.AddAttribute(std::nullopt);
    b.AddAttribute({TOWER, COOLDOWN, 3});
    b.AddAttribute({TOWER, BLAST, 40});
    // Types that both sides have are added in the place of the first, 60 + 40, and new ones go to
    // the end.
    EXPECT_EQ(Describe(a + b), "BLAST 100, HEALTH 5, COOLDOWN 3");
    EXPECT_EQ((a + b).GetAttributeDescriptor(BLAST)->decimalPlacesToDraw, 0);
    EXPECT_EQ(Describe(a - b), "BLAST 20, HEALTH 5");
    // A type that the left side lacks is still stored, as -3, but it isn't in the order of
    // insertion, so Describe doesn't list it.
    EXPECT_EQ((a - b).GetAttributeDescriptor(COOLDOWN)->minValue, -3);
}

TEST_F(AttributesTest, KnowsWhatIsBetter) {
    using enum AttributeFieldUnit;
    using enum AttributeImprovedCondition;
    const auto isImproved = [](AttributeFieldUnit unit, AttributeImprovedCondition condition, float min, float max) {
        AttributeDescriptor next(TOWER, HEALTH, min, max);
        next.fieldUnit = unit;
        next.improvedCondition = condition;
        // The values are compared with 5 to 9. For INT and SECOND the minimum decides, so 5 to 10
        // is no gain, and neither is an equal value.
        return next.IsValueImproved({TOWER, HEALTH, 5, 9});
    };
    EXPECT_TRUE(isImproved(INT, INCREASED, 6, 0));
    EXPECT_FALSE(isImproved(INT, INCREASED, 5, 10));
    EXPECT_TRUE(isImproved(SECOND, DECREASED, 4, 0));
    EXPECT_FALSE(isImproved(SECOND, DECREASED, 5, 0));
    EXPECT_TRUE(isImproved(INT, DIFFERENT, 4, 0));
    EXPECT_TRUE(isImproved(RANGE, INCREASED, 4, 9)) << "a tower reaches targets that are nearer";
    EXPECT_FALSE(isImproved(DAMAGE, INCREASED, 4, 9));
    // For DAMAGE more is better whatever the condition says: 5 to 10 beats 5 to 9 even with
    // DECREASED.
    EXPECT_TRUE(isImproved(DAMAGE, DECREASED, 5, 10));
}

TEST_F(AttributesTest, TowersShowTheirFirstShot) {
    // The tower has no shots at first, so it shows no attack rate in spite of its reload time. Its
    // health and melee damage are those of the unit that it summons.
    TowerType tower;
    tower.minRange = 40.7f;
    tower.maxRange = 200.9f;
    tower.reload = 1.5f;
    tower.batteryCapacity = 50;
    tower.batteryRefCapacity = 100;
    tower.isRevealInvisible = true;
    tower.commonCardTypeData.castingCost = 90;
    tower.summonUnitType.emplace().health = 300;
    tower.summonDamage = Damage(PHYSICAL, 4, 2);
    tower.summonLimit = 3;
    const std::string withoutShots =
        "REVEAL_INVISIBLE_UNITS_RADIUS 200, MELEE_PHYSICAL_DAMAGE 4-6, HEALTH 300, SUMMON_COUNT 3, CASTING_COUNT 0, "
        "CASTING_COST 90";
    const auto describe = [&] { return Describe(TowerAttributesLoader::LoadAttributes(CardWith(tower))); };
    // Ranges are cut to integers, 40.7 to 40 and 200.9 to 200. With a minimum of 0, as set below,
    // the single value RANGE takes the place of the interval.
    EXPECT_EQ(describe(), "RANGE_INTERVAL 40-200, " + withoutShots);

    TowerSlugData& shot = tower.slugs.emplace_back();
    shot.type.generateMana = 2;
    tower.minRange = 0;
    EXPECT_EQ(describe(), "RANGE 200, ATTACK_RATE 1.5, MANA_REGEN 2, " + withoutShots);

    // The mana of this shot stays set, but MANA_REGEN isn't listed any more once the shot does
    // damage and slows.
    shot.type.damage = Damage(MAGIC, 10, 5);
    shot.type.blast = 30.5f;
    shot.type.speedModifier = -0.25f;
    shot.type.modDuration = 2;
    // The battery is half full, 50 of 100, and adds half of the minimum of its damage to the
    // maximum: 15 + 0.5 * 8 = 19. The minimum stays 10, and the spread of 100 has no influence.
    shot.doBatteryRateDamage = true;
    shot.batteryRateDamage = Damage(MAGIC, 8, 100);
    shot.doRepetitiveDamage = true;
    shot.repetitiveDamageValue = 0.125f;
    shot.repetitiveDamageCap = 4;
    EXPECT_EQ(describe(),
              "RANGE 200, ATTACK_RATE 1.5, RANGED_MAGIC_DAMAGE 10-19, REPETITIVE_DAMAGE 12.5, BLAST 30, "
              "SPEED_MODIFIER 25, SPEED_MODIFIER_DURATION 2, " +
                  withoutShots);
    tower.slugs.front().repetitiveDamageValue = 0.15f;
    const auto sheet = TowerAttributesLoader::LoadAttributes(CardWith(tower));
    // The tooltip has the gain per hit and the most that it can reach, both in percent: 0.15 gives
    // 15, and with a cap of 4 it ends at 60.
    EXPECT_EQ(sheet.GetAttributeDescriptor(REPETITIVE_DAMAGE)->tooltipTextParams, (Engine::TextArguments{"15", "60"}));

    // A reference capacity of 0 must not be divided by. The battery then adds nothing and the
    // damage is 10 to 15 again.
    tower.batteryRefCapacity = 0;
    EXPECT_NE(describe().find("RANGED_MAGIC_DAMAGE 10-15"), std::string::npos) << "an empty battery";
}

TEST_F(AttributesTest, SpellsShowWhatTheirChargesDo) {
    SpellType spell;
    spell.attacks = 3;
    spell.damage = Damage(PHYSICAL, 10, 5);
    const std::string common = ", COOLDOWN 0, CASTING_COUNT 0, CASTING_COST 0";
    const auto load = [&] { return SpellAttributesLoader::LoadAttributes(CardWith(spell)); };
    EXPECT_EQ(Describe(load()), "CHARGES 3, RANGED_PHYSICAL_DAMAGE 10-15" + common);
    // With this flag the charges go into the damage instead of having their own line. The minimum
    // is one charge, 10, and the maximum three full ones, 3 * 15 = 45.
    spell.flags = static_cast<std::int32_t>(SpellFlag::CHARGESxDAMAGE);
    EXPECT_EQ(Describe(load()), "RANGED_PHYSICAL_DAMAGE 10-45" + common);
    spell.attacks = 1;
    // A single attack with an interval between its hits keeps its damage of 10 to 15, and the
    // interval is marked on the descriptor.
    spell.attackIntervalBase = 0.5f;
    EXPECT_EQ(Describe(load()), "RANGED_PHYSICAL_DAMAGE 10-15" + common);
    EXPECT_TRUE(load().GetAttributeDescriptor(RANGED_PHYSICAL_DAMAGE)->useInterval);
    // A change of speed takes the place of the damage line, although the spell still has its
    // damage. It is shown as a percentage without its sign.
    spell.modSpeed = -0.25f;
    EXPECT_EQ(Describe(load()), "SPEED_MODIFIER 25" + common);
}

TEST_F(AttributesTest, HeroesShowAttacksAndAura) {
    UnitType hero;
    hero.health = 400;
    hero.range = 150;
    hero.reload = 1;
    hero.resist[MAGIC] = 0.25f;
    hero.resist[PURE] = 0.5f;  // isn't physical resistance
    hero.meleeCriticalChance = 0.125f;
    // Gives the hero one more attack with 10 to 12 physical damage and its own blast. The blasts
    // of the melee and the ranged attack are added up, 30 + 20 = 50.
    const auto addAttack = [&](UnitActionType type, float blast) {
        UnitAction& attack = hero.actions.GetOrAdd(type).emplace_back();
        attack.damage = Damage(PHYSICAL, 10, 2);
        attack.slugType.emplace().blast = blast;
    };
    addAttack(UnitActionType::MELEE_ATTACK, 30);
    addAttack(UnitActionType::RANGED_ATTACK, 20);
    hero.auraHasHeal = hero.auraHasIntervalDamage = true;
    hero.auraHealPointsTotal = 30;
    hero.auraIntervalDamage = Damage(POISON, 6, 2, 4);
    const std::string stats =
        "HEALTH 400, CASTING_COST 0, MELEE_PHYSICAL_DAMAGE 10-12, BLAST 50, RANGED_PHYSICAL_DAMAGE 10-12, RANGE 150, "
        "ATTACK_RATE 1, MOVEMENT_SPEED 0, MAGIC_RESISTANCE 25, ";
    const auto load = [&] { return HeroAttributesLoader::LoadAttributes(CardWith(hero)); };
    EXPECT_EQ(Describe(load()), stats + "CRITICAL_CHANCE 12.5") << "an aura without an interval does nothing";
    // The totals of the aura are divided by the interval: 30 / 2 = 15 healing, and 6 to 8 poison
    // damage becomes 3 to 4. With the interval of 0 before, both lines have to be left out.
    hero.auraInterval = 2;
    EXPECT_EQ(Describe(load()), stats + "AURA_HEAL 15, AURA_POISON_DAMAGE 3-4, CRITICAL_CHANCE 12.5");

    hero.hasCritSkill = true;
    EXPECT_FALSE(load().GetAttributeDescriptor(CRITICAL_CHANCE)->tooltipExtraFields) << "it has no such attack";
    // The skill flag alone gives the tooltip no lines, as they are made from the critical attack:
    // one for its damage and one for the chain, for which parameter1 is set.
    addAttack(UnitActionType::CRITICAL_MELEE_ATTACK, 0);
    hero.actions.At(UnitActionType::CRITICAL_MELEE_ATTACK)[0].critSkill.parameter1 = 4;
    // This has to be a copy, since the collection that load() returns is gone at the end of the
    // statement.
    const auto lines = load().GetAttributeDescriptor(CRITICAL_CHANCE)->tooltipExtraFields;
    ASSERT_EQ(lines.value().size(), 2u);
    EXPECT_EQ(lines->at(0).textKey, "PHYSICAL_RANGE");
    EXPECT_EQ(lines->at(1).textKey, "TOWER_UPGRADE_TEXT_CHAIN");
}

TEST_F(AttributesTest, EquipmentShowsPenalties) {
    EquipmentType equipment;
    // Negative health and velocity change the name of the attribute to a penalty and keep their
    // sign.
    equipment.health = -50;
    equipment.regenerate = 2;
    equipment.velocity = -12;
    // The first substitute is left empty on purpose of the comparison: the attack rate of 1.5 must
    // come from the second, which has an animation and a cooldown.
    equipment.unitActionSubstitutes.resize(2);
    equipment.unitActionSubstitutes[1].animation = "atk1_unarmed";
    equipment.unitActionSubstitutes[1].cooldown = 1.5f;
    EXPECT_EQ(Describe(EquipmentAttributesLoader::LoadAttributes(CardWith(equipment))),
              "HEALTH_PENALTY -50, REGENERATION 2, MOVEMENT_PENALTY -12, ATTACK_RATE 1.5");
}

TEST_F(AttributesTest, EnemiesGrowWithThePowerLevel) {
    UnitType enemy;
    enemy.health = 90;
    enemy.fakeHealth = 10;
    enemy.velocity = 30;
    enemy.wards = 1;
    enemy.resistSlowDuration = 0.5f;
    enemy.actions.GetOrAdd(UnitActionType::MELEE_ATTACK).emplace_back().damage = Damage(PHYSICAL, 10, 2);
    const std::string others = ", RESIST_SLOW 50, MOVEMENT_SPEED 30, MANA_BONUS 0, HEALTH_DAMAGE 1";
    // The health shown includes the fake health, 90 + 10 = 100. The ward isn't listed.
    EXPECT_EQ(Describe(EnemyAttributesLoader::LoadAttributes(enemy, 1)),
              "HEALTH 100, MELEE_PHYSICAL_DAMAGE 10-12" + others);
    // Ten levels above the first double the health and both ends of the damage. Resistance, speed,
    // mana and the damage to lives don't grow.
    EXPECT_EQ(Describe(EnemyAttributesLoader::LoadAttributes(enemy, 11)),
              "HEALTH 200, MELEE_PHYSICAL_DAMAGE 20-24" + others);
}

}  // namespace
}  // namespace Qarn
