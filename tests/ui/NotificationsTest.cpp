/*
 * Checks that game events become banners shown one at a time, that the settings popup and the
 * notification manager agree, and when the player is asked for permission. Two kinds of time are
 * involved: stepping the app moves banners and popups, while days pass only when a test adds them
 * to the device time. The date starts at a fixed moment, so no result depends on the day of the
 * run.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "clans/ClanEvents.h"
#include "clans/ClanRecords.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Time.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/LocalNotificationsStandIn.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "network/NetworkTimeManager.h"
#include "notifications/LocalNotificationManager.h"
#include "quests/Quest.h"
#include "quests/QuestEvents.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/notifications/LocalNotificationSettingsPopup.h"
#include "ui/notifications/NotificationPermission.h"
#include "ui/notifications/NotificationsManager.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

// Tests of banners and settings with the game's own templates and texts.
class NotificationsTest : public testing::Test {
protected:
    NotificationsTest() {
        // Set before the scene loads, so that everything in it starts from this date.
        clock_.SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
    }

    // The messages of the banners on the screen.
    static std::vector<std::string> Banners() {
        std::vector<std::string> texts;
        for (const auto& banner : NotificationsManager::Instance()->Object().Children()) {
            texts.push_back(banner->Part<Engine::Label>("Board/Texts/Message").Text());
        }
        return texts;
    }
    void Wait(double seconds) {
        for (double time = 0; time < seconds; time += 0.05) app_.Step(0.05f);
    }

    Engine::App app_;
    TimeSpan deviceTime_;
    // Reads deviceTime_ whenever it is asked, so a test moves the date by adding to that field.
    // The field is declared first and so exists before the clock.
    NetworkTimeManager clock_{[this] { return deviceTime_; }};
};

TEST_F(NotificationsTest, BannersComeOneAfterAnotherAlsoDuringAPause) {
    // With the time scale at 0 the banners can only advance if they ignore it.
    Engine::Time::SetScale(0);
    ClanResourceRequest request;
    request.materialKey = "wood_1";
    ClanResourceDonation ann, bob;
    ann.playerName = "Ann";
    bob.playerName = "<b>Bob";
    ann.count = bob.count = 2;
    GlobalNotifier::Instance().Trigger(ClanResourceDonationsEvent(&request, {&ann, &bob}));
    {
        // The quest is destroyed at the end of this block while two banners are still ahead of its
        // own, so the queue can't rely on the object later.
        Quest quest(QuestTemplateType::Kill);
        GlobalNotifier::Instance().Trigger(QuestCompletedEvent(quest));
    }  // it is claimed before its banner comes
    // The timeline of the three banners: Ann at 2 seconds, Bob at 3, one banner still at 5.8 and
    // none at 8.6.
    Wait(2);
    EXPECT_THAT(Banners(), ElementsAre(testing::HasSubstr("Ann")));
    Wait(1);
    EXPECT_THAT(Banners(), ElementsAre(testing::HasSubstr("Bob")));
    Wait(2.8);
    EXPECT_THAT(Banners(), SizeIs(1));
    Wait(2.8);
    EXPECT_THAT(Banners(), IsEmpty());

    // A material that isn't known and a missing request are both passed over without a banner.
    request.materialKey = "unobtainium";
    GlobalNotifier::Instance().Trigger(ClanResourceDonationsEvent(&request, {&ann}));
    GlobalNotifier::Instance().Trigger(ClanResourceDonationsEvent(nullptr, {&ann}));
    EXPECT_THAT(Banners(), IsEmpty());
}

TEST_F(NotificationsTest, TheSettingsSwitchCategories) {
    using enum LocalNotificationCategoryId;
    LocalNotificationManager& settings = *GameManager::Instance()->LocalNotificationManager();
    // Saved before the popup opens, so that its toggle has to start switched off.
    settings.SaveNotificationCategorySetting(Chest, false);
    auto& popup = OpenLocalNotificationSettingsPopup();
    const auto toggle = [&](const char* name) -> Engine::Toggle& {
        return *popup.Part(name).GetInChildren<Engine::Toggle>();
    };
    EXPECT_FALSE(toggle("Chest").IsOn());
    // Each tap flips a toggle and is stored at once: Raids goes from on to off, Chest from off to
    // on.
    toggle("Raids").Tap();
    toggle("Chest").Tap();
    EXPECT_TRUE(settings.IsNotificationCategoryDisabled(Raids));
    EXPECT_FALSE(settings.IsNotificationCategoryDisabled(Chest));
}

TEST_F(NotificationsTest, ThePlayerIsAskedForPermissionEveryTwoWeeksUntilTheyAgree) {
    // A default save makes sure that no earlier question is on record.
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    std::vector<bool> answers;
    // Returns whether the question came, and answers it.
    const auto ask = [&](const char* answer) {
        TryRequestNotificationPermissionWithChest([&](bool isAllowed) { answers.push_back(isAllowed); });
        const auto& popups = UI::PopupManager::Instance()->GetPopupsHolder().Children();
        // No popup means that it wasn't time to ask, and no button is tapped.
        if (popups.empty()) return false;
        popups.back()->Part<Engine::Button>(answer).Tap();
        // Lets the answered popup disappear; otherwise the next call would take it for a new
        // question.
        Wait(1);
        return true;
    };
    EXPECT_TRUE(ask("No"));
    EXPECT_FALSE(ask("No"));
    deviceTime_ += TimeSpan::FromDays(13.9);
    EXPECT_FALSE(ask("No"));
    // Brings the total to 14.1 days, just past the two weeks, while 13.9 was still too early.
    deviceTime_ += TimeSpan::FromDays(0.2);
    EXPECT_TRUE(ask("Yes"));
    deviceTime_ += TimeSpan::FromDays(20);
    EXPECT_FALSE(ask("Yes")) << "the device has asked";
    // The callback ran once, for the agreement; neither the refusal nor the calls without a
    // question reached it.
    EXPECT_THAT(answers, ElementsAre(true));
}

}  // namespace
}  // namespace Qarn
