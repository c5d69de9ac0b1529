#include "screens/calendar/AttendanceRewardsPopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "network/NetworkTimeManager.h"
#include "screens/calendar/AttendanceDayItemView.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

class AttendanceRewardsPopupTest : public LobbyTest {
protected:
    static void Tap(std::string_view button) { Shown<AttendanceRewardsPopup>()->Part<Engine::Button>(button).Tap(); }
    void PassDays(int days) {
        NetworkTimeManager& clock = NetworkTimeManager::Instance();
        clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(days));
        Step(2);
    }
};

TEST_F(AttendanceRewardsPopupTest, OpensByItselfOnceADay) {
    Step(2);
    EXPECT_FALSE(Shown<AttendanceRewardsPopup>()) << "it is the player's first start";
    Save().GetAvatarSaveData().SetAvatarLevel(2);
    PassDays(40);  // a new month
    ASSERT_TRUE(Shown<AttendanceRewardsPopup>());
    Tap("Claim");
    Step(0.1f);
    EXPECT_EQ(Save().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(), 1);
    Tap("Claim");
    Step(2);
    EXPECT_EQ(Save().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(), 1);
    ASSERT_TRUE(Shown<GainedLootPopup>());
    PassDays(1);
    EXPECT_EQ(UI::PopupManager::Instance()->OpenedPopupsCount(), 2) << "it is open already";
    const auto days = Shown<AttendanceRewardsPopup>()->Object().GetAllInChildren<AttendanceDayItemView>();
    EXPECT_TRUE(days.at(1)->Object().Find("Today")->IsActive());
}

}  // namespace
}  // namespace Qarn
