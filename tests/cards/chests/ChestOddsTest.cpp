/*
 * Compares the odds computed for each configured chest with the frequencies of ten thousand draws.
 * It loads the real start scene and waits for its configuration, so new chests are covered without
 * changes here. The rewards drawn are tallied by value, then checked against the computed list in
 * both directions, and the featured rewards must be on that list as well.
 */
#include "cards/chests/ChestOdds.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "cards/chests/ChestRandomPickingMechanism.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

TEST(ChestOddsTest, AreThoseOfTenThousandChests) {
    constexpr int Chests = 10'000;
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
    for (const auto& [id, chest] : GameManager::Instance()->LibraryManager()->ChestsData().GetChestsMap()) {
        std::vector<ChestOdds> drawn;
        for (int seed = 0; seed < Chests; ++seed) {
            // Fixed seeds make the draws the same on every run, so the test can't fail by chance
            // now and then.
            Engine::Random random(seed);
            RewardItemList rewards = ChestRandomPickingMechanism::GetRewards(id, false, false, random, seed);
            // A chest without picks counts with its first reward alone. For the others, all
            // rewards on offer count, so chances may add up to more than 1.
            if (chest.picks == 0) rewards.resize(1);
            for (const RewardItem& reward : rewards) {
                const auto known = std::ranges::find(drawn, reward, &ChestOdds::reward);
                (known != drawn.end() ? *known : drawn.emplace_back(ChestOdds{reward})).chance += 1.0 / Chests;
            }
        }
        const std::vector<ChestOdds> odds = ChestOdds::Of(chest);
        for (const ChestOdds& item : odds) {
            const auto known = std::ranges::find(drawn, item.reward, &ChestOdds::reward);
            // About five standard deviations plus five draws. A chance of 0.25 gives 5 * 0.005 +
            // 0.0005 = 0.0255, and the constant keeps very rare rewards from failing over a few
            // draws.
            const double tolerance = 5 * std::sqrt(item.chance / Chests) + 0.0005;
            EXPECT_NEAR(known != drawn.end() ? known->chance : 0, item.chance, tolerance)
                << Engine::Enum::Name(id) << ": " << item.reward.NameKey();
        }
        // The loop above can't notice a reward that is missing from the computed odds, so this one
        // goes the other way.
        for (const ChestOdds& item : drawn) {
            EXPECT_NE(std::ranges::find(odds, item.reward, &ChestOdds::reward), odds.end())
                << Engine::Enum::Name(id) << " holds " << item.reward.NameKey() << ", too";
        }
        for (const RewardItem& featured : chest.featured) {
            EXPECT_NE(std::ranges::find(odds, featured, &ChestOdds::reward), odds.end())
                << "the shop shows " << featured.NameKey() << " for " << Engine::Enum::Name(id);
        }
    }
}

}  // namespace
}  // namespace Qarn
