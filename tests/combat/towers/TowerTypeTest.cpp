/*
 * Checks how a tower is read from rows of text, put together from the files of a card, and
 * described in localized strings. The plain tests parse rows written in the test itself. Those on
 * TowerCardTest write card files to a temporary folder, load them as text assets and let
 * FuseEvolveLoad combine them. Log messages are compared as one string, so their order and number
 * matter as well as their words, and a CapturedLog must exist before the step whose messages it
 * checks.
 */
#include "combat/towers/TowerType.h"

#include <gtest/gtest.h>

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "support/CapturedLog.h"
#include "support/DamagedText.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(TowerType, ReadsRowsThatAreMoreThanANumber) {
    Engine::CapturedLog log;
    // Some keys come twice to show what a second row changes. A range with one number puts the
    // near end back to 0, a reload with one number keeps the earlier random part of 0.3, and a
    // second upgrade_limits replaces the whole list.
    const TowerType tower = ReadRows<TowerType>(
        "casting_cost 60\nrange 80 300\nrange 200\nreload 2 0.3\nreload 1\nslug 2 cooldown 3\nglow\nhilight 1 2\n"
        "png towers/base.png 0.5 0.1\nwendle flag idle wave\nwendle bowman pos 0 46 launchpt 10 12 cmap_flip off on\n"
        "upgrade_limits 1 2 3\nupgrade_limits 2 1\nsummon_damage 0 5 1 1 2 0");
    EXPECT_EQ(tower.CastingCost(), 60);
    EXPECT_EQ(tower.minRange, 0);
    EXPECT_EQ(tower.maxRange, 200);
    EXPECT_EQ(tower.reloadRandom, 0.3f);
    // Naming slug 2 makes the list three long, so slugs 0 and 1 exist without rows of their own.
    ASSERT_EQ(tower.slugs.size(), 3);
    EXPECT_EQ(tower.slugs[2].cooldown, 3);
    EXPECT_EQ(tower.pngItems.at(0).pngName, "base");
    EXPECT_EQ(tower.wendleItems.at(0).idleAnimationName, "wave");
    EXPECT_EQ(tower.wendleItems.at(1).launch, Engine::Vec2(10, 12));
    EXPECT_EQ(tower.wendleItems.at(1).cmapFlipOn, "on");
    // Holds the indices of the wendle items that have a launchpt. Item 0 is a flag without one, so
    // only 1 is listed.
    EXPECT_EQ(tower.launchers, std::vector<std::size_t>{1});
    EXPECT_EQ(tower.upgradeLimits, (std::vector{2, 1}));
    EXPECT_EQ(tower.summonDamage.base[DamageType::MAGIC], 2);
    EXPECT_EQ(log.Take(), "");

    // Each of these rows is refused with its own message and reading goes on with the next. A
    // refused slug index must not lengthen the list, so it stays empty even after slug 99.
    EXPECT_EQ(
        ReadRows<TowerType>("slug -1 cooldown 3\nslug 99\nupgrade 3 title T\nupgrade 0 level 10\nreload 0\nwings 2")
            .slugs.size(),
        0);
    EXPECT_EQ(log.Take(),
              "Incorrect tower slug index -1\nIncorrect tower slug index 99\nIncorrect tower upgrade index 3\n"
              "Incorrect tower upgrade level index 10\nA tower can't reload in no time\nNot supported key wings\n");
}

TEST(TowerType, ReadsLevelsOfUpgradesFromOneRow) {
    Engine::CapturedLog log;
    // Words apply to the level and slug named last, and levels may come in any order. Here level 2
    // is filled before level 0, and reload belongs to level 2 although it stands among the words
    // of slug 1.
    const TowerType tower = ReadRows<TowerType>(
        "upgrade 1 title T level 2 cost 10 slug 1 damage+ 0 6 2 cooldown+ -0.2 reload 1 slug 0 blast 5 level 0 cost 5 "
        "summon_damage 5 10 2 icon up.png");
    ASSERT_EQ(tower.upgrades.size(), 2);
    const TowerUpgrade& upgrade = tower.upgrades[1];
    // The icon belongs to the whole upgrade even though it follows level 0, and its name loses the
    // extension.
    EXPECT_EQ(upgrade.iconSpriteName, "up");
    ASSERT_EQ(upgrade.levels.size(), 3);
    EXPECT_EQ(upgrade.levels[0].cost, 5);
    EXPECT_EQ(upgrade.levels[0].summonDamage, Damage(DamageType::MAGIC, 10, 2));
    // A level that doesn't mention reload keeps it empty, which differs from setting it to a
    // number.
    EXPECT_EQ(upgrade.levels[0].reload, std::nullopt);
    EXPECT_EQ(upgrade.levels[2].reload, 1);
    ASSERT_EQ(upgrade.levels[2].slugUpgrades.size(), 2);
    EXPECT_EQ(upgrade.levels[2].slugUpgrades[1].values.cooldown, -0.2f);
    EXPECT_EQ(log.Take(), "");

    ReadRows<TowerType>("upgrade 0 level 0 cost 5 wings 3 title T");
    EXPECT_EQ(log.Take(), "Not supported key for TowerUpgrade parsing wings\n");
}

