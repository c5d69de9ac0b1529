/*
 * Looks up which notification belongs to a quest slot and binds the notification texts, times and
 * both id maps to JSON.
 */
#include "config/LibLocalNotificationsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

LocalNotificationId LibLocalNotificationsData::GetLocalNotificationIdByQuestSlotKey(std::string_view key) const {
    const LocalNotificationId* id = ofQuestSlots_.Find(key);
    // A slot key that the map lacks still gets a notification, the default one, so callers needn't
    // handle a missing entry.
    return id ? *id : LocalNotificationId::NewQuestAvailableDefault;
}

void LibLocalNotificationData::Fields(JsonFields& f) {
    f("LocalNotificationName", localNotificationName)("DescriptionTextKey", descriptionTextKey);
    f("MinimumTimeToSchedule", minimumTimeToSchedule)("RecurringTimeIntervals", recurringTimeIntervals);
}

void LibLocalNotificationsData::Fields(JsonFields& f) {
    f("LocalNotifications", notifications_)("ChestIdToLocalNotificationIds", ofChests_);
    f("QuestSlotKeyToLocalNotificationIds", ofQuestSlots_);
}

}  // namespace Qarn::GameConfigs
