/*
 * Checks how rewards are drawn from a weighted tree and how a gold sprite is chosen for an amount,
 * with both tables read from JSON written in the tests.
 */
#include "config/LibRewardsData.h"

#include <gmock/gmock.h>

#include <map>

#include "data/json/JsonText.h"
#include "engine/App.h"
#include "support/CapturedLog.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibRewardItemBranch, DrawsByWeightAtEachLevelOfTheTree) {
    const Engine::App app;
    LibRewardItemBranch tree;
    tree.Load(ParseJson(R"({
        "Leaves": [{"Weight": 3, "Data": {"Count": 1}}, {"Weight": 0, "Data": {"Count": 2}}],
        "Branches": [{"Weight": 1, "Branches": [
            {"Weight": 1, "Leaves": [{"Weight": 1, "Data": {"Count": 3}}, {"Weight": 1, "Data": {"Count": 4}}]}]}]})"));
    Engine::Random random(1);
    std::map<int, int> draws;
    for (int i = 0; i < 8000; ++i) ++draws[tree.Instantiate(random)->count];
    // The root weighs 3 + 0 + 1 = 4, so its first leaf gets 3/4 of the 8000 draws, or 6000. The
    // other 2000 go down the branch and split evenly between the counts 3 and 4.
    EXPECT_NEAR(draws[1], 6000, 200);
    EXPECT_EQ(draws[2], 0);
    EXPECT_NEAR(draws[3], 1000, 200);
    EXPECT_NEAR(draws[4], 1000, 200);

    Engine::CapturedLog log;
    EXPECT_EQ(LibRewardItemBranch().Instantiate(random), nullptr);
    EXPECT_EQ(log.Take(), "Total weight of LibBranch instance is zero.\n");
}

// The thresholds are out of order, so the answer can't depend on their place in the list. 50
// reaches none of them and gets the sprite of the smallest.
TEST(LibGoldSpriteThreshold, FindsTheLargestThresholdThatIsReached) {
    LibGoldSpriteThreshold sprites;
    sprites.Load(ParseJson(R"({"GoldViewInfo": [{"GoldThreshold": 100, "GoldSprite": "coin"},
        {"GoldThreshold": 5000, "GoldSprite": "heap"}, {"GoldThreshold": 1000, "GoldSprite": "pile"}]})"));
    const std::pair<int, const char*> cases[] = {{50, "coin"}, {999, "coin"}, {1000, "pile"}, {7000, "heap"}};
    for (const auto& [amount, sprite] : cases) EXPECT_EQ(sprites.GetGoldViewSprite(amount).goldSprite, sprite);
}

}  // namespace
}  // namespace Qarn::GameConfigs
