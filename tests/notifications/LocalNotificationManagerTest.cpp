#include "notifications/LocalNotificationManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/files/Settings.h"
#include "engine/services/CrashReportsStandIn.h"
#include "engine/services/LocalNotificationsStandIn.h"
#include "shell/timing/CoroutinesManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty;
using enum LocalNotificationCategoryId;

using Lines = std::vector<std::string>;

// The game is left on 1 May at noon. Raids last a day, every other day.
class LocalNotificationManagerTest : public SaveTest {
protected:
    LocalNotificationManagerTest() {
        // Times are in milliseconds, so 3600000 is one hour. The limit has to be exceeded: a chest
        // due in exactly 1 hour isn't planned, one due in 1.5 hours is. The {0} in the raid text
        // is replaced by the raid's title, which gives "raid Iron".
        Configure(Configuration::LOCAL_NOTIFICATIONS_DATA_FILE, R"({"LocalNotifications": {
            "EnergyFull": {"DescriptionTextKey": "energy", "MinimumTimeToSchedule": 3600000},
            "ChestArrivedDaily": {"DescriptionTextKey": "chest", "MinimumTimeToSchedule": 3600000},
            "NewQuestAvailableDefault": {"DescriptionTextKey": "quest", "MinimumTimeToSchedule": 3600000},
            "ClanResourceRequest": {"DescriptionTextKey": "clan", "MinimumTimeToSchedule": 3600000},
            "RaidWarning2Hour": {"DescriptionTextKey": "raid {0}", "MinimumTimeToSchedule": 7200000},
            "MissionOver": {"DescriptionTextKey": "mission"}, "MissionRefresh": {"DescriptionTextKey": "missions"}},
            "ChestIdToLocalNotificationIds": {"DAILY": "ChestArrivedDaily"}})");
        Configure(Configuration::MISSIONS_DATA_FILE, R"({"MissionSlotsDifficultyTitles": {}, "MissionSlots": {
            "slot1": {"Missions": {"patrol": {}}}, "slot2": {"Missions": {"patrol": {}}}, "slot3": {}}})");
        // A unit of 86400000 ms is one day, and Total 2 makes a cycle of two days. On 1 May the
        // raids of Part 0 run and the one of Part 1 doesn't. They end at midnight, 12 hours after
        // noon, so a warning two hours ahead comes after 10.
        Configure(Configuration::RAIDS_DATA_FILE, R"({"Raids": [
            {"Id": "open", "TitleKey": "Iron", "Scheduler": {"Part": 0, "Total": 2, "Unit": 86400000}},
            {"Id": "twin", "TitleKey": "Twin", "Scheduler": {"Part": 0, "Total": 2, "Unit": 86400000}},
            {"Id": "closed", "TitleKey": "Orc", "Scheduler": {"Part": 1, "Total": 2, "Unit": 86400000}}]})");
    }

    // "3 chest" for a notification after three hours.
    Lines Leave() {
        // The manager lives for one call, so nothing it holds reaches the next Leave(). A new plan
        // also replaces the one before it: a second call in the same test expects only its own
        // lines.
        LocalNotificationManager(*GameManager::Instance()).ScheduleLocalNotifications();
        Lines lines;
        for (const auto& [delay, text] : service_.Planned())
            lines.push_back(fmt::format("{} {}", delay.TotalHours(), text));
        return lines;
    }
    // The mission is in the tables of both slot1 and slot2, so the result fits either of them.
    static MissionSlotProgress SentFor(double hours) {
        MissionSlotProgress progress;
        progress.missionId = "patrol";
        progress.finishDate = In(hours);
        return progress;
    }
    // Negative hours give a time in the past. The date is worked out at the call, so it depends on
    // where the clock stands then.
    static DateTime In(double hours) {
        return NetworkTimeManager::Instance().CurrentTime() + TimeSpan::FromHours(hours);
    }

    Engine::LocalNotificationsStandIn& service_ =
        Engine::LocalNotifications::Install<Engine::LocalNotificationsStandIn>();
    Engine::CrashReportsStandIn& reports_ = Engine::CrashReports::Install<Engine::CrashReportsStandIn>();
};

