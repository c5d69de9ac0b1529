/*
 * Checks how units are read from rows, scaled by level and duplicates, and looked up in the
 * bestiary. Rows in the test cover single keys, while the other tests write files to a temporary
 * folder and load them as text assets. FuseEvolveLoad then builds a card's unit from several
 * files, and GetBestiaryUnitType parses a unit when it is first asked for and hands out the same
 * object afterwards. Units with incomplete rows are still returned, with the affected abilities
 * switched off and a message for each gap.
 */
#include "combat/units/UnitType.h"

#include <gmock/gmock.h>

#include <limits>

#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "shell/GameManager.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::FloatEq;

TEST(UnitType, LaterRowsChangeWhatTheyName) {
    const Engine::App app;
    Engine::CapturedLog log;
    const UnitType unit = ReadRows<UnitType>(
        "health 50 100 20\nresist 0 20 0 30\nresist 0 10 1 5\nmultipliers mino 2\nmultipliers undead 3\n"
        "compact_offset 1 1\noffset 3 4\ncoins 5 6\naura_damage 5 10 2 0 7\ndisable_towers 90 0 5 8 frost\ntitle ORC\n"
        "faction none\nimmunity zap freeze\nversus_ai_hints sniper\ndeath_spawn group enemy 0_4 slime/small 3 0 0 0");
    // The third number of the health row is taken off both others: 50 - 20 = 30 at the start and
    // 100 - 20 = 80 in full.
    EXPECT_EQ(unit.spawnHealth, 30);
    EXPECT_EQ(unit.health, 80);
    EXPECT_EQ(unit.fakeHealth, 20);
    // Pairs of the same type within one row add up, 20 + 30 percent. The 10 percent in the next
    // row is lower and changes nothing.
    EXPECT_THAT(unit.resist[DamageType::PHYSICAL], FloatEq(0.5f));  // later rows can only raise it
    EXPECT_THAT(unit.resist[DamageType::MAGIC], FloatEq(0.05f));
    // A later multipliers row starts afresh, so naming undead puts mino back to 1.
    EXPECT_EQ(unit.factionMultipliers[FactionType::MINO], 1);
    EXPECT_EQ(unit.factionMultipliers[FactionType::UNDEAD], 3);
    // offset also overwrites the compact offset set by the row before it.
    EXPECT_EQ(unit.compactOffset, Engine::Vec2(3, 4));
    EXPECT_EQ(unit.manaBonusOnDefeat, 5);
    EXPECT_EQ(unit.manaBonusOnDefeatFinal, 6);
    EXPECT_EQ(unit.auraDamage, Damage(DamageType::MAGIC, 10, 2));  // the last type has no random part
    EXPECT_EQ(unit.disableTowersCap, std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(unit.disableTowersEffectName, "frost");
    EXPECT_EQ(unit.bestiaryTitlePluralKey, "ORC_PLURAL");
    EXPECT_EQ(unit.faction, FactionType::UNKNOWN);
    EXPECT_TRUE(unit.IsImmune(ImmunityType::FREEZE));
    EXPECT_FALSE(unit.IsImmune(ImmunityType::SPEED));
    EXPECT_TRUE(unit.versusAIHints.HasFlag(VersusAIMask::LAST_RESORT));  // all units have it
    EXPECT_EQ(unit.deathSpawnGroup.value().bestiaryUnitTypeKey, "slime/small");
}

TEST(UnitType, GrowsWithLevelAndDuplicates) {
    const Engine::TemporaryFolder content;
    content.Write("slug/arrow.txt", "blast 8");
    content.Write("cards/unit/ranger.txt",
                  "velocity 80\noffset 1 2\ncenter 0 30\ncasting_cost 20\naura_idamage 2 1 5 0\naction melee_attack "
                  "swing damage 0 10 0\n"
                  "action ranged_attack shoot slugtype arrow blast 10 idamage 4 1 5 0 hit_delay 0.5");
    // Bonuses whose target ends in _x are percentages for each duplicate, while plain health is an
    // amount. They are applied after the level has been worked out.
    content.Write("cards/unit/ranger_1.txt",
                  "dup_bonus vigor target health linear 10 target health_x linear 5 target idamage_x linear 10 "
                  "target pierce_1 linear 25 target multipliers_undead linear 0.5 target luck linear 1");
    content.Write("cards/unit/ranger_1_1_min.txt", "health 100");
    // At level 10 these values are reached in full. The extra melee_attack row doesn't add a
    // second variation to the unit.
    content.Write("cards/unit/ranger_1_1_max.txt",
                  "health 190\naction_augment melee_attack all damage 0 19 0\naction melee_attack kick\n"
                  "action_augment ranged_attack 0 blast 28 idamage 6 1 5 0");
    Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    Engine::CapturedLog log;

    const UnitType first = UnitType::FuseEvolveLoad("ranger", 1, 1, /*level=*/1, /*duplicates=*/0);
    // The unit is named after the file for its level range, not after the card.
    EXPECT_EQ(first.name, "ranger_1_1_min");
    EXPECT_EQ(first.health, 100);
    // The offset 1 2 is added to the center 0 30.
    EXPECT_EQ(first.center, Engine::Vec2(1, 32));
    EXPECT_EQ(first.CastingCost(), 20);
    EXPECT_TRUE(first.isRanged);
    // The blast in the action applies to this unit's shots only. The slug type is shared, so it
    // must keep its own 8.
    EXPECT_EQ(first.GetBlastRadiusForSlug(UnitActionType::RANGED_ATTACK), 10);
    EXPECT_EQ(SlugType::Get("arrow")->blast, 8);

    const UnitType last = UnitType::FuseEvolveLoad("ranger", 1, 1, /*level=*/10, /*duplicates=*/2);
    // The fixed bonus of two times 10 comes first, then the two times 5 percent on the sum: 210 *
    // 1.1 = 231.
    EXPECT_FLOAT_EQ(last.health, (190 + 20) * 1.1f);
    EXPECT_EQ(last.spawnHealth, last.health);
    EXPECT_EQ(last.actions.At(UnitActionType::MELEE_ATTACK).size(), 1u);
    EXPECT_EQ(last.GetAverageMeleeDamage(), Damage(DamageType::PHYSICAL, 19, 0));
    EXPECT_EQ(last.GetBlastRadiusForSlug(UnitActionType::RANGED_ATTACK), 28);
    const UnitAction& shot = *last.GetAction(UnitActionType::RANGED_ATTACK, 0);
    // Two duplicates at 10 percent give 5 * 1.2 = 6. The interval grows by the same factor, from 6
    // to 7.2.
    EXPECT_FLOAT_EQ(shot.intervalDamage.base[DamageType::MAGIC], 6);
    EXPECT_FLOAT_EQ(shot.intervalDamage.interval, 7.2f);
    EXPECT_FLOAT_EQ(last.auraIntervalDamage.base[DamageType::MAGIC], 6);
    // Two duplicates at 25 percent each make half.
    EXPECT_EQ(shot.pierce[DamageType::MAGIC], 0.5f);
    EXPECT_EQ(last.factionMultipliers[FactionType::UNDEAD], 2);
    EXPECT_EQ(last.factionMultipliers[FactionType::MINO], 1);
    EXPECT_EQ(log.Take(), "");
}

TEST(UnitType, BestiaryUnitsAreReadOnceAndShared) {
    const Engine::TemporaryFolder content;
    content.Write("unitData/orc/guard.txt", "use orc/chief\nhealth 70");
    content.Write("unitData/orc/chief.txt",
                  "aura\nbombard\naction ranged_attack throw hit_delay 0.5\nsummon_minions self 0 group enemy (null) "
                  "orc/chief 3 0 0 0.5 0 0 20 0 0\ndeath_spawn group enemy 0_4 orc/ghost 1 0 0 0 0 0 0 0 0\n"
                  "freeze_cards\nfreeze_cards_reload 5\nspecial_action melee_attack dance\n"
                  "special_action melee_attack jump cooldown 5");
    Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    // Created after loading, so the messages below must come from the lookup itself, which is when
    // the rows are parsed.
    Engine::CapturedLog log;
    const UnitType* chief = UnitType::GetBestiaryUnitType("orc/chief");
    ASSERT_TRUE(chief);
    EXPECT_EQ(chief->reportType, "orc/chief");
    // The number after the name is the row, here the fifth. The summon row names orc/chief while
    // that unit is still being read, and this isn't reported as unknown.
    EXPECT_EQ(log.Take(),
              "orc/chief:5: A group names the unknown unit type orc/ghost\n"
              "Unit type orc/chief has no velocity\nUnit type orc/chief has no aura_interval\n"
              "Unit type orc/chief has no bombard_slugtype\nUnit type orc/chief has no reload after summon_minions\n"
              "Unit type orc/chief has no cooldown in a special_action\n"
              "Unit type orc/chief has no slugtype in a ranged attack\n");
    // What can't work is off.
    EXPECT_FALSE(chief->aura || chief->hasBombard || chief->summonMinionsData);
    // The attack has one hit_delay but no slugtype, so it stays in the list without hits.
    EXPECT_EQ(chief->GetAction(UnitActionType::RANGED_ATTACK, 0)->hitCount, 0);
    EXPECT_TRUE(chief->doesFreezeCards);
    // The dance has no cooldown and is dropped, while the jump has one and stays.
    EXPECT_EQ(chief->specialActions.size(), 1u);
    // Comparing pointers shows that the second lookup doesn't build another unit.
    EXPECT_EQ(UnitType::GetBestiaryUnitType("orc/chief"), chief);
    EXPECT_EQ(UnitType::GetBestiaryUnitType("orc/ghost"), nullptr);
    // The guard's own file has no freeze_cards, so the flag must come through its use row.
    EXPECT_TRUE(UnitType::GetBestiaryUnitType("orc/guard")->doesFreezeCards) << "a later file includes it";
}

TEST(UnitType, NamesOnlyEffectsThatThereAre) {
    const Engine::TemporaryFolder content;
    content.Write("hints/hints.txt", "");
    content.Write("effect/effect.txt", "svec 1 0.1 hiss\nash psys 3\ncharred\nzap\nash psys 4");
    content.Write("unitData/orc/chief.txt",
                  "immobile\neffect_scorch ash\neffect_zap thunder\nignore_effect thunder charred svec");
    Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    // Added once the assets are loaded and before the unit is looked up, whose effect names are
    // compared with the effects in the file.
    Engine::SceneObject::Create().Add<GameManager>();
    const UnitType& chief = *UnitType::GetBestiaryUnitType("orc/chief");
    EXPECT_EQ(chief.scorchEffectName, "ash");
    // An unknown effect is ignored, so the name keeps its default.
    EXPECT_EQ(chief.zapEffectName, "zap");
    EXPECT_TRUE(chief.IsIgnoreEffect("charred"));
    // Of the three words only charred counts. There is no thunder, and svec starts a row in the
    // effect file without being accepted as an effect name.
    EXPECT_EQ(chief.ignoreEffectNames.Size(), 1u);
}

}  // namespace
}  // namespace Qarn
