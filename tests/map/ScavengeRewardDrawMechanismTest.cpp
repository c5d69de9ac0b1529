/*
 * Checks how a tree of weighted rewards is flattened into a list of chances, and how found rewards
 * are gathered into a list. In both, rewards of the same kind are combined, and materials count as
 * the same kind just if their ids match.
 */
#include "map/ScavengeRewardDrawMechanism.h"

#include <gmock/gmock.h>

#include "data/json/JsonText.h"

namespace Qarn {
namespace {

using Type = RewardItemType;

// The weights at the root add up to 3 + 1 + 4 = 8. Gold has 3/8 directly and 4/8 * 1/4 in the
// branch, together 0.5, and its counts add up to 150. WOOD_2 has 4/8 * 2/4 = 0.25. A leaf without
// a type is gold, and one without a count gives 1. These fractions are exact in binary, so they
// can be compared without a tolerance.
TEST(ScavengeRewardDrawMechanism, AddsUpTheChancesOfEqualRewards) {
    GameConfigs::LibRewardItemBranch tree;
    tree.Load(ParseJson(R"({
        "Leaves": [{"Weight": 3, "Data": {"Count": 100}}, {"Weight": 1, "Data": {"Type": "GEMS", "Count": 5}}],
        "Branches": [{"Weight": 4, "Leaves": [
            {"Weight": 1, "Data": {"Count": 50}},
            {"Weight": 1, "Data": {"Type": "MATERIAL", "Params": {"MaterialId": "WOOD_1"}}},
            {"Weight": 2, "Data": {"Type": "MATERIAL", "Params": {"MaterialId": "WOOD_2"}}}]}]})"));
    const auto is = [](double probability, const RewardItem& item) {
        return testing::AllOf(testing::Field(&UnrollItemDouble::probability, probability),
                              testing::Field(&UnrollItemDouble::item, item));
    };
    EXPECT_THAT(
        ScavengeRewardDrawMechanism::UnrollCollapseSortRewards(tree),
        testing::ElementsAre(is(0.5, {Type::GOLD, 150, {}}), is(0.25, {Type::MATERIAL, 1, MaterialId::WOOD_2}),
                             is(0.125, {Type::GEMS, 5, {}}), is(0.125, {Type::MATERIAL, 1, MaterialId::WOOD_1})));
}

TEST(ScavengeRewardDrawMechanism, AddsUpEqualFinds) {
    const RewardItem wood = {Type::MATERIAL, 10, MaterialId::WOOD_1}, other = {Type::MATERIAL, 10, MaterialId::WOOD_2};
    RewardItemList found;
    // The second find of WOOD_1 raises the count of the first entry to 20, which keeps its place
    // before WOOD_2.
    for (const RewardItem& item : {wood, other, wood}) ScavengeRewardDrawMechanism::AddUp(found, item);
    EXPECT_THAT(found, testing::ElementsAre(RewardItem{Type::MATERIAL, 20, MaterialId::WOOD_1}, other));
}

}  // namespace
}  // namespace Qarn
