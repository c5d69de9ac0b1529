/*
 * Checks the cards that the generator makes from a configured table. The fixture sets up three
 * bases with four entries of base and rarity, and the first test compares the identifiers of the
 * generated cards with these entries. The second looks at the placeholder card, which has no score
 * and no upgrade materials.
 */
#include "cards/library/CardsGenerator.h"

#include <gmock/gmock.h>

#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum CardBaseId;
using CardRarity::COMMON, CardRarity::RARE;
using testing::ElementsAre;

class CardsGeneratorTest : public SaveTest {
protected:
    CardsGeneratorTest() {
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "SPELL_FREEZE": {"BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL"},
                             "DescriptorInfos": [{"Rarity": "RARE"}]},
            "SPELL_FLARE": {"BaseDescriptor": {"BaseId": "SPELL_FLARE", "Group": "SPELL"},
                            "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "RARE"}]},
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
    }

    static std::vector<FuseEvolveCardIdent> IdentsOf(const std::vector<Card>& cards) {
        std::vector<FuseEvolveCardIdent> idents;
        for (const Card& card : cards) idents.push_back(card.CardDescriptor().Ident());
        return idents;
    }
};

TEST_F(CardsGeneratorTest, CreatesEachCard) {
    const FuseEvolveCardIdent archer{TOWER_ARCHER, COMMON}, freeze{SPELL_FREEZE, RARE},
        commonFlare{SPELL_FLARE, COMMON}, rareFlare{SPELL_FLARE, RARE};
    // The archer comes first although the table lists it last, so the result doesn't follow the
    // order of the table.
    EXPECT_THAT(IdentsOf(CardsGenerator::GenerateAllCards()), ElementsAre(archer, freeze, commonFlare, rareFlare));
    // Asking for 9 cards gives only 2, one for each spell base. A base isn't repeated to reach the
    // count, and the flare may come in either of its rarities.
    EXPECT_THAT(IdentsOf(CardsGenerator::GenerateRandomCards(CardGroup::SPELL, 9)),
                ElementsAre(freeze, testing::AnyOf(commonFlare, rareFlare)));
    EXPECT_EQ(CardsGenerator::GenerateRandomCards(CardGroup::SPELL, 1).size(), 1u);
}

TEST_F(CardsGeneratorTest, HasAPlaceholder) {
    const Card& empty = CardsGenerator::GetEmptyCard();
    EXPECT_TRUE(empty.IsEmptyCard());
    EXPECT_EQ(empty.Score(), 0);
    EXPECT_TRUE(empty.GetUpgradeCost().materials.empty());
}

}  // namespace
}  // namespace Qarn