TEST(TowerType, TellsWhatAnUpgradeDoes) {
    const Engine::TemporaryFolder content;
    content.Write("Localization/en.json", R"({
        "TOWER_UPGRADE_TEXT_RANGE_MIN_MAX": "{0} to {1}", "TOWER_UPGRADE_TEXT_CARD_COOLDOWN": "{0}%",
        "TOWER_UPGRADE_TEXT_DAMAGE_MIN_MAX": "{0} to {1}", "TOWER_UPGRADE_TEXT_DAMAGE_MAX": "about {0}",
        "TOWER_UPGRADE_TEXT_CHAIN": "{0} units"})");
    const Engine::App app({.contentFolder = content.Path()});
    Engine::CapturedLog log;
    const TowerType tower = ReadRows<TowerType>(
        "upgrade 0 level 0 range_max 200.5 card_cooldown 0.15 slug 1 damage 0 10 5 idamage 1 3 20 0 chain_count 2");
    const TowerUpgradeLevel& level = tower.upgrades.at(0).levels.at(0);
    using enum TowerUpgradeTextType;
    // The row gives no near end, so it shows as 0. The half in 200.5 is not rounded up.
    EXPECT_EQ(level.GetLocalizedStringToShow(RANGE_MIN_MAX, 0).text, "0 to 200");
    EXPECT_EQ(level.GetLocalizedStringToShow(CARD_COOLDOWN, 0).text, "15%");
    // Adds both kinds of damage: 10 plus 20 from idamage is 30, and the random 5 makes the upper
    // end 35. The middle, 32.5, shows as 32 below.
    EXPECT_EQ(level.GetLocalizedStringToShow(DAMAGE_MIN_MAX, 1).text, "30 to 35");
    EXPECT_EQ(level.GetLocalizedStringToShow(DAMAGE_MAX, 1).text, "about 32");
    // The text counts one unit more than chain_count, so 2 becomes 3.
    EXPECT_EQ(level.GetLocalizedStringToShow(CHAIN, 1).text, "3 units");
    EXPECT_EQ(log.Take(), "");
    // Slug 1 is the highest one named, so index 2 is out of range. That gives an empty text and a
    // message instead of a failure.
    EXPECT_EQ(level.GetLocalizedStringToShow(CHAIN, 2).text, "");
    EXPECT_EQ(level.GetLocalizedStringToShow(NONE, 0).text, "");
    EXPECT_EQ(log.Take(),
              "Incorrect slug index 2 for tower upgrade level for string to show\n"
              "Failed to get localized string to show for text type NONE\n");
}

// Provides a loaded tower card named crypt. The base file has the common rows, crypt_1 the bonuses
// for duplicates, and the min and max files the values at levels 1 and 10.
class TowerCardTest : public testing::Test {
protected:
    TowerCardTest() {
        content_.Write("slug/arrow.txt", "damage 0 1 0\nmultipliers all 1");
        content_.Write("unitData/undead/bones.txt", "health 5\nvelocity 40\naction melee_attack hit damage 0 1 0");
        content_.Write("cards/tower/crypt.txt",
                       "offset 0 5\nwendle bowman pos 1 2 launchpt 0 0\nreload 1\nburst 2 0.1\nslug 0 type arrow\n"
                       "battery_capacity 0 10 10\nsummon undead/bones\nsummon_health 100\nsummon_damage 0 7 0\n"
                       "upgrade 0 level 0 summon_health 200 slug 0 damage+ 0 10 0 level 1 cost 9 level 2 cost 20\n"
                       "upgrade 1 level 0 cost 5\nupgrade_limits 2");
        content_.Write("cards/tower/crypt_1.txt",
                       "dup_bonus might target damage_x linear 10 target multipliers_mino linear 0.5 "
                       "target health_x linear 20 target luck linear 1");
        content_.Write("cards/tower/crypt_1_1_min.txt", "slug 0 damage 0 10 0 battery_rate_damage 1 10 0");
        content_.Write("cards/tower/crypt_1_1_max.txt",
                       "slug 0 damage 0 28 0 battery_rate_damage 1 28 0\nburst 5 0.1\nupgrade 0 level 0 slug 0 damage+ "
                       "0 28 0\nsummon_health 190");
        // The app is created here and not with the other members, so that the files are already in
        // the folder when it starts.
        app_.emplace(Engine::AppOptions{.contentFolder = content_.Path()});
        ResourcesCache::LoadAllTextAssets();
    }

    // Declared before the app, so it is destroyed after it and the folder outlives its user. The
    // log is built before the constructor body runs and therefore also catches messages from
    // loading.
    Engine::TemporaryFolder content_;
    std::optional<Engine::App> app_;
    Engine::CapturedLog log_;
};

