/*
 * Sends an analytics event with the player's level, the days since the install and the time
 * played, for callers that have found out that this clan is the first.
 */
#include "clans/ClanAnalyticsUtil.h"

#include <fmt/format.h>

#include "analytics/AnalyticsManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

void ClanAnalyticsUtil::HandleFirstClanJoined() {
    PlayerSaveData& save = PlayerSave();
    // Whole seconds, since the parts below come from integer division and remainders. 3725 seconds
    // become 01h:02m:05s.
    const auto seconds = static_cast<std::int64_t>(save.GetPlayerTracker().TotalGameTimeSpan().TotalSeconds());
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "Join_1st_Clan",
        {{"AvatarLevel", std::to_string(save.GetAvatarSaveData().GetAvatarLevel())},
         {"Day", std::to_string(save.GetPlayerTracker().DaysSinceInstall())},
         {"GameTime", fmt::format("{:02}h:{:02}m:{:02}s", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60)}},
        ProviderId::AnalyticsSdk);
}

}  // namespace Qarn
