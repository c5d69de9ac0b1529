/*
 * Claims the rewards of a board that one player has completed and checks that each is given once
 * and only to those who earned it. The fixture sets the season in the save to that of the board,
 * because claims are tied to it. Complete() then builds the quests that the claiming functions
 * receive.
 */
#include "clans/ClanQuestsRewards.h"

#include <gmock/gmock.h>

#include "clans/ClanQuestsEvaluation.h"
#include "clans/ClanQuestsManager.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

using testing::IsEmpty;
using testing::Not;

class ClanQuestsRewardsTest : public PlayerTest {
protected:
    ClanQuestsRewardsTest() { SetSeason(Address.season); }

    static constexpr ClanQuestsAddress Address{1, 4, 2};

    static void SetSeason(std::int64_t season) {
        Save().GetClanSaveData().GetClanQuestSaveData().SetActiveSeason(season);
    }
    // The player has completed so many rows alone.
    static ClanQuests Complete(std::size_t rows, bool isSelf = true) {
        ClanQuests quests;
        quests.address = Address;
        quests.players.push_back({"1", "Robin", ClanQuestsAvatarSetup(""), {}, isSelf});
        Board().Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
            if (row < rows) quests.players[0].board.GetOrCreateSlot(row, index) = slot.quest->total;
        });
        return quests;
    }
    static ClanQuestsSetupBoard Board() {
        return *GameManager::Instance()->ClanQuestsManager()->SetupData().GetBoardByAddress(Address);
    }
    static std::int64_t Gold() { return Save().GetCurrency(CurrencyType::Gold); }
};

TEST_F(ClanQuestsRewardsTest, EachRewardComesOnce) {
    const ClanQuests quests = Complete(Board().rows.size());
    // With a row and a slot this claims a single task, while ClaimBannerRow claims the reward of
    // the whole row.
    EXPECT_THAT(ClanQuestsRewards::ClaimRow(quests, 0, 1), Not(IsEmpty()));
    EXPECT_THAT(ClanQuestsRewards::ClaimRow(quests, 0, 1), IsEmpty());
    EXPECT_THAT(ClanQuestsRewards::ClaimBannerRow(quests, 1), Not(IsEmpty()));
    EXPECT_THAT(ClanQuestsRewards::ClaimBannerRow(quests, 1), IsEmpty());

    // ClaimAll gives one reward for each row and each slot that is left. Four rows of three slots
    // would make 4 - 2 + 12 = 14.
    std::size_t rest = Board().rows.size() - 2;  // without those two
    for (const ClanQuestsSetupRow& row : Board().rows) rest += row.slots.size();
    EXPECT_EQ(ClanQuestsRewards::ClaimAll(quests).size(), rest);
    EXPECT_THAT(ClanQuestsRewards::ClaimAll(quests), IsEmpty());

    const std::int64_t gold = Gold();
    const auto promotion = ClanQuestsRewards::ClaimLeagueReward(quests);
    ASSERT_TRUE(promotion);
    // The board is that of stage 2, so completing it leads to league 3.
    EXPECT_EQ(promotion->league, 3);
    EXPECT_GT(Gold(), gold);
    EXPECT_FALSE(ClanQuestsRewards::ClaimLeagueReward(quests));
    EXPECT_TRUE(ClanQuestsEvaluation(quests).AreAllRewardsClaimed());
}

TEST_F(ClanQuestsRewardsTest, NothingIsGivenForWhatIsNotThePlayersOwn) {
    const auto claimAll = [](const ClanQuests& quests) {
        RewardItemList all = ClanQuestsRewards::ClaimAll(quests);
        for (const RewardItem& reward : ClanQuestsRewards::ClaimBannerRow(quests, 1)) all.push_back(reward);
        // Neither this row nor this slot exists, and the claim must come back empty instead of
        // reading past the board.
        for (const RewardItem& reward : ClanQuestsRewards::ClaimRow(quests, 99, 99)) all.push_back(reward);
        // The league reward has another type, so an empty item stands for it in the list.
        if (ClanQuestsRewards::ClaimLeagueReward(quests)) all.push_back({});
        return all;
    };
    EXPECT_THAT(claimAll(Complete(0)), IsEmpty()) << "nothing is complete";
    EXPECT_THAT(claimAll(Complete(3, false)), IsEmpty()) << "the player has only watched";
    // This comes last, since the cases above need a save whose season matches the board, or they
    // would be empty for the wrong reason.
    SetSeason(Address.season + 1);
    EXPECT_THAT(claimAll(Complete(3)), IsEmpty()) << "the save has forgotten what was claimed in the old season";
}

}  // namespace
}  // namespace Qarn
