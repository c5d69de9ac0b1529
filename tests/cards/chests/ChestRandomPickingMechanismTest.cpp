/*
 * Checks how a seed determines the content of a chest. The seed first selects a content class,
 * whose share is fixed within a block of seeds, and then a reward from that class by weight. The
 * tests look at the selection of classes alone, at whole draws, at the handling of repeated
 * rewards, and finally at chests from the save data, whose stored seed moves on by one for each
 * chest opened. Expected values follow from the fixture's configuration and the random generator,
 * so a change to either one alters them.
 */
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "config/LibChestsData.h"

#include <gmock/gmock.h>

#include <string>

#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Picking = ChestRandomPickingMechanism;
using enum RewardItemType;
using testing::ElementsAre;

// These have to match the amounts in the configuration below, since rewards are compared by value.
const RewardItem SmallGold{GOLD, 10, {}}, LargeGold{GOLD, 20, {}}, Gems{GEMS, 5, {}},
    Wood{MATERIAL, 3, MaterialId::WOOD_1};

class ChestRandomPickingMechanismTest : public SaveTest {
protected:
    // In a block of 10 seeds, the second class takes 2 places (1 in 5) and the third takes 4 (2 in
    // 5). The default class has no density and fills the other 4.
    ChestRandomPickingMechanismTest() {
        Configure(Configuration::NEST_PRIZES_DATA_FILE, R"({"NestPrizes": {"REPLAY_0": {"Leaves": [
            {"Weight": 1, "Data": {"Type": "GOLD", "Count": 10}},
            {"Weight": 1, "Data": {"Type": "GOLD", "Count": 20}}]}}})");
        // The daily chest has three classes, of which the last has nothing to give. In the star chest, all rewards are
        // different. The golden chest has three times the same prize.
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "ContentClassesTotalSpan": 10, "ContentClassesDefault": 0,
                "Firsts": [{"Weight": 1, "Rewards": {"RewardItems": [{"Type": "GEMS", "Count": 5}]}}],
                "ContentClasses": [
                    {"FakeWeight": 0, "Rewards": [
                        {"Weight": 3, "Rewards": {"RewardItems": [{"Type": "GOLD", "Count": 10}]}},
                        {"Weight": 1, "Rewards": {"RewardItems": [{"Type": "GOLD", "Count": 20}]}}]},
                    {"FakeWeight": 1, "Density": {"Count": 1, "Span": 5}, "Rewards": [
                        {"Weight": 1, "Rewards": {"RewardItems": [
                            {"Type": "MATERIAL", "Count": 3, "Params": {"MaterialId": "WOOD_1"}}]}},
                        {"FakeWeight": 1, "Rewards": {"RewardItems": [{"Type": "GEMS", "Count": 5}]}}]},
                    {"Density": {"Count": 2, "Span": 5}, "Rewards": []}]},
            "STAR": {"Id": "STAR", "Unique": true, "ContentClasses": [{"Rewards": [
                {"Weight": 1, "Rewards": {"RewardItems": [
                    {"Type": "NEST_PRIZE", "Params": {"NestPrizeId": "REPLAY_0"}},
                    {"Type": "NEST_PRIZE", "Params": {"NestPrizeId": "REPLAY_0"}},
                    {"Type": "GOLD", "Count": 10}]}}]}]},
            "GOLD": {"Id": "GOLD", "ContentClasses": [{"Rewards": [
                {"Weight": 1, "Rewards": {"RewardItems": [
                    {"Type": "NEST_PRIZE", "Params": {"NestPrizeId": "REPLAY_0"}},
                    {"Type": "NEST_PRIZE", "Params": {"NestPrizeId": "REPLAY_0"}},
                    {"Type": "NEST_PRIZE", "Params": {"NestPrizeId": "REPLAY_0"}}]}}]}]}}})");
    }

    // Seeds the generator and the class selection alike, as opening a saved chest does. Mind the
    // flags: GetRewards takes them in the opposite order.
    static RewardItemList Draw(ChestId id, std::int32_t seed, bool isFirstOpen = false, bool isFake = false) {
        Engine::Random random(seed);
        return Picking::GetRewards(id, isFake, isFirstOpen, random, seed);
    }
    // Returns one digit per seed, so a string of ten shows a whole block of the span.
    static std::string ClassesOfBlock(std::int32_t firstSeed) {
        const auto& chest = *GameManager::Instance()->LibraryManager()->ChestsData().GetChestData(ChestId::DAILY);
        std::string classes;
        for (std::int32_t seed = firstSeed; seed < firstSeed + 10; ++seed) {
            classes += std::to_string(Picking::SelectContentClassIndex(chest, seed));
        }
        return classes;
    }
};

TEST_F(ChestRandomPickingMechanismTest, SpreadsTheClassesOverEachBlockOfSeeds) {
    // The densities hold in each half of a block, too: 00212 and 02201 both have one 1 and two 2s.
    // Blocks differ in order, except that the one from -10 repeats the one from 0.
    for (const auto& [firstSeed, classes] : {std::pair{0, "0021202201"},
                                             {10, "0122010220"},
                                             {20, "2001222100"},
                                             {1'000'000, "0120202012"},
                                             {-10, "0021202201"}}) {
        EXPECT_EQ(ClassesOfBlock(firstSeed), classes) << "from seed " << firstSeed;
    }
}

