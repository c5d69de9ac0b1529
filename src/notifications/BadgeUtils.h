#pragma once

#include <cstdint>

#include "map/CampaignDifficulty.h"
#include "shell/GameStateId.h"

namespace Qarn {

// Count what waits for the player behind the buttons of the menus. A button shows the number as a badge, and none for
// 0. Counting changes nothing. The player's save must be loaded.
class BadgeUtils {
public:
    // What the lobby's button to a screen shows. Screens without a badge have 0.
    static std::int32_t GetBadgeCount(GameStateId screen);

    // New cards in the collection.
    static std::int32_t GetCardsBadgeCount();
    // Empty slots of the avatar for which the player owns equipment.
    static std::int32_t GetAvatarBadgeCount();
    // Places that the player can search again.
    static std::int32_t GetScavengeBadgeCount();
    // Quests that are new or completed.
    static std::int32_t GetQuestBadgeCount();
    // Missions that are new or over.
    static std::int32_t GetMissionBadgeCount();
    // Chests that can be opened.
    static std::int32_t GetChestBadgeCount();
    // Offers and gifts that the player hasn't seen.
    static std::int32_t GetOffersBadgeCount();
    static std::int32_t GetShopBadgeCount() { return GetOffersBadgeCount() + GetChestBadgeCount(); }
    // Messages that the player hasn't read.
    static std::int32_t GetInboxBadgeCount();
    // 1 while today's reward of the calendar waits.
    static std::int32_t GetCalendarBadgeCount();
    // 1 while gems wait for the player who signs in, until they have looked at that screen since the game started.
    // Beginners have nothing to lose yet, and aren't asked.
    static std::int32_t GetAccountBadgeCount();
    // Campaigns that are open, but that the player hasn't visited.
    static std::int32_t GetUnseenCampaignCount(CampaignDifficulty difficulty);
    // Whether raids are open and still have to be explained.
    static bool CheckForTutorialRaidBadge();
};

}  // namespace Qarn