// Each case compares the whole plan, so a line too many fails just like a missing one. Two raids
// are open in every case; "nothing waits" therefore also shows that a raid the player hasn't begun
// gets no warning.
TEST_F(LocalNotificationManagerTest, AnnouncesWhatComesWhileThePlayerIsAway) {
    const auto beginRaid = [](const char* id) {
        Document()
            .GetRaidsProgress()
            .InsertRaidProgress(id, 1)
            .InsertGradeProgress(RaidGradeKey::Easy)
            .worldProgress.GetOrCreateMapNodeProgress(1)
            .SetStarsEarned(1);
    };
    const auto loadQuest = [](double hours) {
        Document().GetQuestsProgress().GetOrCreateQuestSlotProgress("easy1").ConsumeQuest(TimeSpan::FromHours(hours));
    };
    struct Case {
        const char* what;
        std::function<void()> prepare;
        Lines planned;
    };
    // Some of the lambdas capture beginRaid and loadQuest by reference, so those two have to be
    // declared outside the loop and outlive the vector.
    for (const Case& test : std::vector<Case>{
             {"nothing waits", [] {}, {}},
             {"a chest that comes too soon",
              [] { Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, In(1)); },
              {}},
             {"a chest",
              [] { Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, In(1.5)); },
              {"1.5 chest"}},
             {"a chest that came long ago",
              [] { Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, In(-50)); },
              {}},
             {"a quest, and an earlier chest",
              [&] {
                  loadQuest(3);
                  Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, In(2));
              },
              {"2 chest", "3 quest"}},
             {"a clan's answer",
              [] { Document().GetClanSaveData().SetTimestampNextResourceRequestAvailableAt(In(8).UnixSeconds()); },
              {"8 clan"}},
             {"times of a damaged save don't matter to the others",
              [&] {
                  // Both times lie at the far end of their range, where adding to them or changing
                  // their unit can overflow. They must give no line of their own and leave the
                  // quest's 3 hours as they are.
                  Document().GetClanSaveData().SetTimestampNextResourceRequestAvailableAt(INT64_MAX);
                  Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, Engine::DateTime(9999, 12, 31, 23));
                  loadQuest(3);
              },
              {"3 quest"}},
             {"cards on two missions, and a slot without any",
              [] {
                  // The first slot has the later mission, so the choice has to go by time and not
                  // by slot: 4 hours wins over 9, and the second mission gets no line. The refresh
                  // is announced separately.
                  MissionsProgress& missions = Document().GetMissionsProgress();
                  missions.SetMissionSlotProgress("slot1", SentFor(9));
                  missions.SetMissionSlotProgress("slot2", SentFor(4));
                  missions.SetRefreshDate(In(60));
              },
              {"4 mission", "60 missions"}},
             {"a closed raid", [&] { beginRaid("closed"); }, {}},
             {"a closed raid and two that end together",
              [&] {
                  // The closed raid is begun first, so passing over it must not end the search.
                  // The other two share a single warning.
                  beginRaid("closed");
                  beginRaid("open");
                  beginRaid("twin");
              },
              {"10 raid Iron"}},
             {"a raid that this version doesn't know",
              [&] {
                  beginRaid("new");
                  beginRaid("open");
              },
              {"10 raid Iron"}},
         }) {
        SCOPED_TRACE(test.what);
        // A new default save keeps the chests, missions and raids of one case out of the next. It
        // has to be set before prepare(), which reaches the save through Document().
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        test.prepare();
        EXPECT_EQ(Leave(), test.planned);
    }
}

