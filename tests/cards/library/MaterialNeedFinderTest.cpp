/*
 * Checks which owned cards are reported as lacking a material for their next level, and in which
 * order. The upgrade steps and spell scores come from files in a temporary folder, the cards from
 * a configuration built in the fixture. The test then puts cards and materials into the save and
 * asks for one material at a time.
 */
#include "cards/library/MaterialNeedFinder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "data/rowformat/ResourcesCache.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using enum CardBaseId;
using enum MaterialId;

struct SpellFiles {
    SpellFiles() {
        // For a card at level 1 the middle line counts. It names WOOD_1 twice, which makes 3 + 2 =
        // 5, and 2 IRON_1.
        content.Write("cards/upgrade/steps.txt", "rank\nlevel 0 3 1 2 0 2\nlevel");
        for (const auto& [file, score] : {std::pair{"weak", "100"}, {"strong", "500"}}) {
            const std::string path = std::string("cards/spell/") + file;
            content.Write(path + ".txt", std::string("score ") + score);
            for (const char* rarity : {"_1", "_4"}) {
                for (const char* part : {"", "_1_min", "_1_max"}) content.Write(path + rarity + part + ".txt", "");
            }
        }
    }

    Engine::TemporaryFolder content;
};

// SpellFiles has to be the first base: its constructor writes the files before SaveTest gets the
// folder's path, and the folder is removed only after SaveTest is gone.
class MaterialNeedFinderTest : SpellFiles, public SaveTest {
protected:
    MaterialNeedFinderTest() : SaveTest({.contentFolder = content.Path()}) {
        ResourcesCache::LoadAllTextAssets();
        std::string bases;
        for (const auto& [id, file] :
             {std::pair{"SPELL_FREEZE", "weak"}, {"SPELL_FLARE", "strong"}, {"SPELL_RALLY", "strong"}}) {
            bases += fmt::format(R"({}"{}": {{"BaseDescriptor": {{"BaseId": "{}", "Group": "SPELL", "File": "{}"}},
                                              "UpgradeMaterialPalette": ["WOOD_1", "IRON_1"],
                                              "DescriptorInfos": [{{"Rarity": "COMMON", "UpgradeFile": "steps"}},
                                                                  {{"Rarity": "EPIC", "UpgradeFile": "steps"}}]}})",
                                 bases.empty() ? "" : ",", id, id, file);
        }
        // In a format string, doubled braces stand for one brace, so the inner {{{}}} puts the
        // joined bases between a pair of braces.
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, fmt::format(R"({{"CardBases": {{{}}}}})", bases));
    }

    // Adds the card to the save and returns its address there. The test compares these addresses,
    // so cards must stay in place when more are added.
    static const Card* Find(CardBaseId id, CardRarity rarity, std::int32_t level = 1) {
        FuseEvolveCardSaveData& cards = Document().GetFuseEvolveCardSaveData();
        cards.AddFuseEvolveCard(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({id, rarity}));
        Card& card = cards.GetLumpByCardId({id, rarity})->GetCard();
        card.SetLevel(level);
        return &card;
    }
};

TEST_F(MaterialNeedFinderTest, FindsTheRarestAndStrongestCardsFirst) {
    const Card* common = Find(SPELL_FLARE, CardRarity::COMMON);
    const Card* weak = Find(SPELL_FREEZE, CardRarity::EPIC);
    const Card* strong = Find(SPELL_FLARE, CardRarity::EPIC);
    Find(SPELL_RALLY, CardRarity::EPIC, 2);  // has reached the last level
    Document().AddMaterial(WOOD_1, 4);
    Document().AddMaterial(IRON_1, 2);
    // 4 WOOD_1 are fewer than the 5 needed, though enough for each of the two entries alone.
    // Rarity counts before score: the common flare has the score 500 and still comes after the
    // epic freeze with 100.
    EXPECT_THAT(MaterialNeedFinder::GetCardsNeedMaterial(WOOD_1), testing::ElementsAre(strong, weak, common));
    EXPECT_THAT(MaterialNeedFinder::GetCardsNeedMaterial(IRON_1), testing::IsEmpty());
    // The fifth WOOD_1 covers the whole step, so no card is left.
    Document().AddMaterial(WOOD_1, 1);
    EXPECT_THAT(MaterialNeedFinder::GetCardsNeedMaterial(WOOD_1), testing::IsEmpty());
}

}  // namespace
}  // namespace Qarn
