/*
 * Checks how factors for factions are read from a row and how names turn into factions. Both share
 * one rule that matters to whoever writes the data: a name that isn't known means all factions,
 * not none.
 */
#include <gtest/gtest.h>

#include "combat/FactionMultipliers.h"
#include "combat/FactionTypeUtils.h"
#include "support/Row.h"

namespace Qarn {
namespace {

TEST(FactionMultipliers, ReadsPairsOfFactionAndFactor) {
    struct Case {
        const char* row;
        // A faction that no pair names has the factor 1, and so has one whose number is missing at
        // the end of the row. A later pair replaces what "all" has set.
        float mino, undead;
    };
    for (const Case& c : {
             Case{"multipliers all 0.5 undead 2", 0.5f, 2},
             {"multipliers npc 3 none 4", 3, 3},
             {"multipliers dragon 3", 3, 3},
             {"multipliers mino 2 undead", 2, 1},
             {"factors mino 2", 1, 1},
         }) {
        const FactionMultipliers table{Row(c.row)};
        EXPECT_EQ(table[FactionType::MINO], c.mino) << c.row;
        EXPECT_EQ(table[FactionType::UNDEAD], c.undead) << c.row;
    }
}

TEST(FactionTypeUtils, UnknownNamesStandForAll) {
    EXPECT_EQ(FactionTypeUtils::GetFactionTypeById("unknown"), FactionType::ALL);
    // Names are case-sensitive, so the capital letter makes this one unknown.
    EXPECT_EQ(FactionTypeUtils::GetFactionTypeMaskForString("Mino"), FactionTypeMask::ALL);
    EXPECT_EQ(FactionTypeUtils::GetFactionTypeMaskForString("none"), FactionTypeMask::NONE);
    EXPECT_EQ(FactionTypeUtils::GetFactionTypeMaskForString("cnycat"), FactionTypeMask::CNYCAT);
}

}  // namespace
}  // namespace Qarn
