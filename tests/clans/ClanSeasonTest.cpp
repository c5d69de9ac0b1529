/*
 * Plays clan quests through boards, leagues and seasons against a test server whose clock can be
 * moved. Progress reaches the server either from other players' devices or from the game itself,
 * and the tests call Ask before they look at what the server made of it. Rewards, shop and
 * currencies are then checked on the player's save. The order matters: a stage is joined before
 * progress is sent, and the old board stays until the player goes on to the new stage.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "clans/ClanQuestsEvaluation.h"
#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsRewards.h"
#include "clans/ClanQuestsSituation.h"
#include "shop/ClanShop.h"
#include "support/ClanGame.h"

namespace Qarn {
namespace {

using testing::IsEmpty;
using testing::Not;

// Active and Board look up the current objects at each call and expect them to exist. A test that
// needs the old address or setup after a change must copy it first, as the tests do with the first
// address.
class ClanSeasonTest : public testing::Test, protected ClanGame {
protected:
    // The second day of a season, so that the next one is far away.
    ClanSeasonTest() {
        GoTo(start_);
        Quests().TransitionToNewSeasonYes(Active());
        Ask();
    }

    // The lead counts from the real test time, not from the last call, so later moments are
    // written as start_ plus something.
    void GoTo(Engine::TimeSpan lead) {
        serverLead = lead;
        Ask();
    }
    static ClanQuestsManager& Quests() { return *Game().ClanQuestsManager(); }
    static ClanQuestsAddress Active() { return Quests().ActiveHeader()->address; }
    static const ClanQuests& Board() { return *Quests().CurrentClanQuests(); }
    static PlayerSaveData& Document() { return *GameManager::PlayerSave(); }
    // Buys the card of the season, of which there is one for each player. Returns false if it is sold out.
    static bool BuyCard() {
        const auto items = Quests().SetupData().GetExchangeItems(ClanQuestsSituation::Now().ShopAddress());
        const auto card = std::ranges::find(items, 1, &ClanQuestsSetupSeasonExchangeItem::stockCount);
        // Also false if the season has no item with a stock of one. An empty result of Give counts
        // as not bought, too.
        if (card == items.end() || !ClanShopOffer::Of(*card).IsForSale()) return false;
        return !ClanShop::Give(*card).empty();
    }
    // Somebody else's battle. The first answer gets lost, so the game sends it again.
    static void Fight(TestDevice& player, const std::string& increment) {
        for (int i = 0; i < 2; ++i) {
            // Both posts carry the same battle id, and the board is expected to grow by one
            // increment only.
            player.PostToClans("quests/send", {{"avatar", ""},
                                               {"season", std::to_string(Active().season)},
                                               {"stage", std::to_string(Active().stage)},
                                               {"increment", increment},
                                               {"clan", Clans().Clan()->identifier},
                                               {"battle", "first"}});
        }
    }

    // Whole days that lead to day 1 of a cycle of 28, counted from 0. If today is day 5, the lead
    // is 24 days, and 5 + 24 = 29 is day 1 again. The remainder is at most 27, so the lead is at
    // least 2 days and the clock goes forward.
    const Engine::TimeSpan start_ =
        Engine::TimeSpan::FromDays(static_cast<double>(29 - TestTime().UnixSeconds() / 86400 % 28));
};

TEST_F(ClanSeasonTest, ThreePlayersCompleteABoardAndGoOnToTheNextLeagueAndSeason) {
    TestDevice third(*server);
    Join(third, "Cem");
    const ClanQuestsAddress first = Active();
    const ClanQuestsSetupBoard setup = *Quests().SetupData().GetBoardByAddress(first);
    const ClanQuestsBoard total = ClanQuestsBoard::GetTotalBoard(setup);
    // Halves are rounded down: of a task of 5, each half is 2. Two of them can leave 1 open, which
    // the third player then fills.
    ClanQuestsBoard half;
    total.Iterate(
        [&](std::int64_t value, std::size_t row, std::size_t slot) { half.GetOrCreateSlot(row, slot) = value / 2; });

    EXPECT_EQ(Engine::Await(app, Quests().ParticipateInClanQuests()), ClanResult::Success);
    Quests().JoinStage(first.stage);
    Fight(*friendly, half.Encode(setup));
    Ask();
    EXPECT_EQ(Board().GetSumBoardState().Encode(setup), half.Encode(setup));
    // Half of each task isn't enough for a reward.
    EXPECT_THAT(ClanQuestsRewards::ClaimAll(Board()), IsEmpty());
    Engine::Await(app, Quests().ClanQuestsTransmitIncrement(Board(), half));
    Fight(third, half.Encode(setup));  // more than is left to do
    Ask();
    EXPECT_EQ(Board().players.size(), 3u);
    // What goes beyond a task's total is cut off, so the sum is exactly the full board.
    EXPECT_EQ(Board().GetSumBoardState().Encode(setup), total.Encode(setup));

    EXPECT_THAT(ClanQuestsRewards::ClaimAll(Board()), Not(IsEmpty()));
    EXPECT_TRUE(ClanQuestsRewards::ClaimLeagueReward(Board()));
    EXPECT_THAT(ClanQuestsRewards::ClaimAll(Board()), IsEmpty());
    EXPECT_FALSE(ClanQuestsRewards::ClaimLeagueReward(Board()));
    EXPECT_EQ(Active().stage, first.stage) << "the next board comes after a day and a half";
    EXPECT_TRUE(BuyCard());

    // The game doesn't show an old version of the board, on which some rewards would seem to be lost.
    std::optional<ClanQuestsSituation::Board> shown;
    // Keeps the state at the first update after the move and ignores later ones, because a wrong
    // board could be visible for just a moment. It refers to a local variable and so is removed
    // again below.
    const Engine::Event<>::Handler look = [&] { shown = shown.value_or(ClanQuestsSituation::Now().BoardState()); };
    Clans().ClanSummaryUpdated.Add(look);
    GoTo(start_ + Engine::TimeSpan::FromHours(37));
    Clans().ClanSummaryUpdated.Remove(look);
    EXPECT_EQ(shown, ClanQuestsSituation::Board::Missing);
    EXPECT_EQ(Active().stage, first.stage + 1);
    // The new stage is active, but the finished board stays in place until the transition.
    EXPECT_EQ(Board().address, first);
    Quests().TransitionToNewStage();
    Ask();
    EXPECT_EQ(Board().address, Active());
    EXPECT_TRUE(Board().GetSumBoardState().IsEmpty());
    EXPECT_FALSE(BuyCard()) << "there is one in a season";

    Document().AddCurrency(CurrencyType::ClanQuestsCredits, 7, "Test");
    const std::int32_t gold = Document().GetCurrency(CurrencyType::Gold);
    Quests().JoinStage(Active().stage);
    GoTo(start_ + Engine::TimeSpan::FromDays(28));
    EXPECT_EQ(Active().season, first.season + 1);
    // The player has still joined a stage of the old season, so this call must change nothing.
    // Once JoinStage(0) has let go of it, the same call turns the 7 credits into 7 * 20 = 140
    // gold.
    ClanShop::ExchangeOldCredits();
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), gold) << "the old board could have rewards";
    Quests().JoinStage(0);
    ClanShop::ExchangeOldCredits();
    Ask();
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), gold + 7 * 20);
    EXPECT_EQ(Board().address, Active());
    // The new board has the same rows and slots, but claims on the old one mustn't carry over.
    EXPECT_FALSE(ClanQuestsEvaluation(Board()).IsSlotClaimed(0, 0));
    EXPECT_TRUE(BuyCard());
}

TEST_F(ClanSeasonTest, NobodyRisesAfterTheEndOfTheSeason) {
    const ClanQuestsBoard total = ClanQuestsBoard::GetTotalBoard(*Quests().SetupData().GetBoardByAddress(Active()));
    Quests().JoinStage(Active().stage);
    // One player fills the whole board alone, and claims nothing before the season ends.
    Engine::Await(app, Quests().ClanQuestsTransmitIncrement(Board(), total));
    GoTo(start_ + Engine::TimeSpan::FromDays(28));
    // The rest makes sense only for a completed board, so the test stops here otherwise.
    ASSERT_EQ(ClanQuestsSituation::Now().BoardState(), ClanQuestsSituation::Board::Completed);
    EXPECT_FALSE(ClanQuestsRewards::ClaimLeagueReward(Board()));
    EXPECT_THAT(ClanQuestsRewards::ClaimAll(Board()), Not(IsEmpty()));
    // The league reward was refused and mustn't count as open, or this would stay true for good.
    EXPECT_FALSE(ClanQuestsRewards::HasRewardsToClaim(Board())) << "so that the player can go on";
}

}  // namespace
}  // namespace Qarn
