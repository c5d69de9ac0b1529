/*
 * Checks what opening a chest does to the player's gold, the number of chests and the cooldown.
 * Chests without a choice go through Open, which pays at once. A chest with picks goes through
 * Show, which returns a choice without using up the chest, and then Take, which pays for the
 * chosen positions. All of it acts on the save document, which the tests fill and inspect
 * directly.
 */
#include "cards/chests/ChestOpener.h"

#include <gtest/gtest.h>

#include <cstddef>
#include <vector>

#include "network/NetworkTimeManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum ChestId;

class ChestOpenerTest : public SaveTest {
protected:
    ChestOpenerTest() {
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "Generator": {"GeneratorType": "COOLDOWN", "Cooldown": 60},
                      "ContentClasses": [{"Rewards": [{"Weight": 1, "Rewards": {"RewardItems": [{"Type": "GOLD", "Count": 7}]}}]}]},
            "GOLD": {"Id": "GOLD", "Picks": 2, "ContentClasses": [{"Rewards": [{"Weight": 1, "Rewards": {"RewardItems": [
                {"Type": "GOLD", "Count": 1}, {"Type": "GOLD", "Count": 10}, {"Type": "GOLD", "Count": 100}]}}]}]}}})");
    }
    static int Gold() { return Document().GetCurrency(CurrencyType::Gold); }
    static ChestsSaveData& Chests() { return Document().GetChestsSaveData(); }
};

TEST_F(ChestOpenerTest, GivesWhatIsInAsManyChestsAsThereAre) {
    EXPECT_TRUE(ChestOpener::Open(DAILY, 1).rewards.empty());
    Chests().AddChest(DAILY, 3);
    EXPECT_EQ(ChestOpener::Open(DAILY, 2).rewards.size(), 2);
    EXPECT_EQ(Gold(), 14);
    EXPECT_TRUE(Chests().IsCooldowning(DAILY)) << "the wait for the next one begins";
    // Asking for ten opens the one that is left, so the gold grows from 14 to 21.
    EXPECT_EQ(ChestOpener::Open(DAILY, 10).rewards.size(), 1);
    EXPECT_TRUE(ChestOpener::Open(DAILY, 10).rewards.empty());
    EXPECT_EQ(Gold(), 21);
}

TEST_F(ChestOpenerTest, AChestThatWasWonDoesNotProlongTheWaitForTheNextFreeOne) {
    const Engine::DateTime soon = NetworkTimeManager::Instance().CurrentTime() + Engine::TimeSpan::FromSeconds(10);
    Chests().SetChestResetTime(DAILY, soon);
    Chests().AddChest(DAILY, 1);
    EXPECT_EQ(ChestOpener::Open(DAILY, 1).rewards.size(), 1);
    // The cooldown was already running, and opening the won chest must not start it again.
    EXPECT_EQ(Chests().GetChestResetTime(DAILY), soon);

    // This moves the reset time into the past, so a free chest is due while the player also holds
    // a won one.
    Chests().SetChestResetTime(DAILY, soon - Engine::TimeSpan::FromHours(1));
    Chests().AddChest(DAILY, 1);
    ChestOpener::Open(DAILY, 1);
    EXPECT_TRUE(Chests().AnyChestToClaim(DAILY)) << "nor does it take the place of the free one";
    Chests().Claim(DAILY);
    // With the free chest claimed, opening does start the next wait, unlike above.
    ChestOpener::Open(DAILY, 1);
    EXPECT_TRUE(Chests().IsCooldowning(DAILY));
}

TEST_F(ChestOpenerTest, AChoiceIsGivenOnceForTheChestThatWasShown) {
    EXPECT_TRUE(ChestOpener::Show(GOLD).rewards.empty());
    Chests().AddChest(GOLD, 2);
    const ChestOpener::Choice choice = ChestOpener::Show(GOLD);
    EXPECT_EQ(choice.picks, 2);
    // Too few positions, too many, the same one twice, and one past the end of the three rewards.
    // A refused choice pays nothing and leaves both chests in place.
    for (const std::vector<std::size_t>& wrong : {std::vector<std::size_t>{0}, {0, 1, 2}, {1, 1}, {1, 3}}) {
        EXPECT_TRUE(ChestOpener::Take(choice, wrong).rewards.empty());
    }
    EXPECT_EQ(Chests().GetChestCount(GOLD), 2);
    // Positions refer to the rewards as shown, in whatever order they are given: 100 + 1 = 101.
    ChestOpener::Take(choice, {2, 0});
    EXPECT_EQ(Gold(), 101);
    EXPECT_TRUE(ChestOpener::Take(choice, {0, 1}).rewards.empty()) << "the next chest has other rewards";
    EXPECT_EQ(Gold(), 101);
    EXPECT_EQ(Chests().GetChestCount(GOLD), 1);
}

}  // namespace
}  // namespace Qarn
