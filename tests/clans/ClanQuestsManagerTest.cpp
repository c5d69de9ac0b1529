#include "clans/ClanQuestsManager.h"

#include <gtest/gtest.h>

#include "clans/ClanQuestsBattleReporter.h"
#include "combat/units/UnitType.h"
#include "support/ClanGame.h"

namespace Qarn {
namespace {

class ClanQuestsManagerTest : public testing::Test, protected ClanGame {
protected:
    static ClanQuestsManager& Quests() { return *Game().ClanQuestsManager(); }
    static PlayerSaveData& Document() { return *GameManager::PlayerSave(); }
    static ClanQuestSaveData& Save() { return Document().GetClanSaveData().GetClanQuestSaveData(); }
    static ClanQuestsAddress Active() { return Quests().ActiveHeader()->address; }
    static ClanQuestsAddress Shown() { return Quests().CurrentClanQuests()->address; }
    void PassSeconds(int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the server
            app.Step(0.25f);
        }
    }
    static std::int64_t Done(std::size_t row, std::size_t slot) {
        return Quests().CurrentClanQuests()->GetSumBoardState().GetValueForRow(row, slot);
    }
};

TEST_F(ClanQuestsManagerTest, ABattleCountsOnceHoweverOftenTheAnswerGetsLost) {
    ClanQuestsBattleReporter reporter(*Quests().SetupData().GetBoardByAddress(Active()));
    const ClanQuestsBattleResultConfig nothing = reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests());
    EXPECT_FALSE(nothing.answer) << "there is nothing to send";

    // Everything that battles can bring, so that each task has something.
    const UnitType& enemy = *UnitType::GetBestiaryUnitType("boar/charger");
    reporter.Report({.event = QuestEvent::Kill, .unit = &enemy});
    reporter.Report({.event = QuestEvent::Mana, .amount = 5});
    connection.lostAnswer = "/clans/quests/send";
    const ClanQuestsBattleResultConfig result = reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests());
    ASSERT_TRUE(result.answer);
    EXPECT_FALSE(reporter.CalculateClanQuestsIncrements(*Quests().CurrentClanQuests()).answer) << "a second tap";
    PassSeconds(30);
    EXPECT_FALSE(result.answer->IsSettled());
    EXPECT_EQ(Save().UnsentProgress().size(), 1u);

    connection.lostAnswer.clear();
    PassSeconds(15);
    ASSERT_TRUE(result.answer->IsResolved());
    EXPECT_TRUE(Save().UnsentProgress().empty());
    Ask();
    result.increment.Iterate(
        [](std::int64_t value, std::size_t row, std::size_t slot) { EXPECT_EQ(Done(row, slot), value); });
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
    Quests().TransitionToNewSeasonYes(active);
    Quests().TransitionToNewSeasonYes({});
    EXPECT_TRUE(Save().HasClaimedStage(9));
    EXPECT_EQ(Document().GetCurrency(CurrencyType::ClanQuestsCredits), 7);

    Save().SetActiveSeason(active.season - 1);
    Save().SetParticipantStage(2);
    Ask();
    EXPECT_EQ(Shown().season, active.season - 1);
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

    Engine::Await(app, Game().ApiServer()->ClanLeave());
    Ask();
    EXPECT_FALSE(Quests().CurrentClanQuests());
    EXPECT_TRUE(Quests().IsPlayerInWaitingPeriod());
    EXPECT_EQ(Engine::Await(app, Quests().ParticipateInClanQuests()), ClanResult::InvalidPlayerState);
}

}  // namespace
}  // namespace Qarn