TEST_F(ChestRandomPickingMechanismTest, GivesTheDefaultClassIfTheClassesDontFit) {
    constexpr const char* Format = R"({{"Chests": {{"DAILY": {{"Id": "DAILY", "ContentClassesDefault": 1,
        "ContentClassesTotalSpan": {}, "ContentClasses": [{{"Density": {{"Count": {}, "Span": 5}}}},
                                                          {{"Density": {{"Count": 3, "Span": 5}}}}]}}}}}})";
    // The default class doesn't count towards the span, despite its own density. Class 0 with 5 in
    // 5 needs 10 of 10 places and fits, while 6 in 5 would need 12. If the classes don't fit, or
    // the span isn't positive, the default class gets every seed.
    for (const auto& [span, count, fits] : {std::tuple{10, 5, true}, {10, 6, false}, {0, 1, false}, {-10, 1, false}}) {
        SCOPED_TRACE(testing::Message() << "span " << span << ", count " << count);
        // Has to exist before the configuration is read, because that is when the complaint is
        // logged.
        Engine::CapturedLog log;
        Configure(Configuration::CHESTS_DATA_FILE, fmt::format(Format, span, count));
        EXPECT_EQ(log.Take().empty(), fits);
        EXPECT_EQ(ClassesOfBlock(0), fits ? "0000000000" : "1111111111");
    }
}

TEST_F(ChestRandomPickingMechanismTest, GivesWhatTheSeedSays) {
    // Seeds 0, 5, 8 and 10 fall into class 0, where the weights 3 and 1 decide between small and
    // large gold. Seeds 3 and 9 fall into class 1. Seed 13 selects the class without rewards and
    // gets one from the default class instead.
    for (const auto& [seed, reward] : {std::pair{0, SmallGold},
                                       {3, Wood},
                                       {5, SmallGold},
                                       {8, LargeGold},
                                       {9, Wood},
                                       {10, LargeGold},
                                       {13, SmallGold}}) {  // of the class that has nothing
        EXPECT_THAT(Draw(ChestId::DAILY, seed), ElementsAre(reward)) << "seed " << seed;
    }
    // Seed 3 would normally give wood. A first opening draws from Firsts instead, and a fake one
    // goes by FakeWeight, which in class 1 only the gems have.
    EXPECT_THAT(Draw(ChestId::DAILY, 3, true), ElementsAre(Gems));
    EXPECT_THAT(Draw(ChestId::DAILY, 3, false, true), ElementsAre(Gems)) << "fake";
}

TEST_F(ChestRandomPickingMechanismTest, AvoidsRepetitions) {
    const RewardItem small = SmallGold, large = LargeGold;
    for (std::int32_t seed = 0; seed < 100; ++seed) {
        const RewardItemList unique = Draw(ChestId::STAR, seed);
        ASSERT_EQ(unique.size(), 3u);
        // The prize has two outcomes, so the first two rewards must be one small and one large.
        // The third is fixed at 10 gold and has to repeat one of them.
        EXPECT_NE(unique[0], unique[1]);
        EXPECT_EQ(unique[2], small) << "can't be anything else";

        const RewardItemList gold = Draw(ChestId::GOLD, seed);
        ASSERT_EQ(gold.size(), 3u);
        // This chest isn't marked as unique, yet three equal prizes are still avoided. Independent
        // draws would give three of a kind in a quarter of the chests.
        EXPECT_TRUE(std::ranges::count(gold, small) && std::ranges::count(gold, large));
    }
    // Two VIP rewards count as different even with the same values, so they are no repetition.
    // Materials are told apart by their kind as well as their count.
    EXPECT_FALSE(Picking::CheckRewardsAreEqual({VIP, 1, {}}, {VIP, 1, {}}));
    EXPECT_FALSE(Picking::CheckRewardsAreEqual(Wood, {MATERIAL, 3, MaterialId::IRON_1}));
}

TEST_F(ChestRandomPickingMechanismTest, OpensTheChestsThatThePlayerHas) {
    ChestsSaveData& chests = Document().GetChestsSaveData();
    chests.AddChest(ChestId::DAILY, 3);
    EXPECT_THAT(Picking::GetRewards(ChestId::DAILY, 0), ElementsAre());
    EXPECT_EQ(chests.GetChestCount(ChestId::DAILY), 3);

    // Read before opening, since each opened chest moves the stored seed on.
    const std::int32_t seed = chests.FindChestSaveSlot(ChestId::DAILY)->seed;
    // The first chest counts as a first opening and gives gems, but still uses up a seed. The
    // second therefore draws with seed + 1.
    EXPECT_THAT(Picking::GetRewards(ChestId::DAILY, 2), ElementsAre(Gems, Draw(ChestId::DAILY, seed + 1).at(0)));
    // Five are asked for and one is left, so there is a single reward, from seed + 2.
    EXPECT_THAT(Picking::GetRewards(ChestId::DAILY, 5), ElementsAre(Draw(ChestId::DAILY, seed + 2).at(0)));

    // The configuration doesn't say what it contains. Perhaps a later version does.
    chests.AddChest(ChestId::VIDEO, 1);
    EXPECT_THAT(Picking::GetRewards(ChestId::VIDEO, 1), ElementsAre());
    EXPECT_EQ(chests.GetChestCount(ChestId::VIDEO), 1);
}

}  // namespace
}  // namespace Qarn
