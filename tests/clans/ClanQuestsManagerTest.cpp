/*
 * Plays clan quests through the manager, with a game and a server that run inside the test. The
 * tests change something on the server or in the save, call Ask() and then compare what the
 * manager shows with what the save holds. They follow progress from a battle to the clan's board,
 * the move to a new stage or season, and what remains for a player who leaves the clan.
 */
#include "clans/ClanQuestsManager.h"

#include <gtest/gtest.h>

#include "clans/ClanQuestsBattleReporter.h"
#include "combat/units/UnitType.h"
#include "support/ClanGame.h"
#include "support/Row.h"

namespace Qarn {
namespace {

class ClanQuestsManagerTest : public testing::Test, protected ClanGame {
protected:
    static ClanQuestsManager& Quests() { return *Game().ClanQuestsManager(); }
    static PlayerSaveData& Document() { return *GameManager::PlayerSave(); }
    static ClanQuestSaveData& Save() { return Document().GetClanSaveData().GetClanQuestSaveData(); }
    static ClanQuestsAddress Active() { return Quests().ActiveHeader()->address; }
    static ClanQuestsAddress Shown() { return Quests().CurrentClanQuests()->address; }
    // Game time advances in quarters of a second, so 30 seconds are 120 steps. The short real
    // sleep in each step gives the server time to work, as its answers don't depend on the game's
    // clock.
    void PassSeconds(int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the server
            app.Step(0.25f);
        }
    }
    // This is the sum over all players of the clan, not the share of the player alone.
    static std::int64_t Done(std::size_t row, std::size_t slot) {
        return Quests().CurrentClanQuests()->GetSumBoardState().GetValueForRow(row, slot);
    }
};

TEST_F(ClanQuestsManagerTest, ABattleCountsOnceHoweverOftenTheAnswerGetsLost) {
    // The reporter needs the board's setup to know which tasks a report counts for, so it is made
    // from the board that is active now.
    ClanQuestsBattleReporter reporter(*Quests().SetupData().GetBoardByAddress(Active()));
    const ClanQuestsBattleResultConfig nothing = reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests());
    EXPECT_FALSE(nothing.answer) << "there is nothing to send";

    // The first board has a task for the undead in each season. Most others change.
    const UnitType& enemy = *UnitType::GetBestiaryUnitType("undead/skeleton");
    reporter.Report({.event = QuestEvent::Kill, .unit = &enemy});
    reporter.Report({.event = QuestEvent::Mana, .amount = 5});
    // From here on the answers to this one request get lost, so the manager has to repeat it
    // without knowing whether it was counted.
    connection.lostAnswer = "/clans/quests/send";
    const ClanQuestsBattleResultConfig result = reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests());
    ASSERT_TRUE(result.answer);
    // The first call has handed over the progress of the battle. A second call must find nothing
    // left, or a double tap would send the battle twice.
    EXPECT_FALSE(reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests()).answer) << "a second tap";
    PassSeconds(30);
    EXPECT_FALSE(result.answer->IsSettled());
    // While no answer has come, the progress stays in the save as a single entry, however often it
    // is sent.
    EXPECT_EQ(Save().UnsentProgress().size(), 1u);

    connection.lostAnswer.clear();
    PassSeconds(15);
    ASSERT_TRUE(result.answer->IsResolved());
    EXPECT_TRUE(Save().UnsentProgress().empty());
    Ask();
    // The board was empty before, so each sum must equal the increment exactly. A repeated request
    // that was counted again would show up here as a multiple.
    result.increment.Iterate(
        [](std::int64_t value, std::size_t row, std::size_t slot) { EXPECT_EQ(Done(row, slot), value); });
}

