/*
 * Checks that the pair of card and rarity survives saving and loading, and that it works as a key
 * in a map.
 */
#include "cards/FuseEvolveCardIdent.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {
namespace {

TEST(FuseEvolveCardIdentTest, IsSavedByName) {
    const FuseEvolveCardIdent archer{CardBaseId::TOWER_ARCHER, CardRarity::UNIQUE};
    FuseEvolveCardIdent read;
    read.Load(archer.Save());
    EXPECT_EQ(read, archer);
    EXPECT_EQ(archer.GetLoggingString(), "(Ident: TOWER_ARCHER, Rarity: UNIQUE)");

    // Without a usable name the result is the default ident, and nothing of the archer that was
    // read before may remain.
    read.Load(ParseJson(R"({"Rarity": "5"})"));
    EXPECT_EQ(read, FuseEvolveCardIdent());
}

TEST(FuseEvolveCardIdentTest, CanBeTheKeyOfAMap) {
    Engine::OrderedMap<FuseEvolveCardIdent, int> counts;
    counts.Add({CardBaseId::UNIT_ONI, CardRarity::RARE}, 3);
    EXPECT_EQ(counts.At({CardBaseId::UNIT_ONI, CardRarity::RARE}), 3);
    // The rarity is part of the key, so the same card in another rarity isn't found.
    EXPECT_EQ(counts.Find({CardBaseId::UNIT_ONI, CardRarity::EPIC}), nullptr);
}

}  // namespace
}  // namespace Qarn
