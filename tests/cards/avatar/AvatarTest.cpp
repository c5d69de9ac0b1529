/*
 * Checks how an avatar's level, its equipment and rows of text files combine into the unit that
 * fights. The fixture writes a small content folder, starts the game on it, loads the text assets
 * and then configures four cards that point to those files. The tests find cards through the save
 * document, which puts them into empty slots, and read the resulting unit from the avatar's save
 * data. Many expected numbers are sums or replacements of the rows written here, so the two have
 * to change together.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "cards/avatar/AvatarUtils.h"
#include "combat/units/UnitType.h"
#include "data/rowformat/ResourcesCache.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using enum CardBaseId;
using testing::ElementsAre;

TEST(AvatarUtils, OpensDeckSlotsWithTheLevel) {
    // Levels 34 and 35 lie on both sides of a step, from 7 slots to 8. The first element names
    // std::pair because the braced ones take their type from it.
    for (const auto& [level, slots] : {std::pair{0, 4}, {1, 4}, {2, 5}, {8, 6}, {14, 7}, {34, 7}, {35, 8}, {99, 8}}) {
        EXPECT_EQ(AvatarUtils::GetUnlockedBattleCardSlots(level), slots) << "level " << level;
    }
    EXPECT_EQ(AvatarUtils::GetAvatarLevelRequiredForUnlockCardSlots(10), 50);
    EXPECT_EQ(AvatarUtils::GetAvatarLevelRequiredForUnlockCardSlots(11), 100);
    // A negative count gets the same answer as 11 rather than an error.
    EXPECT_EQ(AvatarUtils::GetAvatarLevelRequiredForUnlockCardSlots(-1), 100);
}

struct Wardrobe {
    Wardrobe() {
        content.Write("Localization/en.json", "{}");
        content.Write("hints/hints.txt", "");
        content.Write("cards/upgrade/common.txt", "rank\nlevel");
        // Two of the three attacks use the animation swing, which the sword replaces. The kick
        // shows what the replacement leaves alone.
        content.Write(
            "unitData/avatar/avatar.txt",
            "scml unit/avatar.scml avatar bare\nvelocity 70\nrange 50\n"
            "action melee_attack swing hit_delay 0.4 hit_delay 0.6 cooldown 1 damage 0 10 0\n"
            "action melee_attack kick cooldown 2 damage 0 10 0\naction critical_melee_attack swing cooldown 3");
        // Both the cap and the boots have an aura, which shows the values that add up and those
        // that the later item replaces.
        Add("cap",
            "slot helmet\ncmaps cap\nhealth 500\naura\naura_interval 2\naura_radius 90\nrange 80\naura_mod_duration 3\n"
            "aura_mod_speed -0.25\naura_unit_effect frost 1");
        Add("sword",
            "slot weapon\ncmaps sword\ndamage 1 5 2\nmultipliers mino 0.5\npierce 0 30\n"
            "substitute\nanimation swing stab\ncooldown 0.5\nhit_delay 0.1\nhurt blast\nend");
        Add("axe", "slot weapon");
        Add("boots",
            "slot boots\nvelocity 20\naura\naura_interval 5\naura_radius 40\naura_mod_speed -0.125\n"
            "relocate_teleport_threshold 100\nresist 0 20");
    }
    void Add(const std::string& name, const std::string& rows) const {
        content.Write("cards/equipment/" + name + ".txt", rows);
        // These parts of an item stay empty, so its stats come from the rows above alone.
        for (const char* part : {"_1", "_1_1_min", "_1_1_max"})
            content.Write("cards/equipment/" + name + part + ".txt", "");
    }

    Engine::TemporaryFolder content;
};

// Wardrobe has to remain the first base. Bases are built in order, so the folder and its files
// exist before SaveTest receives the path, and they outlive it on destruction.
class AvatarTest : Wardrobe, public SaveTest {
protected:
    AvatarTest() : SaveTest({.contentFolder = content.Path()}) {
        ResourcesCache::LoadAllTextAssets();
        std::string bases;
        for (const auto& [id, file] : {std::pair{"HELMET_BASIC", "cap"},
                                       {"SWORD_BASIC", "sword"},
                                       {"SWORD_HALBERD", "axe"},
                                       {"BOOTS_BASIC", "boots"}}) {
            // Doubled braces are literal ones to fmt. A comma goes before each entry except the
            // first, since JSON allows none after the last.
            bases += fmt::format(R"({}"{}": {{"BaseDescriptor": {{"BaseId": "{}", "Group": "EQUIPMENT", "File": "{}"}},
                                              "DescriptorInfos": [{{"Rarity": "COMMON", "UpgradeFile": "common"}}]}})",
                                 bases.empty() ? "" : ",", id, id, file);
        }
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, fmt::format(R"({{"CardBases": {{{}}}}})", bases));
    }

    static void Find(CardBaseId id) {
        Document().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
            GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({id, CardRarity::COMMON}));
    }

    AvatarSaveData& avatar_ = Document().GetAvatarSaveData();
};

TEST_F(AvatarTest, PutsOnNewEquipmentIfTheSlotIsEmpty) {
    Find(BOOTS_BASIC);
    Find(SWORD_HALBERD);
    // The halberd already holds the weapon slot, so the sword stays off. The string names the
    // weapon before the boots, although the boots were found first.
    Find(SWORD_BASIC);
    EXPECT_EQ(AvatarUtils::GetAvatarSetupString(avatar_.GetAvatarSetup()),
              "1 2 weapon 50200 1 1 1 0 boots 70100 1 1 1 0");
    avatar_.ResetAvatarEquipmentSlots();
    Find(BOOTS_BASIC);
    EXPECT_EQ(AvatarUtils::GetAvatarSetupString(avatar_.GetAvatarSetup()), "1 0") << "a duplicate isn't new";
}

TEST_F(AvatarTest, FightsWithWhatItWears) {
    avatar_.SetAvatarLevel(3);
    const UnitType plain = avatar_.GetAvatarUnitType();
    EXPECT_EQ(plain.spawnHealth, 5200);
    EXPECT_EQ(plain.respawn, 34);
    EXPECT_EQ(plain.GetAverageMeleeDamage(), Damage(DamageType::PHYSICAL, 16, 6));
    EXPECT_FALSE(plain.aura);

    // The order of finding doesn't matter: the mapping below has the avatar's own entry first,
    // then the helmet's, then the weapon's.
    for (const CardBaseId id : {BOOTS_BASIC, SWORD_BASIC, HELMET_BASIC}) Find(id);
    const UnitType dressed = avatar_.GetAvatarUnitType();
    EXPECT_THAT(dressed.basicMapping, ElementsAre("bare", "cap", "sword"));
    // Health adds up, 5200 + 500, and so does velocity, 70 + 20. The threshold of 100 is kept
    // squared.
    EXPECT_EQ(dressed.spawnHealth, 5700);
    EXPECT_EQ(dressed.velocity, 90);
    EXPECT_EQ(dressed.sqRelocateTeleportThreshold, 10000);
    EXPECT_FLOAT_EQ(dressed.resist[DamageType::PHYSICAL], 0.2f);
    // The sword's 0.5 is added to a neutral 1, which is what factions without a row keep.
    EXPECT_EQ(dressed.factionMultipliers[FactionType::MINO], 1.5f);
    EXPECT_EQ(dressed.factionMultipliers[FactionType::ORC], 1);

    // The boots come last, and have no range and no effect of their own.
    EXPECT_TRUE(dressed.aura);
    EXPECT_EQ(dressed.auraInterval, 5);
    EXPECT_EQ(dressed.auraRadius, 40);
    // The speed changes of both auras add up, -0.25 - 0.125. These fractions are exact in binary,
    // so plain equality works.
    EXPECT_EQ(dressed.auraModSpeed, -0.375f);
    EXPECT_FALSE(dressed.auraHasMod);
    EXPECT_EQ(dressed.auraUnitEffectName, "");
    EXPECT_EQ(dressed.range, 80);

    const auto& attacks = dressed.actions.At(UnitActionType::MELEE_ATTACK);
    EXPECT_EQ(attacks[0].animationName, "stab");
    EXPECT_EQ(attacks[0].cooldown, 0.5f);
    EXPECT_EQ(attacks[0].hurt, HurtType::BLAST);
    // The substitute has a single delay: 0.1 replaces the first one, 0.4, and the second stays at
    // 0.6.
    EXPECT_THAT(attacks[0].hitDelay, ElementsAre(0.1f, 0.6f));
    EXPECT_EQ(attacks[0].damage, attacks[1].damage);
    // Pierce reaches the kick as well, although the substitute changes only attacks that use
    // swing.
    EXPECT_FLOAT_EQ(attacks[1].pierce[DamageType::PHYSICAL], 0.3f);
    EXPECT_EQ(attacks[1].animationName, "kick");
    EXPECT_EQ(dressed.GetAction(UnitActionType::CRITICAL_MELEE_ATTACK, 0)->animationName, "stab");
    EXPECT_EQ(avatar_.GetFriendAvatarUnitType().health, dressed.health);
}

}  // namespace
}  // namespace Qarn
