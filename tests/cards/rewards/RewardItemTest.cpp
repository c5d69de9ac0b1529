/*
 * Checks the two text forms of rewards: rows of words, and JSON. Rows are read leniently: a bad
 * entry is logged and the reading goes on with the next word. JSON is strict about the type, but
 * count and parameters may be missing, and a list is saved exactly as it was loaded.
 */
#include "cards/rewards/RewardItem.h"
#include "data/rowformat/RowReader.h"

#include <gmock/gmock.h>

#include "data/json/JsonText.h"
#include "data/json/StringEnumMapper.h"
#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using Type = RewardItemType;

RewardItemList Read(const std::string& text) {
    Row row(text);
    // The reader works on the row, so the row is a named variable that lives until the rewards are
    // read.
    RowReader words(row);
    return ReadRewards(words);
}

TEST(RewardItem, IsReadFromRows) {
    const Engine::App app;
    Engine::CapturedLog log;
    // The words none and card_level 3 give no item and no message. A rarity of 0 leaves the rarity
    // open, and a table of missing materials can be given by name or by number: evolve_tier_2 and
    // 5 mean the same.
    EXPECT_THAT(
        Read("reward gold 250 none card 10100 0 card_level 3 chest 10000 nest replay_1000 1 material horseshoe_2 4 "
             "material_missing evolve_tier_2 3 material_missing 5 3"),
        testing::ElementsAre(
            RewardItem{Type::GOLD, 250, {}},
            RewardItem{Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::UNDEFINED}},
            RewardItem{Type::CHEST, 1, ChestId::DAILY}, RewardItem{Type::NEST_PRIZE, 1, NestPrizeId::REPLAY_1000},
            RewardItem{Type::MATERIAL, 4, MaterialId::HORSESHOE_2},
            RewardItem{Type::MATERIAL_MISSING, 3, MaterialMissingTableId::evolve_tier_2},
            RewardItem{Type::MATERIAL_MISSING, 3, MaterialMissingTableId::evolve_tier_2}));
    EXPECT_EQ(log.Take(), "");

    // A bad entry still uses up its own parameters, otherwise the 7 and 2 of the card would be
    // taken for keys and logged too. Energy without an amount isn't dropped: it becomes an item
    // with a count of 0, plus a message.
    EXPECT_THAT(Read("reward silver gold 10 card 7 2 chest 10 nest replay 1 energy"),
                testing::ElementsAre(RewardItem{Type::GOLD, 10, {}}, RewardItem{Type::ENERGY, 0, {}}));
    EXPECT_EQ(log.Take(),
              "Not supported key for RewardItemList parsing: silver\nThere is no card 7 of rarity UNCOMMON\n"
              "Not supported chest id 10\nFailed to get nest prize id for id string replay\n"
              "ZothgridFileParser: int param index out of bounds\n");
}

TEST(RewardItem, IsLoadedFromJsonAndSavedToIt) {
    const char* text = R"({"RewardItems":[{"Type":"GEMS","Count":1},)"
                       R"({"Type":"CARD","Count":2,"Params":{"Base":"TOWER_ARCHER","Rarity":"RARE"}},)"
                       R"({"Type":"CHEST","Count":1,"Params":{"ChestId":"DAILY"}},)"
                       R"({"Type":"MATERIAL","Count":4,"Params":{"MaterialId":"HORSESHOE_2"}},)"
                       R"({"Type":"NEST_PRIZE","Count":1,"Params":{"NestPrizeId":"REPLAY_1000"}},)"
                       R"({"Type":"SET_PRIZE","Count":1,"Params":{"SetPrizeId":"DAILY_RARE"}},)"
                       R"({"Type":"MATERIAL_MISSING","Count":3,"Params":{"MaterialMissingTableId":"evolve_tier_2"}}]})";
    RewardItemList rewards;
    rewards.Load(ParseJson(text));
    EXPECT_EQ(rewards.at(1),
              (RewardItem{Type::CARD, 2, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::RARE}}));
    // Gold, gems and the like have no identifier, so no Params are written for them.
    EXPECT_EQ(PrintJson(rewards.Save()), text);

    RewardItem chest;
    chest.Load(ParseJson(R"({"Type": "CHEST"})"));
    // Without Count the reward counts once, and without Params the chest is UNDEFINED.
    EXPECT_EQ(chest, (RewardItem{Type::CHEST, 1, ChestId::UNDEFINED}));
    EXPECT_THROW(chest.Load(ParseJson(R"({"Type": "SILVER"})")), UnknownNameError);
}

}  // namespace
}  // namespace Qarn