TEST_F(TowerCardTest, GrowsWithLevelAndDuplicates) {
    struct Case {
        int level, duplicates, burstShots;
        float damage, upgradeDamage, toMinotaurs, summonHealth, upgradeHealth;
    };
    // Levels move evenly from min to max. At level 6, five of nine steps are done: damage is 10 +
    // 18 * 5 / 9 = 20, and burst shots are 2 + 3 * 5 / 9 = 3.67, cut to 3. Level 0 counts as level
    // 1. Two duplicates at 10 percent each make damage 12, at 20 percent each they make health
    // 140, and the multiplier grows by 0.5 each from 1 to 2.
    for (const Case& c : {
             Case{0, 0, 2, 10, 10, 1, 100, 200},
             {1, 0, 2, 10, 10, 1, 100, 200},
             {6, 0, 3, 20, 20, 1, 150, 200},
             {10, 0, 5, 28, 28, 1, 190, 200},
             {1, 2, 2, 12, 12, 2, 140, 280},
         }) {
        SCOPED_TRACE(testing::Message() << "level " << c.level << ", " << c.duplicates << " duplicates");
        const TowerType tower = TowerType::FuseEvolveLoad("crypt", 1, 1, c.level, c.duplicates);
        EXPECT_EQ(tower.burstShots, c.burstShots);
        const SlugType& slug = tower.slugs.at(0).type;
        EXPECT_FLOAT_EQ(slug.damage.base[DamageType::PHYSICAL], c.damage);
        EXPECT_FLOAT_EQ(tower.slugs[0].batteryRateDamage.base[DamageType::MAGIC], c.damage);
        EXPECT_FLOAT_EQ(slug.multipliers[FactionType::MINO], c.toMinotaurs);
        // The bonus names only mino, so other factions keep their multiplier.
        EXPECT_EQ(slug.multipliers[FactionType::ORC], 1);
        ASSERT_TRUE(tower.summonUnitType);
        EXPECT_FLOAT_EQ(tower.summonUnitType->health, c.summonHealth);
        EXPECT_FLOAT_EQ(tower.summonUnitType->spawnHealth, c.summonHealth);
        const TowerUpgradeLevel& level = tower.upgrades.at(0).levels.at(0);
        EXPECT_FLOAT_EQ(level.slugUpgrades.at(0).values.type.damage.base[DamageType::PHYSICAL], c.upgradeDamage);
        EXPECT_FLOAT_EQ(level.summonHealth.value(), c.upgradeHealth);
    }
}

TEST_F(TowerCardTest, OffersAsManyUpgradesAsItsRankAllows) {
    const TowerType tower = TowerType::FuseEvolveLoad("crypt", 1, 1, 1, 0);
    // Upgrade 0 has three levels in the file and a limit of 2. Upgrade 1 has no entry in the
    // limits and so offers none.
    EXPECT_EQ(tower.upgrades.at(0).levels.size(), 2);
    EXPECT_EQ(tower.upgrades.at(1).levels.size(), 0);
    // The card's offset of 0 5 is added to the position 1 2.
    EXPECT_EQ(tower.wendleItems.at(0).pos, Engine::Vec2(1, 7));
    const UnitAction* attack = tower.summonUnitType->GetAction(UnitActionType::MELEE_ATTACK, 0);
    // summon_damage takes the place of the damage of 1 in the summoned unit's own file.
    EXPECT_EQ(attack->damage, Damage(DamageType::PHYSICAL, 7, 0));
    EXPECT_EQ(log_.Take(), "Undefined duplicate bonus target luck\n");
}

TEST_F(TowerCardTest, ReportsMissingValues) {
    for (const std::string file : {"ruin", "ruin_1", "ruin_1_1_min", "ruin_1_1_max"}) {
        content_.Write("cards/tower/" + file + ".txt", file == "ruin" ? "slug 0 battery_rate_damage 0 5 0" : "");
        // The fixture loaded its assets before these files existed, so each must be loaded by
        // name.
        ResourcesCache::LoadTextAsset("cards/tower/" + file, "cards/tower/" + file);
    }
    const TowerType tower = TowerType::FuseEvolveLoad("ruin", 1, 1, 1, 0);
    EXPECT_FALSE(tower.slugs.at(0).doBatteryRateDamage);  // would divide by the capacity
    EXPECT_EQ(log_.Take(),
              "The tower ruin has battery_rate_damage, but no battery_capacity\n"
              "The tower ruin has no figure with a launch point\nThe tower ruin has no reload\n");
}

TEST(TowerType, DamagedFilesDoNoHarm) {
    const Engine::App app;
    // The fixed seed makes each run damage the text in the same way, so a failure can be repeated.
    Engine::Random random(1);
    const auto text = Engine::ReadFile("tests/data/rows/tower.txt");
    ASSERT_TRUE(text) << "tests run in the top folder";
    for (int i = 0; i < 250; ++i) {
        // Keeps the many expected complaints out of the output. Nothing is compared, since the
        // test only needs parsing and the limits to survive.
        const Engine::CapturedLog log;
        TowerType tower;
        ZothgridFileParser::Parse(DamagedText(*text, {" ; ", "-", "slug ", "level ", "99999 "}, random), tower,
                                  "tower");
        tower.ApplyUpgradeLimits();
    }
}

}  // namespace
}  // namespace Qarn
