/*
 * Checks how rows of text become equipment stats, and how a card's level and duplicates change
 * them. The first tests parse rows directly, including substitutes for unit actions and rows that
 * can't be understood. The growth test writes the files of one item, loads them and reads the
 * stats through a card. The last test compares setups, which map slots to cards.
 */
#include "cards/equipment/EquipmentType.h"

#include <gmock/gmock.h>

#include "cards/Card.h"
#include "cards/equipment/EquipmentTypeUtils.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

TEST(EquipmentType, ReadsWhatItAddsToTheAvatar) {
    const Engine::App app;
    Engine::CapturedLog log;
    // Several keys appear twice to show how rows combine. Resist and pierce take pairs of damage
    // type and percentage and keep the higher value for each type, whereas damage and multipliers
    // keep the last row.
    const auto sword = ReadRows<EquipmentType>(
        "slot weapon\ncmaps sword_on glove\nresist 0 20 1 10\nresist 0 10\npierce 0 30\npierce 0 5 2 15\n"
        "damage 0 1 2\ndamage 1 3 4\nmultipliers mino 2\nmultipliers undead 0.5 all\nrelocate_teleport_threshold 30\n"
        "evasion 25\naura_mod_speed -0.3");
    EXPECT_EQ(sword.slot, EquipmentSlot::WEAPON);
    EXPECT_THAT(sword.cmaps, ElementsAre("sword_on", "glove"));
    EXPECT_FLOAT_EQ(sword.resistance[DamageType::PHYSICAL], 0.2f);  // later rows can only raise it
    EXPECT_FLOAT_EQ(sword.pierce[DamageType::PHYSICAL], 0.3f);
    EXPECT_FLOAT_EQ(sword.pierce[DamageType::POISON], 0.15f);
    EXPECT_EQ(sword.damage, Damage(DamageType::MAGIC, 3, 4));
    // The sum covers all factions, so it also shows that the earlier 2 against mino is gone.
    EXPECT_EQ(sword.factionMultipliers.Sum(), 0.5f) << "doesn't raise the damage to other factions";
    // The distance is stored squared, 30 * 30.
    EXPECT_EQ(sword.sqRelocateTeleportThreshold, 900);
    EXPECT_EQ(sword.evasion, 0.25f);
    EXPECT_TRUE(sword.auraHasModSpeed);
    EXPECT_FALSE(sword.auraHasMod);
    EXPECT_EQ(log.Take(), "");

    // An unknown slot falls back to the helmet, and an unknown key is skipped. Both are logged,
    // and reading goes on.
    EXPECT_EQ(ReadRows<EquipmentType>("slot elbow\nspeed 3").slot, EquipmentSlot::HELMET);
    EXPECT_EQ(log.Take(), "No equipment slot is called elbow\nNot supported key speed\n");
}

TEST(EquipmentType, SubstitutesEndWhereTheFileSaysSo) {
    const Engine::App app;
    const auto boots = ReadRows<EquipmentType>(
        "substitute\nanimation attack kick\nhurt blast\nhealth 5\ncooldown 2\nhit_delay 0.1 0.2\nhit_delay 0.3\nend\n"
        "health 10\nsubstitute\nsvec 3\nhit_delay 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17\nend");
    // The health of 5 inside the first substitute doesn't reach the item, while the row after its
    // end does.
    EXPECT_EQ(boots.health, 10);
    ASSERT_EQ(boots.unitActionSubstitutes.size(), 2u);
    const auto& kick = boots.unitActionSubstitutes[0];
    EXPECT_EQ(kick.animation, "attack");
    EXPECT_EQ(kick.animationSubstitute, "kick");
    EXPECT_EQ(kick.hurt, HurtType::BLAST);
    EXPECT_EQ(kick.intervalHurt, HurtType::UNDEFINED);
    // Further hit_delay rows append to the list instead of replacing it.
    EXPECT_THAT(kick.hitDelay, ElementsAre(0.1f, 0.2f, 0.3f));
    // The row has 17 delays, and those past the sixteenth are dropped.
    EXPECT_EQ(boots.unitActionSubstitutes[1].hitDelay.size(), 16u);
}

TEST(EquipmentType, GrowsWithLevelAndDuplicates) {
    const Engine::TemporaryFolder content;
    content.Write("cards/equipment/plate.txt", "slot armor\ndamage 0 10 0");
    content.Write("cards/equipment/plate_1.txt",
                  "dup_bonus vigor target health linear 10 target health_x linear 25 target damage_x linear 50 "
                  "target pierce_1 linear 25 target multipliers_undead linear 0.5 target luck linear 1");
    // The min and max files hold the values at both ends of the level range, and levels in between
    // are interpolated. A stat found only in the max file starts from 0.
    content.Write("cards/equipment/plate_1_1_min.txt", "health 100\naura\naura_interval 1");
    content.Write("cards/equipment/plate_1_1_max.txt", "health 190\naura_interval 9\nresist 0 90");
    const Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    Engine::CapturedLog log;

    FuseEvolveCardBaseDescriptor base;
    base.group = CardGroup::EQUIPMENT;
    base.file = "plate";
    const FuseEvolveCardDescriptor plate{base, CardRarity::COMMON, nullptr, {}};
    const Card card(plate, 1, /*level=*/6, /*dups=*/2);
    const EquipmentType* stats = card.GetEquipmentType();
    ASSERT_TRUE(stats);
    EXPECT_EQ(stats->slot, EquipmentSlot::ARMOR);
    // Level 6 is five ninths of the way: 100 + 90 * 5 / 9 = 150. Two duplicates add 2 * 10, and
    // then 2 * 25 percent on top of the sum, which makes 255.
    EXPECT_FLOAT_EQ(stats->health, (150 + 20) * 1.5f);
    EXPECT_FLOAT_EQ(stats->resistance[DamageType::PHYSICAL], 0.5f);
    // The interval isn't interpolated: it keeps the min file's value and ignores the 9.
    EXPECT_EQ(stats->auraInterval, 1);
    // Two duplicates at 50 percent each double the base damage of 10.
    EXPECT_EQ(stats->damage, Damage(DamageType::PHYSICAL, 20, 0));
    EXPECT_EQ(stats->pierce[DamageType::MAGIC], 0.5f);
    EXPECT_EQ(stats->factionMultipliers[FactionType::UNDEAD], 1);
    EXPECT_EQ(stats->factionMultipliers[FactionType::MINO], 0);
    // The bonus for luck matches no stat of the item and is passed over without a message.
    EXPECT_EQ(log.Take(), "");
}

TEST(EquipmentTypeUtils, ComparesTheCardsOfTwoSetups) {
    const FuseEvolveCardBaseDescriptor base;
    const FuseEvolveCardDescriptor descriptor{base, CardRarity::COMMON, nullptr, {}};
    // Both cards are made from the same descriptor, so the comparison below has to tell them apart
    // as individual cards and not by their values.
    const Card one(descriptor), other(descriptor);
    using enum EquipmentSlot;
    const EquipmentSetup setup{{HELMET, &one}, {BOOTS, &other}};
    EXPECT_TRUE(EquipmentTypeUtils::IsCardSetupEqual(setup, {{BOOTS, &other}, {HELMET, &one}}));
    EXPECT_FALSE(EquipmentTypeUtils::IsCardSetupEqual(setup, {{HELMET, &one}, {BOOTS, &one}}));
    // A slot that is filled in only one of the setups makes them differ.
    EXPECT_FALSE(EquipmentTypeUtils::IsCardSetupEqual(setup, {{HELMET, &one}}));
}

}  // namespace
}  // namespace Qarn
