/*
 * Checks the hints that steer the computer's choices in versus battles, and the clusters of points
 * it can aim at. Hints are gathered from several rows into one object, and a bad word is logged
 * without spoiling the rest.
 */
#include "combat/VersusAIHints.h"

#include <gmock/gmock.h>

#include "battle/autoplay/VersusAICluster.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

TEST(VersusAIHints, SeveralRowsAddUp) {
    Engine::CapturedLog log;
    VersusAIHints hints;
    // A list of factions can have any length, so a semicolon has to end it before the next
    // keyword.
    hints.Parse(Row("versus_ai_hints cluster predict 0.5 target_allegiance defender factions mino undead ; spam"));
    hints.Parse(Row("versus_ai_hints tower_upgrade_factors 1 0.5 ; rfactor 2"));
    EXPECT_TRUE(hints.HasFlag(VersusAIMask::CLUSTER));
    EXPECT_TRUE(hints.HasFlag(VersusAIMask::SPAM));
    EXPECT_FALSE(hints.HasFlag(VersusAIMask::SUPPORT));
    EXPECT_EQ(hints.predictFactor, 0.5f);
    EXPECT_EQ(hints.targetAllegiance, Allegiance::DEFENDER);
    EXPECT_EQ(hints.factionMask, FactionTypeMask::MINO | FactionTypeMask::UNDEAD);
    EXPECT_EQ(*hints.towerUpgradeFactors->Find(1), 0.5f);
    EXPECT_EQ(hints.rFactor, 2);
    EXPECT_EQ(log.Take(), "");

    hints.Parse(Row("versus_ai_hints foo sniper factions bee"));
    // The unknown word in front is skipped alone.
    EXPECT_TRUE(hints.HasFlag(VersusAIMask::SNIPER));
    EXPECT_EQ(log.Take(), "Invalid Keyword for VersusAiHints data: foo \nFACTIONS_KEY params has no separator (;)\n");
}

TEST(VersusAICluster, PointsJoinTheFirstClusterThatIsNear) {
    const Engine::Vec2 points[] = {{0, 0}, {10, 0}, {100, 0}};
    const auto clusters = VersusAIClusterUtils::GenerateClustersFromPoints(points, 20);
    ASSERT_EQ(clusters.size(), 2u);
    // The center is the mean of the points, (0 + 10) / 2 = 5. The third point is 95 away from it,
    // beyond the 20 allowed, and gets its own cluster.
    EXPECT_EQ(VersusAIClusterUtils::GetLargestCluster(clusters).center, Engine::Vec2(5, 0));
    // Without clusters, the result is an empty one.
    EXPECT_EQ(VersusAIClusterUtils::GetLargestCluster({}).count, 0);
}

}  // namespace
}  // namespace Qarn
