#pragma once

#include <optional>
#include <string>

#include "cards/rewards/RewardItem.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

class PlayerSaveData;

// A reward that the player has just been given, and what it was for.
struct ClaimedReward {
    UI::TextMessageConfig texts = {};
    RewardItemList rewards = {};  // what was left to chance is drawn
    std::string picture = {};     // sprite of the place that the player has reached
};

// What the player has earned for a great deed waits in the save until the lobby hands it over: a raid, the milestones
// and stars of campaigns and invasions, an assault. So does what has no room in the inbox. Each function gives the
// player the first such reward in a single step. It returns none if nothing waits, so it can be called again and again.
using ClaimWaitingReward = std::optional<ClaimedReward> (*)(PlayerSaveData& save);

std::optional<ClaimedReward> ClaimRaidReward(PlayerSaveData& save);
std::optional<ClaimedReward> ClaimCampaignMilestone(PlayerSaveData& save);
std::optional<ClaimedReward> ClaimPerfectCampaign(PlayerSaveData& save);
std::optional<ClaimedReward> ClaimPerfectAssault(PlayerSaveData& save);
std::optional<ClaimedReward> ClaimInvasionReward(PlayerSaveData& save);
// The gems for signing in, if the game ended before the account screen gave them.
std::optional<ClaimedReward> ClaimLoginIncentive(PlayerSaveData& save);
// The oldest daily gems of a subscription, if the inbox is full.
std::optional<ClaimedReward> ClaimSurplusGems(PlayerSaveData& save);

}  // namespace Qarn
