#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/ChestId.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "shell/LocalNotificationIds.h"

namespace Qarn::GameConfigs {

struct LibLocalNotificationData final : JsonRecord {
    std::string localNotificationName;  // only for whoever reads the file
    std::string descriptionTextKey;
    // If what it is about happens sooner, there is no notification. Without a value there never is one.
    std::optional<Engine::TimeSpan> minimumTimeToSchedule;
    // The times after which a player who stays away is called back.
    std::optional<std::vector<Engine::TimeSpan>> recurringTimeIntervals;

private:
    void Fields(JsonFields& f) override;
};

// Texts and times of the notifications that the device shows while the game isn't open.
class LibLocalNotificationsData final : public JsonRecord {
public:
    using ChestNotifications = Engine::OrderedMap<ChestId, LocalNotificationId>;

    // Returns null if there is none.
    const LibLocalNotificationData* GetLocalNotification(LocalNotificationId id) const {
        return notifications_.Find(id);
    }
    const ChestNotifications& GetChestIdLocalNotificationIdPairs() const { return ofChests_; }
    LocalNotificationId GetLocalNotificationIdByQuestSlotKey(std::string_view key) const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<LocalNotificationId, LibLocalNotificationData> notifications_;
    ChestNotifications ofChests_;
    Engine::OrderedMap<std::string, LocalNotificationId> ofQuestSlots_;
};

}  // namespace Qarn::GameConfigs
