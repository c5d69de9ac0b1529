/*
 * Turns the state of the save into a list of delayed messages and hands it to the device in one
 * piece. ScheduleLocalNotifications makes a Plan, runs one of its methods for each category that
 * is switched on, and passes the sorted list to LocalNotifications. The methods measure their
 * delays from the moment at which the Plan was made, and leave out what has no text in the config.
 * The switched-off categories are kept as a JSON array of names in Engine::Settings. The
 * constructor reads them once, and each change writes them again.
 */
#include "notifications/LocalNotificationManager.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibLocalNotificationsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/base/Enum.h"
#include "engine/files/Settings.h"
#include "engine/services/CrashReports.h"
#include "engine/services/LocalNotifications.h"
#include "framework/Logging.h"
#include "localization/LocalizationManager.h"
#include "quests/MissionsManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/AttendanceRewardsManager.h"

namespace Qarn {

using Engine::DateTime, Engine::LocalNotifications, Engine::TimeSpan;
using Category = LocalNotificationCategoryId;
using Id = LocalNotificationId;

namespace {

// Collects the notifications for a player who leaves the game now.
class Plan {
public:
    explicit Plan(GameManager& game) : game_(game) {}

    void AddEnergy() {
        AddIfFarEnough(Id::EnergyFull, game_.CurrencyRegeneratorsManager()->EnergyRegenerator().TimeUntilMaxCurrency());
    }

    void AddChests() {
        for (const auto& [chest, id] : texts_.GetChestIdLocalNotificationIdPairs()) {
            // A reset time that has passed gives a negative delay, which AddIfFarEnough drops as
            // long as the minimum isn't negative.
            if (const auto time = save_.GetChestsSaveData().GetChestResetTime(chest)) AddIfFarEnough(id, *time - now_);
        }
    }

    void AddQuests() {
        for (const auto& [key, slot] : save_.GetQuestsProgress().SlotsProgress()) {
            if (!slot.Date()) continue;
            AddIfFarEnough(texts_.GetLocalNotificationIdByQuestSlotKey(key), *slot.Date() - now_);
        }
    }

    // Announces the first cards that are back, and new missions if any can still come.
    void AddMissions() {
        const MissionsManager& missions = *game_.MissionsManager();
        std::optional<DateTime> firstBack;
        bool canComeNew = false;
        for (const std::string& key : missions.GetAvailableMissionSlotKeys()) {
            const MissionState state = missions.GetSlotState(key);
            // This compares by the order of the enum's values: a state counts if it is declared
            // before Active. Reordering MissionState would change who hears of new missions.
            canComeNew |= state < MissionState::Active;
            if (state != MissionState::Active) continue;
            // GetSlotState has read the finish date before it reports Active, so the optional
            // holds a value here.
            const DateTime back = *missions.GetFinishDate(key);
            firstBack = firstBack ? std::min(*firstBack, back) : back;
        }
        // If missions end in 2, 5 and 9 hours, one message is planned, for 2 hours from now. No
        // minimum applies to it, nor to the refresh below.
        if (firstBack) Add(Id::MissionOver, *firstBack - now_);
        if (canComeNew && missions.GetRefreshDate()) Add(Id::MissionRefresh, *missions.GetRefreshDate() - now_);
    }

    // Warns of the raid that ends first, if the player hasn't completed it.
    void AddRaids() {
        const auto* text = texts_.GetLocalNotification(Id::RaidWarning2Hour);
        // The minimum serves as the lead of the warning here, so without one there is no moment to
        // plan for.
        if (!text || !text->minimumTimeToSchedule) return;
        const GameConfigs::LibRaid* first = nullptr;
        TimeSpan timeLeft = TimeSpan::Max();
        for (const std::string& key : save_.GetRaidsProgress().GetIncompleteRaidKeys()) {
            const GameConfigs::LibRaid* raid = game_.LibraryManager()->RaidsData().GetRaid(key);
            // A raid that the config no longer has counts as one without time left. The next line
            // skips it, so `first` never becomes null again.
            const TimeSpan time = raid ? raid->scheduler.GetTimeLeft(now_) : TimeSpan();
            if (time <= TimeSpan() || time >= timeLeft) continue;  // a closed raid has no time left
            first = raid;
            timeLeft = time;
        }
        // Once the raid that ends first is within the lead, nothing is planned. Raids that end
        // later aren't considered instead.
        if (!first || timeLeft <= *text->minimumTimeToSchedule) return;
        const Engine::Markup title = LocalizationManager::Instance().Translate(first->titleKey);
        // With a lead of 2 hours and a raid that ends in 5 hours, the message comes in 3 hours.
        Add(*text, timeLeft - *text->minimumTimeToSchedule, {title});
    }

    void AddComeBack() {
        const auto* text = texts_.GetLocalNotification(Id::ComeBack);
        if (!text || !text->recurringTimeIntervals) return;
        // Each interval becomes a message of its own with the same text, so intervals of 1, 3 and
        // 7 days give three of them.
        for (const TimeSpan delay : *text->recurringTimeIntervals) Add(*text, delay);
    }

    void AddClanResourceRequest() {
        const std::int64_t time = save_.GetClanSaveData().TimestampNextResourceRequestAvailableAt();
        // A timestamp of 0 means that there is nothing to wait for. Any other is read as Unix
        // seconds.
        if (time != 0) AddIfFarEnough(Id::ClanResourceRequest, DateTime::FromUnixSeconds(time) - now_);
    }

