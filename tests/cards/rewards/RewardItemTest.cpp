#include "cards/rewards/RewardItem.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using Type = RewardItemType;

RewardItemList Read(const std::string& text) {
    Row row(text);
    RowReader words(row);
    return ReadRewards(words);
}

TEST(RewardItem, IsReadFromRows) {
    const Engine::App app;
    Engine::CapturedLog log;
    EXPECT_THAT(
        Read("reward gold 250 none card 10100 0 card_level 3 chest 10000 nest replay_1000 1 material horseshoe_2 4"),
        testing::ElementsAre(
            RewardItem{Type::GOLD, 250, {}},
            RewardItem{Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::UNDEFINED}},
            RewardItem{Type::CHEST, 1, ChestId::DAILY}, RewardItem{Type::NEST_PRIZE, 1, NestPrizeId::REPLAY_1000},
            RewardItem{Type::MATERIAL, 4, MaterialId::HORSESHOE_2}));
    EXPECT_EQ(log.Take(), "");

    EXPECT_THAT(Read("reward silver gold 10 card 7 2 chest 10 nest replay 1 energy"),
                testing::ElementsAre(RewardItem{Type::GOLD, 10, {}}, RewardItem{Type::ENERGY, 0, {}}));
    EXPECT_EQ(log.Take(),
              "Not supported key for rewards: silver\nThere is no card 7 of rarity UNCOMMON\nThere is no chest 10\n"
              "There is no reward replay of type NEST_PRIZE\nZothgridFileParser: int param index out of bounds\n");
}

}  // namespace
}  // namespace Qarn
