/*
 * Checks how text becomes a spell. One test parses rows straight into a fresh spell, then looks at
 * its fields and the log. The other writes layered card files to a temporary folder, loads them
 * through the app, and compares the result at several levels and numbers of duplicates.
 */
#include "spells/SpellType.h"

#include <gtest/gtest.h>

#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

SpellType Read(const std::string& text) {
    SpellType spell;
    ParseRows(spell, text);
    return spell;
}

TEST(SpellType, ReadsRowsThatAreMoreThanANumber) {
    Engine::CapturedLog log;
    // Naming a flag again switches it off: the second SUMMON clears the first, while FULLSCREEN
    // stays. 3.9 attacks are cut to 3. The second attack_interval has one number, so it replaces
    // the base 1 with 2 and leaves the random part at 0.5.
    SpellType spell = Read(
        "handler no_such_spell\nbits SUMMON FULLSCREEN\nbits SUMMON\nattacks 3.9\nidamage 4 1 10 5\n"
        "attack_interval 1 0.5\nattack_interval 2\ncasting_cost 40\nversus_ai_hints cluster");
    EXPECT_EQ(spell.handler, nullptr);
    EXPECT_FALSE(spell.HasFlag(SpellFlag::SUMMON));
    EXPECT_TRUE(spell.HasFlag(SpellFlag::FULLSCREEN));
    EXPECT_EQ(spell.attacks, 3);
    EXPECT_EQ(spell.intervalDamage, Damage(DamageType::MAGIC, 10, 5, 4));
    EXPECT_EQ(spell.attackIntervalBase, 2);
    EXPECT_EQ(spell.attackIntervalRandom, 0.5f);
    EXPECT_EQ(spell.CastingCost(), 40);
    EXPECT_TRUE(spell.versusAIHints.HasFlag(VersusAIMask::CLUSTER));
    EXPECT_TRUE(spell.multipliers.IsZero());
    // The unknown handler gives null without a message.
    EXPECT_EQ(log.Take(), "");

    Read("wings 2\nbits HUGE");
    EXPECT_EQ(log.Take(), "Not supported key wings\nNot supported spell flag HUGE\n");
}

TEST(SpellType, GrowsWithLevelAndDuplicates) {
    const Engine::TemporaryFolder content;
    content.Write("cards/spell/freeze.txt", "radius 50\ndamage_scaler 0.5\nscore 100\nhealth 10");
    content.Write("cards/spell/freeze_2.txt",
                  "dup_bonus cold target duration linear 1 target health linear 2 target health_x linear 10 "
                  "target multipliers_bird linear 1 target luck linear 1");
    content.Write("cards/spell/freeze_2_1_min.txt", "damage 0 10 0\nduration 2");
    content.Write("cards/spell/freeze_2_1_max.txt", "damage 0 28 0\nduration 3.8\nhealth 15\ndamage_scaler 2");
    Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();

    struct Case {
        int level, duplicates;
        float damage, duration;
        int health;
        float toBirds;
    };
    // Values grow linearly from level 1 (min file) to level 10 (max file). At level 6, damage is
    // 10 + 18 * 5 / 9 = 20, and health is 10 + 5 * 5 / 9 = 12.8, cut to 12. The min file has no
    // health, so its 10 comes from freeze.txt.
    for (const Case& c : {
             Case{1, 0, 10, 2, 10, 0},
             {6, 0, 20, 3, 12, 0},
             {10, 0, 28, 3.8f, 15, 0},
             {19, 0, 46, 5.6f, 20, 0},  // beyond the last level
             {1, 3, 10, 5, 20, 3},      // (10 + 6) * 1.3
         }) {
        SCOPED_TRACE(testing::Message() << "level " << c.level << ", " << c.duplicates << " duplicates");
        const SpellType spell = SpellType::FuseEvolveLoad("freeze", 2, 1, c.level, c.duplicates);
        EXPECT_FLOAT_EQ(spell.damage.base[DamageType::PHYSICAL], c.damage);
        EXPECT_FLOAT_EQ(spell.duration, c.duration);
        EXPECT_EQ(spell.health, c.health);
        EXPECT_EQ(spell.multipliers[FactionType::BIRD], c.toBirds);
        EXPECT_EQ(spell.radius, 50);
        // Stays at the base value, although the max file says 2.
        EXPECT_EQ(spell.damageScaler, 0.5f);
    }
    Engine::CapturedLog missingFile;
    EXPECT_THROW(SpellType::FuseEvolveLoad("freeze", 2, 2, 1, 0), std::runtime_error);
}

}  // namespace
}  // namespace Qarn
