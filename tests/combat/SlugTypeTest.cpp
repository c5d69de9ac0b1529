/*
 * Reads slug types from rows of text and blends two of them. The first test covers the keywords
 * whose stored value differs from the written one, then rows with mistakes, which are logged while
 * reading goes on. The log is emptied by each Take, so each check sees only the messages since the
 * last one.
 */
#include "combat/SlugType.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

TEST(SlugType, ReadsRowsThatAreMoreThanANumber) {
    const Engine::App app;
    Engine::CapturedLog log;
    const SlugType slug = ReadRows<SlugType>(
        "png fx/arrow.png 0.5 0\nvelocity 500\nrevolve 2\nchain count 3 distance 120 amplify 0.8\n"
        "pierce 1 30 0 10\npierce 1 20\nblast 45.5f\nglow 2 300 0 10\nmod_damage 1 5\nmod_resist 2 0.25\n"
        "multipliers all 0.5 undead 2\nmod_multipliers mino 1\nspawn_group enemy 0_4 orc/imp 3 0 0 1 0 0 0 0 0\n"
        "effect_hit spark 0.5\nmod_tag 7");
    // Folder and extension are dropped.
    EXPECT_EQ(slug.spriteName, "arrow");
    EXPECT_EQ(slug.spriteAnchor, Engine::Vec2(0.5f, 0));
    // Stored as its reciprocal, which is why a velocity of 0 is refused below.
    EXPECT_EQ(slug.invVelocity, 1 / 500.0f);
    // Despite the name, the value is in degrees: 2 * 360.
    EXPECT_EQ(slug.revolutionsPerSecond, 720);
    EXPECT_EQ(slug.chainCount, 3);
    EXPECT_EQ(slug.chainAmplify, 0.8f);
    EXPECT_FLOAT_EQ(slug.pierce[DamageType::MAGIC], 0.3f);  // the larger of the two rows
    EXPECT_FLOAT_EQ(slug.pierce[DamageType::PHYSICAL], 0.1f);
    EXPECT_EQ(slug.blast, 45.5f);
    // The color starts at the second number. Its parts wrap around at 256, so 300 becomes 44.
    EXPECT_EQ(slug.glowColor, (Engine::Color32{44, 0, 10, 255}));
    EXPECT_EQ(slug.damageModifier, Damage(DamageType::MAGIC, 5, 0));
    EXPECT_EQ(slug.resistModifier[DamageType::POISON], 0.25f);
    EXPECT_EQ(slug.multipliers[FactionType::UNDEAD], 2);
    EXPECT_EQ(slug.multipliers[FactionType::BEE], 0.5f);
    EXPECT_EQ(slug.multipliersModifier[FactionType::MINO], 1);
    // Changes to factors start at 0, whereas the factors themselves start at 1.
    EXPECT_EQ(slug.multipliersModifier[FactionType::BEE], 0);
    EXPECT_EQ(slug.spawnGroup.value().number, 3);
    EXPECT_EQ(slug.effectHitDuration, 0.5f);
    EXPECT_EQ(slug.modDominateTag, 7);
    // The group is kept even though its unit type is unknown.
    EXPECT_EQ(log.Take(), "A group names the unknown unit type orc/imp\n");

    ReadRows<SlugType>("velocity 0\nwings 2\npierce 4 10\nidamage 0 1 10 5");
    EXPECT_EQ(log.Take(),
              "Slug Type velocity 0\nNot supported key wings\n"
              "Incorrect damage type index when parsing Resistance: 4\nDamage over time has no interval\n");
}

TEST(SlugType, GrowsTowardAnotherType) {
    SlugType slug = ReadRows<SlugType>("chain count 2\nblast 10\nidamage 4 1 10 0\nhurt zap");
    slug.Lerp(ReadRows<SlugType>("chain count 5\nblast 30\nidamage 4 1 20 0\nhurt blast"), 0.5f);
    // Halfway between 2 and 5 is 3.5, and the fraction is dropped.
    EXPECT_EQ(slug.chainCount, 3);
    EXPECT_EQ(slug.blast, 20);
    EXPECT_EQ(slug.intervalDamage, Damage(DamageType::MAGIC, 15, 0, 2));  // intervals don't add up
    // A kind of hurt can't be blended, so the slug keeps its own.
    EXPECT_EQ(slug.hurt, HurtType::ZAP);
}

}  // namespace
}  // namespace Qarn
