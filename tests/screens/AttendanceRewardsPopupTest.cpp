/*
 * Checks when the attendance calendar opens by itself, that a day's reward is claimed once, and
 * how missed days are bought back. The lobby tests move the network time, update
 * AttendanceRewardsManager and let the screens run, then look at the popups and the badge in the
 * top panel. MissedRewardsTest needs no lobby: it builds a calendar with a gap and taps the
 * popup's button directly. CurrentMonthAttendanceCount serves both as the count of claimed
 * rewards.
 */
#include "screens/calendar/AttendanceRewardsPopup.h"

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "network/NetworkTimeManager.h"
#include "screens/calendar/AttendanceDayItemView.h"
#include "shop/AttendanceRewardsManager.h"
#include "support/LobbyTest.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

class AttendanceRewardsPopupTest : public LobbyTest {
protected:
    static void Tap(std::string_view button) { Shown<AttendanceRewardsPopup>()->Part<Engine::Button>(button).Tap(); }
    // The clock alone isn't enough: the manager has to be told to look at it, and the steps give a
    // popup time to open.
    void PassDays(int days) {
        NetworkTimeManager& clock = NetworkTimeManager::Instance();
        clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(days));
        AttendanceRewardsManager::Instance().UpdateAttendance();
        Step(2);
    }
};

TEST_F(AttendanceRewardsPopupTest, OpensByItselfOnceADayOnTheHomeScreen) {
    // Day 45 of the current month is the 14th to 17th of the next, depending on the month's
    // length. On the 10th this passes 35 days. The two days that follow then can't run into
    // another month, which would start the count anew.
    PassDays(45 - NetworkTimeManager::Instance().CurrentTime().Day());  // the middle of the next month
    EXPECT_FALSE(Shown<AttendanceRewardsPopup>()) << "on the map";
    Manager().GoTo(GameStateId::Dashboard);
    Step(2);
    EXPECT_FALSE(Shown<AttendanceRewardsPopup>()) << "the day hasn't just begun";
    EXPECT_TRUE(PanelsManager::Instance()->TopPanel().Part("Attendance/Badge").IsActive());
    PassDays(1);
    ASSERT_TRUE(Shown<AttendanceRewardsPopup>());
    Tap("Claim");
    // A tenth of a second later the second tap arrives, like a double tap. The count must stay at
    // 1.
    Step(0.1f);
    EXPECT_EQ(Save().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(), 1);
    Tap("Claim");
    Step(2);
    EXPECT_EQ(Save().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(), 1);
    ASSERT_TRUE(Shown<GainedLootPopup>());
    EXPECT_EQ(Shown<GainedLootPopup>()->Part<Engine::Label>("Claim/Content/Text").Text(), "OK");
    EXPECT_FALSE(PanelsManager::Instance()->TopPanel().Part("Attendance/Badge").IsActive());
    PassDays(1);
    EXPECT_EQ(UI::PopupManager::Instance()->OpenedPopupsCount(), 2) << "it is open already";
    const auto days = Shown<AttendanceRewardsPopup>()->Object().GetAllInChildren<AttendanceDayItemView>();
    // One reward is claimed, so today is the second item, at index 1. The popup was open during
    // the change and must have moved its mark.
    EXPECT_TRUE(days.at(1)->Object().Find("Today")->IsActive());
    Shown<GainedLootPopup>()->Close();
    Shown<AttendanceRewardsPopup>()->Close();
    Step(2);
    EXPECT_FALSE(Shown<AttendanceRewardsPopup>()) << "the player has seen the new day";
}

TEST_F(AttendanceRewardsPopupTest, OpensOnceIfTheDayChangesDuringAStart) {
    // What a player has who starts on the home screen.
    Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    Save()
        .GetCampaignModeProgress()
        .GetOrCreateCampaignProgress("meadow_normal")
        .worldProgress.GetOrCreateMapNodeProgress(3)
        .SetStarsEarned(1);
    GameManager::Instance()->Relogin();
    // Waits until the reload has begun. Without this, the loop below could find the old state and
    // end at once.
    WaitFor(GameStateId::Reload);
    Engine::StepWhile(app, [] { return Manager().CurrentGameState().StateId() == GameStateId::Reload; });
    PassDays(1);
    ASSERT_TRUE(Shown<AttendanceRewardsPopup>());
    Shown<AttendanceRewardsPopup>()->Close();
    // The start and the new day both give a reason to open the popup. After it is closed, the
    // second reason mustn't open it again.
    Step(2);
    EXPECT_FALSE(Shown<AttendanceRewardsPopup>());
}

// A player who has come on the first day, and again on the sixth.
class MissedRewardsTest : public PlayerTest {
protected:
    // Claims on day 1 and day 6, which leaves days 2 to 5 missed and a count of 2.
    MissedRewardsTest() {
        AttendanceRewardsManager& calendar = AttendanceRewardsManager::Instance();
        Save().GetPlayerTracker().SendAttributionRetention([](const std::string&) {});
        Save().Save();
        calendar.Initialize();
        calendar.ClaimTodayReward();
        deviceTime_ += Engine::TimeSpan::FromDays(5);
        calendar.ClaimTodayReward();
    }
    static int Claimed() { return Save().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(); }
};

TEST_F(MissedRewardsTest, EachIsPaidAndGivenOnce) {
    auto& button = UI::OpenPopup<AttendanceRewardsPopup>().Part<Engine::Button>("CatchUp");
    const int cost = AttendanceRewardsManager::Instance().CalculateCurrentCatchUpCost();
    // Sets the balance to exactly one gem below the cost, whatever it was: with 5 gems and a cost
    // of 20 it adds 14. The amount can also be negative.
    Save().AddCurrency(CurrencyType::Gems, cost - 1 - Gems(), "Test");
    for (int i = 0; i < 3; ++i) button.Tap();
    EXPECT_EQ(Claimed(), 2) << "a gem is missing";
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();

    Save().AddCurrency(CurrencyType::Gems, 1000 - Gems(), "Test");
    // The button is fetched anew, because the first one belonged to the popup that was just
    // closed.
    auto& again = UI::OpenPopup<AttendanceRewardsPopup>().Part<Engine::Button>("CatchUp");
    again.Tap();
    EXPECT_EQ(Claimed(), 2) << "the first tap only asks";
    // The first of these taps confirms. The others must neither claim another missed day nor take
    // the cost a second time.
    for (int i = 0; i < 4; ++i) again.Tap();
    EXPECT_EQ(Claimed(), 3);
    EXPECT_EQ(Gems(), 1000 - cost);
}

}  // namespace
}  // namespace Qarn
