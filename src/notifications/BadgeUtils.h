#pragma once

#include <cstdint>

#include "map/CampaignDifficulty.h"
#include "map/RaidIds.h"
#include "shell/GameStateId.h"

namespace Qarn {

namespace GameConfigs {
struct LibCampaign;
}

// Count what waits for the player behind the buttons of the menus. A button shows the number as a badge, and none for
// 0. Counting changes nothing. The player's save must be loaded.
class BadgeUtils {
public:
    // What the lobby's button to a screen shows. Screens without a badge have 0.
    static std::int32_t GetBadgeCount(GameStateId screen);

    // To be called when the player has been on a screen. It ends the lesson about it.
    static void MarkIntroduced(GameStateId screen);

    // Whether the player can pay for an upgrade of a card.
    static bool CanUpgradeCard();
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
    // 1 while the merchant has goods that the player hasn't seen.
    static std::int32_t GetMerchantBadgeCount();
    // What the clan has to tell: new messages, applicants for the leader, and that the player can ask for materials.
    static std::int32_t GetClansBadgeCount();
    // 1 while a stage of the clan's quests, or of its shop, waits that the player hasn't looked at.
    static std::int32_t GetClanQuestBadgeCount();
    static std::int32_t GetClanQuestShopBadgeCount();
    // Offers and gifts that the player hasn't seen.
    static std::int32_t GetOffersBadgeCount();
    // 1 while an assault waits that the player hasn't seen, or shards that have to be used before the next one.
    static std::int32_t GetShardShopBadgeCount();
    static std::int32_t GetShopBadgeCount() {
        return GetOffersBadgeCount() + GetChestBadgeCount() + GetClanQuestShopBadgeCount() + GetShardShopBadgeCount();
    }
    // Messages that the player hasn't read.
    static std::int32_t GetInboxBadgeCount();
    // 1 while today's reward of the calendar waits.
    static std::int32_t GetCalendarBadgeCount();
    // 1 while gems wait for the player who signs in, until they have looked at that screen since the game started.
    // Beginners have nothing to lose yet, and aren't asked.
    static std::int32_t GetAccountBadgeCount();
    // Whether the campaign is open, and the player hasn't visited it yet.
    static bool IsNewCampaign(const GameConfigs::LibCampaign& campaign);
    static std::int32_t GetUnseenCampaignCount(CampaignDifficulty difficulty);
    // Whether raids are open to the player that they haven't looked at yet.
    static bool CheckForTutorialRaidBadge();
    static bool CheckForTutorialRaidBadge(RaidTier tier);
    // To be called when the player has looked at them.
    static void MarkRaidsIntroduced(RaidTier tier);
};

}  // namespace Qarn
