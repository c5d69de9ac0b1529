/*
 * Checks how the library links configured cards, materials and upgrade files, and how descriptors
 * add up costs from them. The fixture writes an upgrade file and loads it into the cache, then
 * each test builds its own library from the two JSON tables. Descriptors are compared by address,
 * so they belong to that library and must not be used after it. Messages are captured, because a
 * missing file or a bad index is logged and not thrown.
 */
#include "cards/library/FuseEvolveCardLibrary.h"

#include <gmock/gmock.h>

#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "data/json/JsonText.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using enum CardBaseId;
using CardRarity::COMMON, CardRarity::EPIC, CardRarity::RARE;
using enum MaterialId;
using testing::ElementsAre;
using testing::IsEmpty;

GameConfigs::LibFuseEvolveCardsData ReadConfiguration() {
    GameConfigs::LibFuseEvolveCardsData cards;
    cards.Load(ParseJson(R"({"CardBases": {
        "SPELL_FREEZE": {
            "BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL", "Domain": "Moon", "File": "freeze"},
            "DescriptorInfos": [{"Rarity": "RARE", "UpgradeFile": "steps"}, {"Rarity": "COMMON", "UpgradeFile": "steps"}],
            "UpgradeMaterialPalette": ["WOOD_1", "IRON_1", "CLAY_1"]},
        "TOWER_ARCHER": {
            "BaseDescriptor": {"BaseId": "TOWER_ARCHER"},
            "DescriptorInfos": [{"Rarity": "COMMON", "UpgradeFile": "none"}]}}})"));
    return cards;
}

GameConfigs::LibMaterialDescriptorsData ReadMaterials() {
    GameConfigs::LibMaterialDescriptorsData materials;
    // CLAY_1 has no gold value, so it adds nothing to the gold of a cost.
    materials.Load(ParseJson(R"({"MaterialDescriptorsData": [
        {"MaterialId": "IRON_1", "GoldValue": 10}, {"MaterialId": "WOOD_1", "GoldValue": 1}, {"MaterialId": "CLAY_1"}]})"));
    return materials;
}

class FuseEvolveCardLibraryTest : public testing::Test {
protected:
    FuseEvolveCardLibraryTest() {
        // The numbers are pairs of a palette index and an amount. With the palette WOOD_1, IRON_1,
        // CLAY_1, "rank 0 5" costs 5 WOOD_1 and "level 1 2" costs 2 IRON_1.
        content_.Write("cards/upgrade/steps.txt",
                       "rank 0 5\nlevel 1 2\nlevel 1 3\nrank 2 1\nlevel 1 4\nconvert 2 9\nconvert 0 10 3 1 3");
        ResourcesCache::LoadAllTextAssets();
    }

    // Declared before the app, which gets its path: members are built in this order and destroyed
    // in reverse, so the folder outlasts the app.
    const Engine::TemporaryFolder content_;
    Engine::App app_{{.contentFolder = content_.Path()}};
    Engine::CapturedLog log_;
};

TEST_F(FuseEvolveCardLibraryTest, KnowsEachCardOfTheConfiguration) {
    const FuseEvolveCardLibrary library(ReadConfiguration(), ReadMaterials());
    // Building the library looks up the upgrade files. The one that is missing leaves a null
    // pointer in the archer's descriptor, and the card itself is still known.
    EXPECT_EQ(log_.Take(), "No file found in resources cache, path: cards/upgrade/none\n");

    const FuseEvolveCardDescriptor& freeze = *library.GetCardDescriptor({SPELL_FREEZE, RARE});
    const FuseEvolveCardDescriptor& common = *library.GetCardDescriptor({SPELL_FREEZE, COMMON});
    const FuseEvolveCardDescriptor& archer = *library.GetCardDescriptor({TOWER_ARCHER, COMMON});
    EXPECT_EQ(library.GetCardDescriptor({SPELL_FREEZE, EPIC}), nullptr);
    EXPECT_EQ(freeze.LogName(), "SPELL_FREEZE_RARE");
    EXPECT_EQ(&freeze.base, library.GetCardBaseDescriptor(SPELL_FREEZE));
    EXPECT_EQ(freeze.base.domain, AffinityDomain::Moon);
    EXPECT_EQ(freeze.upgradeFile, common.upgradeFile);
    EXPECT_EQ(archer.upgradeFile, nullptr);

    EXPECT_THAT(library.GetCardRarities(SPELL_FREEZE), ElementsAre(RARE, COMMON));
    EXPECT_THAT(library.GetCardsOfRarity(COMMON), ElementsAre(&common, &archer));
    // The archer's entry names no group, yet it is found among the towers.
    EXPECT_THAT(library.GetCardBaseIds(CardGroup::TOWER), ElementsAre(TOWER_ARCHER));
}

TEST_F(FuseEvolveCardLibraryTest, AddsUpThePriceOfUpgrades) {
    const FuseEvolveCardLibrary library(ReadConfiguration(), ReadMaterials());
    const FuseEvolveCardDescriptor& freeze = *library.GetCardDescriptor({SPELL_FREEZE, RARE});
    const FuseEvolveCardDescriptor& archer = *library.GetCardDescriptor({TOWER_ARCHER, COMMON});
    // Drops the message about the missing file, so that the later checks see only what the cost
    // methods log.
    log_.Take();

    const FuseEvolveUpgradeCost total = freeze.GetTotalUpgradeCost();
    // IRON_1 is 2 + 3 + 4 = 9 from the three level lines, WOOD_1 and CLAY_1 come from the rank
    // lines. The gold is 9 * 10 + 5 * 1 + 1 * 0 = 95. The convert lines don't count.
    EXPECT_THAT(total.materials,
                ElementsAre(MaterialAmount{IRON_1, 9}, MaterialAmount{WOOD_1, 5}, MaterialAmount{CLAY_1, 1}));
    EXPECT_EQ(total.gold, 95);
    const FuseEvolveUpgradeCost firstRank = freeze.GetRank1To2UpgradeCost().value();
    // Covers the first rank line and the levels up to the next one: 5 WOOD_1 and 2 + 3 = 5 IRON_1.
    EXPECT_THAT(firstRank.materials, ElementsAre(MaterialAmount{IRON_1, 5}, MaterialAmount{WOOD_1, 5}));
    EXPECT_EQ(log_.Take(), "");

    // Only the last convert line shows in the result, without the 9 CLAY_1 of the line before. Its
    // pair 3 1 is logged and skipped, as the palette ends at index 2, and the single 3 at the end
    // has no amount and is ignored.
    EXPECT_THAT(freeze.GetConversionMaterials(), ElementsAre(MaterialAmount{WOOD_1, 10}));
    EXPECT_EQ(log_.Take(), "base SPELL_FREEZE rarity RARE, index 3 out of bounds\n");

    EXPECT_THAT(archer.GetTotalUpgradeCost().materials, IsEmpty());
    EXPECT_FALSE(archer.GetRank1To2UpgradeCost());
}

}  // namespace
}  // namespace Qarn
