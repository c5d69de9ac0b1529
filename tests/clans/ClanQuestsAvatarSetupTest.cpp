#include "clans/ClanQuestsAvatarSetup.h"

#include <gtest/gtest.h>

#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class ClanQuestsAvatarSetupTest : public SaveTest {};

// The text comes from another player's device, perhaps with a newer version of the game.
TEST_F(ClanQuestsAvatarSetupTest, ReadsWhatItKnows) {
    Engine::CapturedLog log;
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {"SWORD_HALBERD": {
        "BaseDescriptor": {"BaseId": "SWORD_HALBERD"}, "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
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
    const ClanQuestsAvatarSetup setup(cases[2].text);
    EXPECT_EQ((*setup.GetAvatarSetup().Find(EquipmentSlot::WEAPON))->Level(), 3);
}

}  // namespace
}  // namespace Qarn