// The increment is what the battle brought, but at most what is missing from the total of 20 and
// never less than zero. With 10 from others and 5 from the player, a battle of 8 adds only 5, and
// one of 4 adds all 4. With 15 and 9 the sum is already 24, and the increment is 0 rather than -4.
TEST_F(ClanQuestsManagerTest, ABattleAddsWhatTheTaskStillNeeds) {
    ClanQuestsSetupData data;
    ParseRows(data, "configuration 1\nleague\nboard\nrow\nslot\nquest Kill 20\nslot\nquest Mana 20\n");
    const ClanQuestsSetupBoard setup = *data.GetBoardByAddress({1, 1, 1});
    const struct {
        const char *others, *mine, *increment;
        std::int32_t battle;
    } cases[] = {
        {"0,10", "0,5", "0,5", 8},   {"0,10", "0,5", "0,4", 4}, {"0,0", "0,0", "0,20", 25},
        {"0,20", "0,0", "0,0", 8},   {"0,15", "0,9", "0,0", 8},  // others were faster than the server
        {"20,3", "0,0", "0,17", 30}, {"7,3", "1,0", "0,0", 0},
    };
    for (const auto& [others, mine, increment, battle] : cases) {
        SCOPED_TRACE(fmt::format("{} of others, {} of the player, {} in the battle", others, mine, battle));
        ClanQuests quests;
        quests.players.push_back(
            {"1", "Ann", ClanQuestsAvatarSetup(""), ClanQuestsBoard::DecodeBoard(setup, others), false});
        quests.players.push_back(
            {"2", "Robin", ClanQuestsAvatarSetup(""), ClanQuestsBoard::DecodeBoard(setup, mine), true});
        ClanQuestsBattleReporter reporter(setup);
        // The mana comes in two reports, 25 as 12 and 13, so the reporter has to add them up
        // before it applies the limit.
        for (const std::int32_t mana : {battle / 2, battle - battle / 2}) {
            reporter.Report({.event = QuestEvent::Mana, .amount = mana});
        }
        const ClanQuestsBattleResultConfig result = reporter.CalculateClanQuestsIncrements(quests);
        EXPECT_EQ(result.others.Encode(setup), others);
        EXPECT_EQ(result.mine.Encode(setup), mine);
        EXPECT_EQ(result.increment.Encode(setup), increment);
        // An increment of zeros isn't sent, and then there is no answer to wait for.
        EXPECT_EQ(result.answer.has_value(), !result.increment.IsEmpty());
    }
}

TEST_F(ClanQuestsManagerTest, ThePlayerGoesOnFromTheOldBoard) {
    const ClanQuestsAddress active = Active();
    EXPECT_EQ(Save().ActiveSeason(), active.season) << "the first season begins by itself";
    EXPECT_EQ(Shown(), active);

    // The clan has gone on while the player was away.
    Save().SetParticipantStage(9);
    Save().ClaimStage(9);
    Ask();
    EXPECT_EQ(Shown(), (ClanQuestsAddress{1, active.season, 9}));
    Quests().TransitionToNewStage();
    Ask();
    EXPECT_EQ(Shown(), active);

    // In the middle of a season, nothing is converted or forgotten.
    Document().AddCurrency(CurrencyType::ClanQuestsCredits, 7, "Test");
    const std::int32_t gold = Document().GetCurrency(CurrencyType::Gold);
    // Neither the season that is already saved nor an empty address may start the change of
    // season, so the credits and the claims must survive both calls.
    Quests().TransitionToNewSeasonYes(active);
    Quests().TransitionToNewSeasonYes({});
    EXPECT_TRUE(Save().HasClaimedStage(9));
    EXPECT_EQ(Document().GetCurrency(CurrencyType::ClanQuestsCredits), 7);

    // Now the save lags one season behind, which is the state in which the change of season has
    // something to do.
    Save().SetActiveSeason(active.season - 1);
    Save().SetParticipantStage(2);
    Ask();
    EXPECT_EQ(Shown().season, active.season - 1);
    // The second call must have no effect. The 7 credits become 7 * 20 = 140 gold once, not twice.
    for (int i = 0; i < 2; ++i) Quests().TransitionToNewSeasonYes(active);
    EXPECT_FALSE(Save().HasClaimedStage(9));
    EXPECT_EQ(Document().GetCurrency(CurrencyType::ClanQuestsCredits), 0);
    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), gold + 7 * 20);
    Ask();
    EXPECT_EQ(Shown(), active);
}

