/*
 * Checks how a text describing a player's equipment becomes cards. A small upgrade table and one
 * card definition are put in place first, then each text is parsed and either its number of cards
 * or the resulting rank and level is compared. Entries that can't be read are dropped, and numbers
 * out of range are pulled back into it.
 */
#include "clans/ClanQuestsAvatarSetup.h"

#include <gtest/gtest.h>

#include <tuple>
#include <utility>

#include "data/rowformat/ResourcesCache.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

struct UpgradeFile {
    UpgradeFile() { content.Write("cards/upgrade/steps.txt", "rank\nlevel\nrank\nlevel\nlevel\nlevel"); }
    Engine::TemporaryFolder content;
};

// UpgradeFile must stay the first base: it writes the table before SaveTest receives the folder's
// path.
class ClanQuestsAvatarSetupTest : UpgradeFile, public SaveTest {
protected:
    ClanQuestsAvatarSetupTest() : SaveTest({.contentFolder = content.Path()}) { ResourcesCache::LoadAllTextAssets(); }
};

// The text comes from another player's device, perhaps with a newer version of the game.
TEST_F(ClanQuestsAvatarSetupTest, ReadsWhatItKnows) {
    Engine::CapturedLog log;
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {"SWORD_HALBERD": {
        "BaseDescriptor": {"BaseId": "SWORD_HALBERD"}, 
        "DescriptorInfos": [{"Rarity": "COMMON", "UpgradeFile": "steps"}]}}})");
    // The second number is only a claim about the count: 2000000000 with one entry behind it still
    // gives one card.
    const struct {
        const char* text;
        int cards;
    } cases[] = {
        {"", 0},
        {"1 0", 0},
        {"1 1 weapon 50200 1 2 3 4", 1},
        {"1 2 hat 50200 1 1 1 0 weapon 50200 1 1 1 0", 1},
        {"1 2 boots -7 1 1 1 0 weapon 50200 1 1 1 0", 1},
        {"1 2000000000 weapon 50200 1 1 1 0", 1},
        {"1 1 weapon 50200 1 1", 0},
        {"2 1 weapon 50200 1 2 3 4", 0},
    };
    for (const auto& [text, cards] : cases) {
        EXPECT_EQ(ClanQuestsAvatarSetup(text).GetAvatarSetup().Size(), static_cast<std::size_t>(cards)) << text;
    }

    // Rank limits level: rank 1 with level 3 becomes 1 and 1, while huge numbers end at 2 and 3.
    for (const auto& [text, rank, level] : {std::tuple{"1 1 weapon 50200 1 2 3 4", 2, 3},
                                            {"1 1 weapon 50200 1 1 3 4", 1, 1},
                                            {"1 1 weapon 50200 1 2000000000 2000000000 4", 2, 3},
                                            {"1 1 weapon 50200 1 -5 0 -1", 1, 1}}) {
        const ClanQuestsAvatarSetup setup(text);
        const Card& card = **setup.GetAvatarSetup().Find(EquipmentSlot::WEAPON);
        EXPECT_EQ(std::pair(card.Rank(), card.Level()), std::pair(rank, level)) << text;
    }
}

}  // namespace
}  // namespace Qarn
