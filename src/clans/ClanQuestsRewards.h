#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>

#include "cards/rewards/RewardItem.h"
#include "clans/ClanQuests.h"

namespace Qarn {

// What a board gives to each member who takes part. The save marks a reward in the same step in which the player gets
// it, so that each comes once, however often it is asked for. Functions that claim something return what the player has
// got.
class ClanQuestsRewards {
public:
    static bool HasRewardsToClaim(const ClanQuests& quests);

    // For a task and for a row that the clan has completed. Both are empty if there is nothing to claim.
    static RewardItemList ClaimRow(const ClanQuests& quests, std::size_t row, std::size_t slot);
    static RewardItemList ClaimBannerRow(const ClanQuests& quests, std::size_t row);
    // All of them at once.
    static RewardItemList ClaimAll(const ClanQuests& quests);

    struct Promotion {
        RewardItemList rewards;
        std::int32_t league = 0;  // to which the clan rises
    };
    // For the whole board. Returns none if it isn't complete, or claimed already. It is lost at the end of the season.
    static std::optional<Promotion> ClaimLeagueReward(const ClanQuests& quests);

    // Puts all of them into the inbox: the player has left the clan, and doesn't see the board any more.
    static void SendToInbox(const ClanQuests& quests);

private:
    // Whether the player takes part, and the save has the claims of this season. Those of others are forgotten, so that
    // everything would seem to be unclaimed.
    static bool CanClaim(const ClanQuests& quests);
    // These mark rewards as claimed and return them, before chance has drawn what the player gets.
    static RewardItemList MarkRow(const ClanQuests& quests, std::size_t row, std::size_t slot);
    static RewardItemList MarkBannerRow(const ClanQuests& quests, std::size_t row);
    static RewardItemList MarkAll(const ClanQuests& quests);
    static std::optional<RewardItemList> MarkLeagueReward(const ClanQuests& quests);
};

}  // namespace Qarn