    // On the last day of a month only the next month is announced.
    void AddAttendanceRewards() {
        const DateTime tomorrow = AttendanceRewardsManager::CalculateBeginningOfNextDay(now_);
        const DateTime nextMonth = AttendanceRewardsManager::CalculateBeginningOfNextMonth(now_);
        // On 30 January this announces the reward of the 31st, and the next line the reset on 1
        // February. On 31 January both dates are 1 February, and this line is skipped.
        if (tomorrow != nextMonth) Add(Id::AttendanceRewardsReady, tomorrow - now_);
        Add(Id::AttendanceRewardsReset, nextMonth - now_);
    }

    // Moves the list out of the plan, so call it once, after the Add methods. Messages with equal
    // delays keep the order in which they were added.
    std::vector<LocalNotifications::Notification> Take() {
        std::ranges::stable_sort(notifications_, {}, &LocalNotifications::Notification::delay);
        return std::move(notifications_);
    }

private:
    using Text = GameConfigs::LibLocalNotificationData;

    // For events that aren't worth a message when they are close. The delay must be longer than
    // the minimum: with a minimum of 1 hour, exactly 1 hour is dropped. A text without a minimum
    // is never planned this way.
    void AddIfFarEnough(Id id, TimeSpan delay) {
        const Text* text = texts_.GetLocalNotification(id);
        if (text && text->minimumTimeToSchedule && delay > *text->minimumTimeToSchedule) Add(*text, delay);
    }
    void Add(Id id, TimeSpan delay) {
        if (const Text* text = texts_.GetLocalNotification(id)) Add(*text, delay);
    }
    void Add(const Text& text, TimeSpan delay, const Engine::TextArguments& arguments = {}) {
        if (delay > TimeSpan::FromDays(365)) return;  // only a damaged save has such times
        // The text is translated now and stored as it is, so it keeps the language that the game
        // has at this moment.
        notifications_.push_back(
            {delay, LocalizationManager::Instance().Translate(text.descriptionTextKey, arguments).text});
    }

    GameManager& game_;
    PlayerSaveData& save_ = PlayerSave();
    // Reads game_, so it has to stay declared after it: members are initialized in the order of
    // their declaration.
    const GameConfigs::LibLocalNotificationsData& texts_ = game_.LibraryManager()->LocalNotificationsData();
    // Taken once, so that all delays of a plan share the same starting point and can be sorted
    // against each other.
    const DateTime now_ = Now();
    std::vector<LocalNotifications::Notification> notifications_;
};

// A category without an entry here is never planned, even if it is switched on. The order matters
// just for messages with equal delays.
constexpr std::pair<Category, void (Plan::*)()> Kinds[] = {
    {Category::EnergyFull, &Plan::AddEnergy}, {Category::ClanResourceRequest, &Plan::AddClanResourceRequest},
    {Category::Chest, &Plan::AddChests},      {Category::Quests, &Plan::AddQuests},
    {Category::Mission, &Plan::AddMissions},  {Category::Raids, &Plan::AddRaids},
    {Category::ComeBack, &Plan::AddComeBack}, {Category::AttendanceRewards, &Plan::AddAttendanceRewards},
};

}  // namespace

LocalNotificationManager::LocalNotificationManager(GameManager& game) : game_(game) {
    const std::string disabled = Engine::Settings::GetText(DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY, "[]");
    // If a value throws halfway, the categories added before it stay switched off and the others
    // count as switched on.
    try {
        const Json names = ParseJson(disabled);
        for (const Json& name : names.Values()) {
            // A name that matches no category is skipped, and the rest of the list still counts.
            if (const auto category = Engine::Enum::Parse<Category>(name.AsText())) {
                disabledNotificationCategories_.Add(*category);
            }
        }
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The disabled notifications can't be read: {0}", error.what());
    }
    const auto translate = [](const char* key) { return LocalizationManager::Instance().Translate(key).text; };
    LocalNotifications::Instance().SetChannel({.id = "general",
                                               .name = translate("APP_NOTIFICATION_GENERAL_CHANNEL_TITLE"),
                                               .description = translate("APP_NOTIFICATION_GENERAL_CHANNEL_TEXT")});
    CancelAllLocalNotifications();
}

void LocalNotificationManager::ScheduleLocalNotifications() {
    Plan plan(game_);
    for (const auto& [category, add] : Kinds) {
        if (IsNotificationCategoryDisabled(category)) continue;
        // Each kind has its own try block, so a bad date costs just the rest of its own messages.
        // What the method had added before stays in the plan.
        try {
            (plan.*add)();
        } catch (const std::exception& error) {
            Brimwick::Logging::LogWarningFormat("The save has an impossible time: {0}", error.what());
        }
    }
    auto notifications = plan.Take();
    Engine::CrashReports::Instance().SetValue("ScheduledLocalNotificationCount", std::to_string(notifications.size()));
    LocalNotifications::Instance().Plan(std::move(notifications));
}

// Cancelling is the same as planning an empty list.
void LocalNotificationManager::CancelAllLocalNotifications() { LocalNotifications::Instance().Plan({}); }

void LocalNotificationManager::SaveNotificationCategorySetting(Category category, bool isOn) {
    if (isOn) {
        disabledNotificationCategories_.Remove(category);
    } else {
        disabledNotificationCategories_.Add(category);
    }
    if (disabledNotificationCategories_.IsEmpty()) {
        // Without the key the constructor falls back to "[]", which again means that nothing is
        // switched off.
        return Engine::Settings::Delete(DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY);
    }
    Json names = Json::Array();
    // The constructor parses these names back, so renaming a category would lose the player's
    // choice for it.
    for (const Category disabled : disabledNotificationCategories_) names.Append(Engine::Enum::Name(disabled));
    Engine::Settings::SetText(DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY, PrintJson(names));
}

}  // namespace Qarn
