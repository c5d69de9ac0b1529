/*
 * Takes one spell card through its levels, ranks and duplicates, and checks the upgrade costs and
 * the stats that result. Costs come from the upgrade rows of the fixture and need no content,
 * while scores and stats come from text files that must be loaded before they are asked for. The
 * card keeps computed stats, so the tests also check when these are renewed.
 */
#include "cards/Card.h"

#include <gmock/gmock.h>

#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "spells/SpellType.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using enum MaterialId;

// A spell with two ranks, of two levels and of one.
class CardTest : public testing::Test {
protected:
    CardTest() {
        base_.baseId = CardBaseId::SPELL_FREEZE;
        base_.group = CardGroup::SPELL;
        base_.file = "freeze";
        // The first number of a row is an index into the materials of the descriptor and the
        // second an amount: "rank 0 5" costs 5 WOOD_1 and "level 1 2" costs 2 IRON_1. Bare rows
        // have no price, and the level rows belong to the rank above them.
        ParseRows(upgrades_, "rank 0 5\nlevel 1 2\nlevel\nrank\nlevel");
    }

    FuseEvolveCardBaseDescriptor base_;
    FuseEvolveUpgradeFile upgrades_;
    // Declared last because it takes the two members above, which must exist by then. It holds a
    // pointer to upgrades_, so rows that are parsed or removed later count for it too.
    FuseEvolveCardDescriptor freeze_{base_, CardRarity::RARE, &upgrades_, {{WOOD_1, 10}, {IRON_1, 1}}};
};

TEST_F(CardTest, GoesUpLevelByLevelAndThenToTheNextRank) {
    const Engine::App app;
    Card card(freeze_);
    struct Case {
        std::int32_t rank, level;
        bool canFuse, canEvolve, isMaxed;
        std::vector<MaterialAmount> cost;
        std::int32_t gold;
    };
    for (const Case& c : {
             // The number next to a material in the descriptor is its price in gold: 2 IRON_1 cost
             // 2 * 1 = 2 and 5 WOOD_1 cost 5 * 10 = 50. A new rank starts at level 1 again.
             Case{1, 1, true, false, false, {{IRON_1, 2}}, 2},
             {1, 2, false, true, false, {{WOOD_1, 5}}, 50},
             {2, 1, false, false, true, {}, 0},
         }) {
        SCOPED_TRACE(testing::Message() << "rank " << c.rank << ", level " << c.level);
        EXPECT_EQ(card.Rank(), c.rank);
        EXPECT_EQ(card.Level(), c.level);
        EXPECT_EQ(card.IsFusePossible(), c.canFuse);
        EXPECT_EQ(card.IsEvolvePossible(), c.canEvolve);
        EXPECT_EQ(card.IsMaxed(), c.isMaxed);
        EXPECT_EQ(card.GetUpgradeCost().materials, c.cost);
        EXPECT_EQ(card.GetUpgradeCost().gold, c.gold);
        c.canFuse ? card.AddLevel() : card.AddRank();
    }
    // Ranks and levels outside the table must give a cost of 0 instead of reading past its ends.
    for (const auto& [rank, level] : {std::pair{0, 0}, {-1, 1}, {3, 1}, {1, -1}}) {
        EXPECT_EQ(Card(freeze_, rank, level).GetUpgradeCost().gold, 0) << rank << ' ' << level;
    }
}

TEST_F(CardTest, HasTheStatsOfItsLevelAndDuplicates) {
    const Engine::TemporaryFolder content;
    content.Write("cards/spell/freeze.txt", "cooldown 20\nversus_ai_hints cluster");
    content.Write("cards/spell/freeze_3.txt",
                  "dup_bonus cold target duration linear 1 score linear 5 score_x linear 10");
    content.Write("cards/spell/freeze_3_1_min.txt", "score 100\nduration 2");
    content.Write("cards/spell/freeze_3_1_max.txt", "score 190\nduration 2");
    const Engine::App app({.contentFolder = content.Path()});
    Engine::CapturedLog log;

    Card card(freeze_, 1, 1, 1);
    ResourcesCache::LoadAllTextAssets();  // the card doesn't need its files before
    // The score is multiplied first and the fixed part added after that. One duplicate at level 1
    // gives 100 * 1.1 + 5 = 115, and level 10, which reaches the max file, gives 190 * 1.1 + 5 =
    // 214. Two duplicates give 190 * 1.2 + 10 = 238.
    EXPECT_EQ(card.Score(), 115);
    card.SetLevel(10);
    EXPECT_EQ(card.Score(), 214);
    card.AddDups();
    EXPECT_EQ(card.GetSpellType()->duration, 4);
    EXPECT_EQ(card.Score(), 238);
    card.SubtractDups();
    EXPECT_EQ(card.Dups(), 1);
    EXPECT_EQ(card.Score(), 238) << "until the next change";
    card.SetLevel(1);
    EXPECT_EQ(card.Score(), 115);

    upgrades_.ranks.resize(1);
    // Rank 2 no longer exists, so the card falls back to the files of rank 1, whose score is 100
    // without duplicates.
    EXPECT_EQ(Card(freeze_, 2).Score(), 100) << "of a save from a newer version, which has more ranks";

    EXPECT_EQ(card.GetCooldown(), 20);
    EXPECT_TRUE(card.GetVersusAIHints()->HasFlag(VersusAIMask::CLUSTER));
    EXPECT_EQ(card.GetUnitType(), nullptr);
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Qarn