TEST_F(LocalNotificationManagerTest, AnnouncesTheNextDailyReward) {
    // This table takes the place of the constructor's, so no other category can add a line.
    Configure(Configuration::LOCAL_NOTIFICATIONS_DATA_FILE, R"({"LocalNotifications": {
        "AttendanceRewardsReady": {"DescriptionTextKey": "day"},
        "AttendanceRewardsReset": {"DescriptionTextKey": "month"}}})");
    // Midnight is 12 hours away. The first of June is 30 days and 12 hours away, which makes 30 *
    // 24 + 12 = 732.
    EXPECT_THAT(Leave(), ElementsAre("12 day", "732 month"));
    clock_.SetNetworkTimestamp({2024, 5, 31, 18, 0, 0, Engine::DateKind::Utc});
    EXPECT_THAT(Leave(), ElementsAre("6 month")) << "tomorrow is a new month";
    // The report tells how many the last Leave() planned, not the 3 of both calls together.
    EXPECT_EQ(*reports_.FindValue("ScheduledLocalNotificationCount"), "1");
}

TEST_F(LocalNotificationManagerTest, AnnouncesFullEnergy) {
    Configure(Configuration::DEFAULT_PLAYER_SAVE_DATA_FILE, R"({"StartCurrencies": {"Energy": 20}})");
    auto owned = std::make_unique<EnergyRegenRemoteConfig>();
    owned->ReadDefaults(Json::Object("EnergyRechargeAmount", 1, "EnergyRechargeSeconds", 3600));
    owned->UseDefaults();
    RemoteConfigManager::Instance().AddConfig(std::move(owned), RemoteConfigType::EnergyRegen);
    // Regeneration counts from this moment, so no energy has built up yet.
    Document().SetCurrencyRegeneratorTimestamp(CurrencyType::Energy, In(0));
    CurrencyRegeneratorsManager& energy = *GameManager::Instance()->CurrencyRegeneratorsManager();
    energy.Startup(Engine::SceneObject::Create().Add<CoroutinesManager>());
    const Lines planned = Leave();
    ASSERT_EQ(planned.size(), 1);
    // The expected time comes from the regenerator itself, so the test doesn't depend on the
    // maximum, as long as 20 is below it and the 120 further down are not.
    EXPECT_EQ(planned[0], fmt::format("{} energy", energy.EnergyRegenerator().TimeUntilMaxCurrency().TotalHours()));
    Document().AddCurrency(CurrencyType::Energy, 100, "Test");
    EXPECT_THAT(Leave(), IsEmpty());
}

// Every step makes a new manager, so a choice can pass from one to the next only through the
// stored settings.
TEST_F(LocalNotificationManagerTest, SwitchedOffCategoriesStayOff) {
    Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, In(5));
    const auto stored = [] {
        return Engine::Settings::GetText(LocalNotificationManager::DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY, "none");
    };
    GameManager& game = *GameManager::Instance();
    LocalNotificationManager(game).SaveNotificationCategorySetting(Chest, false);
    EXPECT_EQ(stored(), R"(["Chest"])");
    EXPECT_THAT(Leave(), IsEmpty());
    LocalNotificationManager(game).SaveNotificationCategorySetting(Chest, true);
    // The fallback text means that the key is gone: switching the last category on again leaves no
    // empty list behind.
    EXPECT_EQ(stored(), "none");
    EXPECT_THAT(Leave(), ElementsAre("5 chest"));

    // Only the last text starts with a bracket and a quote, so only there is the category expected
    // to be off. An unknown name is passed over and the "Chest" after it still counts, but an
    // element that isn't text makes the whole list void.
    for (const char* damaged : {"[", "7", R"([{}, "Chest"])", R"(["Dragons", "Chest"])"}) {
        Engine::Settings::SetText(LocalNotificationManager::DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY, damaged);
        LocalNotificationManager manager(game);
        EXPECT_EQ(manager.IsNotificationCategoryDisabled(Chest), std::string(damaged).starts_with("[\"")) << damaged;
    }
}

}  // namespace
}  // namespace Qarn
