#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of local notifications, which the player can switch off one by one.
ENGINE_ENUM(LocalNotificationCategoryId, std::int32_t, EnergyFull, Chest, Quests, Raids, ComeBack, Mission,
            ClanResourceRequest, AttendanceRewards)

ENGINE_ENUM(LocalNotificationId, std::int32_t, EnergyFull, ChestArrivedDaily, ChestArrived4Hour,
            NewQuestAvailableBeginner, NewQuestAvailableEasy, NewQuestAvailableMedium, NewQuestAvailableHard,
            NewQuestAvailableExpert, NewQuestAvailableNightmare, NewQuestAvailableDefault, RaidWarning2Hour, ComeBack,
            MissionOver, MissionRefresh, ClanResourceRequest, AttendanceRewardsReady, AttendanceRewardsReset)

namespace Constants::AndroidLocalNotification {

inline constexpr std::string_view DEFAULT_LARGE_ICON_NAME = "large_icon";

}  // namespace Constants::AndroidLocalNotification
}  // namespace Qarn
