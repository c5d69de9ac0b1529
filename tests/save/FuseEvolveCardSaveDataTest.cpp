/*
 * Checks how the player's cards are loaded, saved, collected, upgraded and converted. The fixture
 * configures two cards, an archer with a material palette and a freeze spell without one, and Add
 * puts them into the current document as a reward would. Card names outside this configuration
 * stand for content that the game doesn't know but must not lose. The tests look at the results
 * through the card data itself, the player's log, the currencies and the materials.
 */
#include "save/FuseEvolveCardSaveData.h"

#include <gmock/gmock.h>

#include <string>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "data/ResourcesPaths.h"
#include "data/rowformat/ResourcesCache.h"
#include "shell/GlobalNotifier.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum CardBaseId;
using CardRarity::COMMON;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr FuseEvolveCardIdent Archer{TOWER_ARCHER, COMMON}, Freeze{SPELL_FREEZE, COMMON};

class FuseEvolveCardSaveDataTest : public SaveTest {
protected:
    FuseEvolveCardSaveDataTest() {
        // Both cards below name the upgrade file "common", so the upgrade tables are loaded along
        // with them.
        ResourcesCache::LoadAllTextAssets(Constants::ResourcesPaths::CARDS_UPGRADE);
        Configure(
            Configuration::CARD_CONVERSION_REWARDS_DATA_FILE,
            R"({"RewardItemsMap": {"COMMON": {"RewardItemList": {"RewardItems": [{"Type": "GEMS", "Count": 5}]}}}})");
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {
                "BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                "DescriptorInfos": [{"Rarity": "COMMON", "UpgradeFile": "common"}],
                "UpgradeMaterialPalette": ["WOOD_1", "WOOD_2", "WOOD_3", "IRON_1", "IRON_2", "IRON_3"]},
            "SPELL_FREEZE": {
                "BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL"},
                "DescriptorInfos": [{"Rarity": "COMMON", "UpgradeFile": "common"}]}}})");
    }

    // The first call for a card creates its lump, and the following ones raise its Dups.
    void Add(const FuseEvolveCardIdent& card, int count = 1) {
        for (int i = 0; i < count; ++i) {
            cards_.AddFuseEvolveCard(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(card));
        }
    }

    FuseEvolveCardSaveData& cards_ = Document().GetFuseEvolveCardSaveData();
};

TEST_F(FuseEvolveCardSaveDataTest, KeepsCardsThatOnlyNewerVersionsKnow) {
    // The text is compared as a whole after Save, so its keys stand in the order in which Save
    // writes them. It holds an unknown card, a known card of an unknown rarity, and a deck of
    // unknown name whose entry isn't even a card.
    const char* text =
        R"({"CardLumps":[{"Base":"TOWER_ARCHER","Rarity":"COMMON","Rank":2,"Level":3,"Dups":4,"Converts":1,"IsNew":true},)"
        R"({"Base":"TOWER_LASER","Rarity":"COMMON","Rank":1,"Power":9},{"Base":"SPELL_FREEZE","Rarity":"SHINY"}],)"
        R"("VideoAdSlot":true,"VideoAdSlotCard":{"Base":"TOWER_LASER","Rarity":"COMMON"},)"
        R"("BattleDecks":{"Neutral":[{"Base":"TOWER_LASER","Rarity":"COMMON"},{"Base":"TOWER_ARCHER","Rarity":"COMMON"}],)"
        R"("Comet":[5]},"CurrentBattleDeckIndex":"Moon","UnconvertedCardIdents":[{"Base":"TOWER_ARCHER","Rarity":"COMMON"}],)"
        R"("IsMultipleBattleDecksEnabled":true})";
    cards_.Load(ParseJson(text));
    EXPECT_EQ(PrintJson(cards_.Save()), text);
    // Of the three lumps, one is usable. The other two are kept for saving but don't show up among
    // the cards or in the deck.
    EXPECT_THAT(cards_.GetAllCards(), ElementsAre(&cards_.GetLumpByCardId(Archer)->GetCard()));
    EXPECT_EQ(cards_.GetBattleDeckCards(BattleDeckIndex::Neutral), cards_.GetAllCards());
    EXPECT_EQ(cards_.GetLumpByCardId(Archer)->GetCard().Level(), 3);
    // The index is accepted although the document has no deck of that name.
    EXPECT_EQ(cards_.CurrentBattleDeckIndex(), BattleDeckIndex::Moon);
}

TEST_F(FuseEvolveCardSaveDataTest, LoadsTheDeckOfOlderSaves) {
    // Older saves have a single list of cards instead of named decks. It becomes the Neutral deck,
    // and the index falls back to Neutral as well.
    cards_.Load(ParseJson(R"({"BattleDeckCardIdents": [{"Base": "TOWER_ARCHER", "Rarity": "COMMON"}],
                              "CurrentBattleDeckIndex": "Autoplay"})"));
    EXPECT_EQ(cards_.CurrentBattleDeckIndex(), BattleDeckIndex::Neutral);
    EXPECT_EQ(PrintJson(cards_.Save()["BattleDecks"]), R"({"Neutral":[{"Base":"TOWER_ARCHER","Rarity":"COMMON"}]})");
}

