/*
 * Checks the arithmetic of boards on a small setup with the totals 10, 20 and 5. Boards are
 * written as texts of one number per task, so the tests can say what each player has done and
 * compare sums in the same form. From these and the claims in the save, the evaluation decides
 * whether there is something to claim.
 */
#include "clans/ClanQuests.h"

#include <gtest/gtest.h>

#include "clans/ClanQuestsBattleReporter.h"
#include "clans/ClanQuestsEvaluation.h"
#include "save/ClanQuestSaveData.h"
#include "support/Row.h"

namespace Qarn {
namespace {

// A board with three tasks in two rows.
class ClanQuestsTest : public testing::Test {
protected:
    ClanQuestsTest() {
        ParseRows(data_,
                  "configuration 1\nleague\nboard\nrow\nslot\nquest Kill 10\nslot\nquest Mana 20\nrow\nslot\n"
                  "quest UseCard 5\n");
        // The rows have one league only, and stage 2 plays it as the last one.
        setup_ = *data_.GetBoardByAddress({1, 4, 2});
    }
    ClanQuestsBoard Board(const char* text) const { return ClanQuestsBoard::DecodeBoard(setup_, text); }
    ClanQuests Played(std::initializer_list<const char*> boards) const {
        ClanQuests quests;
        quests.address = {1, 4, 2};
        for (const char* board : boards) {
            // The list is still empty when the first player is added, so the first text is always
            // that of the user.
            quests.players.push_back({std::to_string(quests.players.size()), "", ClanQuestsAvatarSetup(""),
                                      Board(board), quests.players.empty()});
        }
        return quests;
    }

    ClanQuestsSetupData data_;
    ClanQuestsSetupBoard setup_;
};

TEST_F(ClanQuestsTest, BoardsAreSentAsTexts) {
    // Missing numbers count as 0 and surplus ones are ignored, but something that isn't a number
    // throws.
    const struct {
        const char *text, *board;
    } cases[] = {{"5,7,9", "5,7,9"}, {"5,7", "5,7,0"}, {"1,2,3,4", "1,2,3"}};
    for (const auto& [text, board] : cases) EXPECT_EQ(Board(text).Encode(setup_), board);
    EXPECT_EQ(ClanQuestsBoard().Encode(setup_), "0,0,0");
    EXPECT_EQ(ClanQuestsBoard::GetTotalBoard(setup_).Encode(setup_), "10,20,5");
    EXPECT_THROW(Board("5,x,9"), std::invalid_argument);
}

TEST_F(ClanQuestsTest, AClanIsTheSumOfItsPlayers) {
    const ClanQuests quests = Played({"4,0,1", "4,2,0", "3,9,0"});
    EXPECT_EQ(quests.GetSumBoardState().Encode(setup_), "11,11,1");
    EXPECT_EQ(quests.GetContributionBoard().Encode(setup_), "4,0,1");
    // Both have 4 kills. The result points into quests.players, so the addresses can be compared.
    EXPECT_EQ(quests.GetTopContributorRow(0, 0), &quests.players[0]) << "the first of equals";
    EXPECT_EQ(quests.GetTopContributorRow(0, 1), &quests.players[2]);
    EXPECT_EQ(Played({"0,0,0"}).GetTopContributorRow(0, 0), nullptr);
    EXPECT_TRUE(Played({}).GetContributionBoard().IsEmpty());
}

TEST_F(ClanQuestsTest, RewardsCanBeClaimedOnceTheClanIsReady) {
    ClanQuestSaveData save([] {});
    save.SetActiveSeason(4);
    const auto evaluate = [&](const char* first, const char* second) {
        return ClanQuestsEvaluation(Played({first, second}), setup_, save);
    };
    // The sums are 9, 19 and 4, each one short of its total.
    EXPECT_FALSE(evaluate("9,0,0", "0,19,4").CanClaim());
    EXPECT_TRUE(evaluate("5,0,0", "5,0,0").CanClaim());

    // All is done. The player claims one after the other, and the last is the board itself.
    const auto canClaim = [&] { return evaluate("10,20,0", "0,3,5").CanClaim(); };
    EXPECT_TRUE(evaluate("10,20,0", "0,3,5").IsBoardComplete());
    // Three numbers claim a task, two claim a row and one claims the board. Something remains to
    // be claimed until the last of them is done.
    save.ClaimStage(2, 0, 0);
    save.ClaimStage(2, 0, 1);
    save.ClaimStage(2, 1, 0);
    save.ClaimStage(2, 0);
    EXPECT_TRUE(canClaim());
    save.ClaimStage(2, 1);
    EXPECT_TRUE(canClaim());
    EXPECT_FALSE(evaluate("10,20,0", "0,3,5").AreAllRewardsClaimed());
    save.ClaimStage(2);
    EXPECT_FALSE(canClaim());
    EXPECT_TRUE(evaluate("10,20,0", "0,3,5").AreAllRewardsClaimed());

    save.SetActiveSeason(5);
    EXPECT_TRUE(canClaim()) << "what was claimed belongs to another season";
}

}  // namespace
}  // namespace Qarn