TEST_F(ClanQuestsManagerTest, OthersSeeWhoTakesPart) {
    EXPECT_EQ(Engine::Await(app, Quests().ParticipateInClanQuests()), ClanResult::Success);
    Ask();
    ASSERT_TRUE(Quests().CurrentClanQuests()->GetSelf());
    EXPECT_EQ(Quests().CurrentClanQuests()->GetSelf()->userName, "Robin");
    EXPECT_EQ(Save().ParticipantStage(), Active().stage) << "also if the game was killed before the answer came";

    // Who is removed from the clan during a battle has fought for it.
    const std::shared_ptr<const ClanQuests> quests = Quests().CurrentClanQuests();
    Engine::Await(app, Game().ApiServer()->ClanLeave());
    Ask();
    ClanQuestsBoard increment;
    increment.GetOrCreateSlot(0, 0) = 3;
    const ClanQuestsAnswer answer = Engine::Await(app, Quests().ClanQuestsTransmitIncrement(*quests, increment));
    EXPECT_EQ(answer.result, ClanResult::Success);
    EXPECT_EQ(answer.board.GetValueForRow(0, 0), 3);
    EXPECT_FALSE(Quests().CurrentClanQuests());
    EXPECT_TRUE(Quests().IsPlayerInWaitingPeriod());
    // Leaving starts a waiting period, and until it ends the server refuses to let the player take
    // part again.
    EXPECT_EQ(Engine::Await(app, Quests().ParticipateInClanQuests()), ClanResult::InvalidPlayerState);
}

TEST_F(ClanQuestsManagerTest, WhoLeavesTheClanFindsTheRewardsInTheInbox) {
    Engine::Await(app, Quests().ParticipateInClanQuests());
    Ask();
    // The clan is copied while the player is still a member, as it is needed later to join again.
    const Clan clan = *Clans().Clan();
    const std::shared_ptr<const ClanQuests> quests = Quests().CurrentClanQuests();
    const ClanQuestsSetupBoard board = *Quests().SetupData().GetBoardByAddress(Active());
    // Sends the full total of each slot in a single increment, which completes the row because
    // nobody has worked on it before. It uses the quests from before the first leave, also after
    // the player has joined again.
    const auto complete = [&](std::size_t row) {
        ClanQuestsBoard increment;
        for (std::size_t slot = 0; slot < board.rows[row].slots.size(); ++slot) {
            increment.GetOrCreateSlot(row, slot) = board.rows[row].slots[slot].quest->total;
        }
        Engine::Await(app, Quests().ClanQuestsTransmitIncrement(*quests, increment));
        Ask();
    };
    // Adds up the counts of all rewards in the clan quest messages. A message that is delivered
    // twice would therefore double the sum.
    const auto countRewards = [] {
        std::int32_t count = 0;
        for (const auto& [id, message] : Document().GetInboxSaveData().InboxMessages()) {
            if (message.description != "INBOX_MESSAGE_CLAN_QUESTS") continue;
            for (const RewardItem& reward : *message.rewardList) count += reward.count;
        }
        return count;
    };
    // A completed row is worth its own reward plus that of each of its slots, so all of them must
    // exist in this setup.
    const auto rewardsOf = [&](std::size_t row) {
        std::int32_t count = board.rows[row].reward->count;
        for (const ClanQuestsSetupSlot& slot : board.rows[row].slots) count += slot.reward->count;
        return count;
    };
    complete(0);
    Engine::Await(app, Game().ApiServer()->ClanLeave());
    // The second round makes sure that the same rewards aren't put into the inbox again.
    for (int i = 0; i < 2; ++i) Ask();
    EXPECT_EQ(countRewards(), rewardsOf(0));
    EXPECT_EQ(Save().ParticipantStage(), 0);

    Engine::Await(app, Game().ApiServer()->ClanJoin(clan));
    Ask();
    complete(1);
    EXPECT_EQ(countRewards(), rewardsOf(0)) << "members claim them on the board";
    Engine::Await(app, Game().ApiServer()->ClanLeave());
    Quests().Reset();  // the player was removed while the game was closed
    for (int i = 0; i < 2; ++i) Ask();
    // Row 0 was paid out at the first leave and must not come again, so the sum grows by row 1
    // alone.
    EXPECT_EQ(countRewards(), rewardsOf(0) + rewardsOf(1));
}

}  // namespace
}  // namespace Qarn
