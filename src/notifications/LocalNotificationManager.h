#pragma once

#include "engine/base/OrderedMap.h"
#include "shell/LocalNotificationIds.h"

namespace Qarn {

class GameManager;

// Plans what the device tells the player while the game is closed: that energy is full, a chest has arrived, and so on.
// The player can switch off each category.
class LocalNotificationManager {
public:
    static constexpr const char* DISABLED_LOCAL_NOTIFICATION_CATEGORIES_KEY = "DisabledLocalNotificationCategories";

    // Cancels what an earlier run has planned.
    explicit LocalNotificationManager(GameManager& game);

    // Is called when the player leaves the game. The player's save must be loaded.
    void ScheduleLocalNotifications();
    void CancelAllLocalNotifications();

    bool IsNotificationCategoryDisabled(LocalNotificationCategoryId category) const {
        return disabledNotificationCategories_.Contains(category);
    }
    // The setting is stored at once. It counts from the next time that the player leaves.
    void SaveNotificationCategorySetting(LocalNotificationCategoryId category, bool isOn);

private:
    GameManager& game_;
    Engine::OrderedSet<LocalNotificationCategoryId> disabledNotificationCategories_;
};

}  // namespace Qarn
