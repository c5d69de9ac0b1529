/*
 * Checks by a table which rewards a battle result earns, from the stars won now, the stars held
 * before and the difficulty rating.
 */
#include "battle/states/BattleResultController.h"

#include <gtest/gtest.h>

namespace Qarn {
namespace {

TEST(BattleResultController, EachStarOfALevelIsRewardedOnce) {
    const RewardItem gold{RewardItemType::GOLD, 30, {}}, gems{RewardItemType::GEMS, 2, {}},
        energy{RewardItemType::ENERGY, 5, {}};
    const auto prize = [](NestPrizeId id) { return RewardItem{RewardItemType::NEST_PRIZE, 1, id}; };
    const RewardItemList all{gold, gems, energy};
    // The reward at index i is earned if oldStars <= i < stars: 3 stars after 1 reach the indexes
    // 1 and 2, and a list of only gold and gems then yields just the gems. With 3 old stars, a win
    // of at least one star gives a replay prize instead, whose threshold must be exceeded: 1000
    // still gives REPLAY_0, 1001 gives REPLAY_1000.
    const struct {
        std::int32_t stars, oldStars, difficultyRating;
        RewardItemList levelRewards, earned;
    } cases[] = {
        {0, 0, 400, all, {}},
        {0, 3, 400, all, {}},
        {1, 0, 400, all, {gold}},
        {2, 0, 400, all, {gold, gems}},
        {3, 0, 400, all, all},
        {3, 2, 400, all, {energy}},
        {2, 2, 400, all, {}},
        {1, 2, 400, all, {}},
        {3, 1, 400, {gold, gems}, {gems}},
        {3, 2, 400, {gold}, {}},
        {1, 3, 400, all, {prize(NestPrizeId::REPLAY_0)}},
        {3, 3, 1000, {}, {prize(NestPrizeId::REPLAY_0)}},
        {3, 3, 1001, all, {prize(NestPrizeId::REPLAY_1000)}},
        {3, 3, 2500, all, {prize(NestPrizeId::REPLAY_2000)}},
        {3, 3, 4000, all, {prize(NestPrizeId::REPLAY_3000)}},
        {3, 3, 9000, all, {prize(NestPrizeId::REPLAY_4000)}},
    };
    for (const auto& [stars, oldStars, difficultyRating, levelRewards, earned] : cases) {
        EXPECT_EQ(BattleResultController::GenerateEarnedRewards(levelRewards, stars, oldStars, difficultyRating),
                  earned)
            << stars << " stars after " << oldStars << " at " << difficultyRating;
    }
}

}  // namespace
}  // namespace Qarn