TEST_F(FuseEvolveCardSaveDataTest, ACardThatThePlayerOwnsBecomesADuplicate) {
    Add(Archer, 3);
    Add(Freeze);
    // Four cards were added, but the event is sent for new ones and not for duplicates: once for
    // Archer, once for Freeze.
    EXPECT_EQ(GlobalNotifier::Instance().GetEventCount("CardCountChangedEvent"), 2);
    EXPECT_EQ(cards_.GetLumpByCardId(Archer)->GetCard().Dups(), 2);
    EXPECT_EQ(cards_.CountLumpsReveal(), 2);
    // A card is listed once for each duplicate, so two Dups give two entries.
    EXPECT_THAT(cards_.FindDuplicateCard(), ElementsAre(Archer, Archer));

    std::vector<std::string> log;
    for (const PlayerLogEntry& entry : Document().GetPlayerLogEntries()) {
        // The amount is the number of duplicates after the card was added, so the three archers
        // log 0, 1 and 2.
        log.push_back(entry.command + ' ' + entry.target1 + ' ' + std::to_string(entry.amount));
    }
    EXPECT_THAT(log, ElementsAre("CardFound TOWER_ARCHER_COMMON 0", "CardDuplicate TOWER_ARCHER_COMMON 1",
                                 "CardDuplicate TOWER_ARCHER_COMMON 2", "CardFound SPELL_FREEZE_COMMON 0"));
}

TEST_F(FuseEvolveCardSaveDataTest, UpgradesCostWhatTheCardSays) {
    Add(Archer);
    // This refers to the card within the lump, so the loop sees each upgrade. Cost and isLastLevel
    // must be read before UpgradeLump, which moves the card on.
    const Card& card = cards_.GetLumpByCardId(Archer)->GetCard();
    int levels = 0, ranks = 0;
    while (!card.IsMaxed()) {
        const FuseEvolveUpgradeCost cost = card.GetUpgradeCost();
        const bool isLastLevel = card.IsEvolvePossible();
        // Each pass uses up exactly what it was given, so the player has none of these materials
        // here. A step that costs no materials is left out, as it could succeed.
        if (!cost.materials.empty()) {
            EXPECT_FALSE(cards_.UpgradeLump(Archer).upgradeSuccess) << "without materials";
        }
        for (const MaterialAmount& material : cost.materials) Document().AddMaterial(material.id, material.count);
        // The materials are there now, so a rank-up depends on the level alone.
        EXPECT_EQ(cards_.CanRankUpLump(Archer), isLastLevel);

        const LumpUpgradeResult result = cards_.UpgradeLump(Archer);
        ASSERT_TRUE(result.upgradeSuccess);
        EXPECT_EQ(result.upgradeType, isLastLevel ? LumpUpgradeType::Evolve : LumpUpgradeType::Fuse);
        // The condition picks which of the two counters is raised.
        ++(isLastLevel ? ranks : levels);
        for (const MaterialAmount& material : cost.materials) EXPECT_EQ(Document().GetMaterial(material.id), 0);
    }
    // A new card starts at rank 1, so each evolve adds to that.
    EXPECT_EQ(card.Rank(), ranks + 1);
    EXPECT_GT(levels, ranks);
    EXPECT_FALSE(cards_.UpgradeLump(Archer).upgradeSuccess) << "beyond the last rank";
}

TEST_F(FuseEvolveCardSaveDataTest, EachDuplicateIsConvertedOnce) {
    Add(Archer, 3);
    Add(Freeze);
    for (int popup = 0; popup < 2; ++popup) cards_.AddUnconvertedCardIdents(cards_.FindDuplicateCard());
    // Two duplicates were found by both popups, which makes four entries. The list may thus name
    // more duplicates than the card has.
    EXPECT_THAT(cards_.GetUnconvertedCardIdents(), ElementsAre(Archer, Archer, Archer, Archer));
    // The conversion pays for the two real duplicates: 2 * 5 = 10 gems, where four entries would
    // have given 20.
    EXPECT_THAT(cards_.ConvertUnconvertedCards(),
                ElementsAre(RewardItem{RewardItemType::MATERIAL, 60, MaterialId::WOOD_1},
                            RewardItem{RewardItemType::GEMS, 10, {}}));
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gems), 10);
    EXPECT_THAT(cards_.GetUnconvertedCardIdents(), IsEmpty());
    EXPECT_THAT(cards_.FindDuplicateCard(), IsEmpty());
}

}  // namespace
}  // namespace Qarn
