/*
 * Checks the slugs of towers: how a row of keywords is read and how upgrades change the result.
 * Each keyword takes its own parameters from the row, and the next one starts where it stopped, so
 * a keyword that took too many or too few would disturb all that follow. Upgrades are parsed from
 * similar words into a TowerSlugUpgrade and then applied to a finished slug. In them, a plus adds,
 * a minus takes away, and a plain keyword sets.
 */
#include "combat/towers/TowerSlugData.h"

#include <gtest/gtest.h>

#include "combat/towers/TowerSlugUpgrade.h"
#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

// Puts the start of a slug row in front, so that the tests only have to write keywords.
TowerSlugData Read(const std::string& keywords) {
    TowerSlugData slug;
    slug.Parse(Row("slug 0 " + keywords));
    return slug;
}

// A function of its own, as several cases below need it as a pointer.
float Physical(const TowerSlugData& slug) { return slug.type.damage.base[DamageType::PHYSICAL]; }

TEST(TowerSlugData, ReadsKeywordsOneAfterTheOther) {
    const Engine::App app;
    Engine::CapturedLog log;
    const TowerSlugData slug = Read(
        "damage 4 40 10 damage 6 5 0 idamage 1 4 20 2 factions mino orc ; cooldown 2 flare_fire 0 0.1 0.2 0.3 1 80 "
        "disabled mod_resist 2 0.25 battery_rate_idamage 1 4 10 5 repetitive_damage 0.2 5 targeting bullseye "
        "targeticon");
    EXPECT_EQ(Physical(slug), 40);
    EXPECT_EQ(slug.type.damage.base[DamageType::POISON], 5);  // beside the physical damage
    // Here the type comes first and the interval second, unlike in a plain idamage row.
    EXPECT_EQ(slug.type.intervalDamage, Damage(DamageType::MAGIC, 20, 2, 4));
    EXPECT_EQ(slug.factionMask, FactionTypeMask::MINO | FactionTypeMask::ORC);
    EXPECT_EQ(slug.cooldown, 2);
    EXPECT_EQ(slug.fireFlare.radius, 80);
    EXPECT_TRUE(slug.disabled);
    EXPECT_EQ(slug.type.resistModifier[DamageType::POISON], 0.25f);
    EXPECT_TRUE(slug.doBatteryRateDamage);
    EXPECT_EQ(slug.batteryRateIdamage, Damage(DamageType::MAGIC, 10, 5));  // without the interval
    EXPECT_EQ(slug.repetitiveDamageCap, 5);
    EXPECT_EQ(slug.targeting, SlugTargeting::BULLSEYE);
    // The keyword stands last without a parameter and gets this default.
    EXPECT_EQ(slug.targetIcon, "targeted");
    EXPECT_EQ(log.Take(), "");

    // A slug whose type can't be found is turned off instead of failing.
    EXPECT_TRUE(Read("type no_such_slug").disabled);
    EXPECT_EQ(log.Take(), "No slug type data found in resources cache, key: no_such_slug\n");

    // The reader doesn't know how many parameters an unknown keyword has, so it skips word by word
    // and reports the 5 as well. The cooldown after it is still read.
    EXPECT_EQ(Read("wings 5 cooldown 2").cooldown, 2);
    EXPECT_EQ(log.Take(),
              "Not supported key wings for TowerSlugData parsing.\nNot supported key 5 for TowerSlugData parsing.\n");
}

TEST(TowerSlugData, IsChangedByUpgrades) {
    struct Case {
        const char *slug, *upgrade;
        // A plain function pointer is enough, because the lambdas below capture nothing.
        float (*value)(const TowerSlugData& slug);
        // Factors start at 1, so adding 0.5 gives 1.5. For the factions, 514 is 512 + 2, the bits
        // of both the old and the added one.
        float expected;
    };
    for (const Case& c : {
             Case{"damage 0 40 10", "damage+ 0 10 0", Physical, 50},
             {"damage 0 40 10", "damage+ 0 10 0 damage 0 50 0", Physical, 100},  // set to 50, of which 50 are added
             {"damage 0 40 10", "damage 1 50 0", Physical, 0},                   // no other type stays
             {"idamage 1 4 20 2", "idamage+ 1 0 5 0", [](auto& slug) { return slug.type.intervalDamage.interval; }, 4},
             {"cooldown 2", "cooldown+ -0.5", [](auto& slug) { return slug.cooldown; }, 1.5f},
             {"disabled", "disabled-", [](auto& slug) { return slug.disabled ? 1.0f : 0; }, 0},
             {"flare_fire 0 1 2 3 4 5", "flare_fire-", [](auto& slug) { return slug.fireFlare.radius; }, 0},
             {"mod_resist 1 0.1", "mod_resist+ 1 0.2",
              [](auto& slug) { return slug.type.resistModifier[DamageType::MAGIC]; }, 0.3f},
             {"", "pierce 1 30", [](auto& slug) { return slug.type.pierce[DamageType::MAGIC]; }, 0.3f},
             {"", "multipliers+ mino 0.5", [](auto& slug) { return slug.type.multipliers[FactionType::MINO]; }, 1.5f},
             {"", "multipliers mino 2 ; ", [](auto& slug) { return slug.type.multipliers[FactionType::ORC]; }, 1},
             {"factions mino", "faction+ orc", [](auto& slug) { return static_cast<float>(slug.factionMask); }, 514},
         }) {
        SCOPED_TRACE(c.upgrade);
        Row row(c.upgrade);
        RowReader words(row, 0);
        TowerSlugUpgrade upgrade;
        // Each call takes one keyword with its parameters, and all of them gather in the same
        // upgrade.
        while (upgrade.Parse(words)) {
        }
        // Parsing also ends at a word it can't read, so the test makes sure that nothing is left
        // over.
        EXPECT_FALSE(words.HasMore());
        TowerSlugData slug = Read(c.slug);
        ApplyUpgrade(slug, upgrade);
        EXPECT_FLOAT_EQ(c.value(slug), c.expected);
    }
}

}  // namespace
}  // namespace Qarn
