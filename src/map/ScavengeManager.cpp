/*
 * Decides which places can be searched, and carries out searches and resets. It keeps no state of
 * its own: play counts and the reset time are in the scavenge progress of the player's save, the
 * paid resets of the day in its quota data, and the limits in the configuration and the VIP level.
 * ResetIfDue comes first, so that the other answers belong to the current day. Scavenge and Reset
 * don't check again whether they are allowed, so callers ask GetState before.
 */
#include "map/ScavengeManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "analytics/AnalyticsManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "engine/base/Random.h"
#include "map/ScavengeRewardDrawMechanism.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"

namespace Qarn {

namespace {

const GameConfigs::LibScavengeLevelData& Data() { return Configuration().ScavengeLevelData(); }
ScavengeModeProgress& Progress() { return PlayerSave().GetScavengeModeProgress(); }

}  // namespace

ScavengeState ScavengeManager::GetState(const LibScavengeLevel& level) {
    if (!CheckScavengeLevelUnlocked(level)) return ScavengeState::Locked;
    if (GetPlaysLeft(level) > 0) return ScavengeState::Open;
    // Paid resets are counted per day for all places together, so a reset at one place also uses
    // up the allowance of the others.
    if (GetResetCount() < VipManager::CurrentVip().dailyScavengeResets) return ScavengeState::Resettable;
    return GetVipLevelForNextReset() > 0 ? ScavengeState::VipLocked : ScavengeState::Spent;
}

bool ScavengeManager::CheckScavengeLevelUnlocked(const LibScavengeLevel& level) {
    const CampaignProgress* campaign = PlayerSave().GetCampaignModeProgress().GetCampaignProgress(level.campaignId);
    const MapNodeProgress* node = campaign ? campaign->worldProgress.GetMapNodeProgress(level.mapNode) : nullptr;
    // One star is enough. A campaign or node without progress counts as locked.
    return node && node->StarsEarned() > 0;
}

bool ScavengeManager::IsAnyLevelUnlocked() {
    return std::ranges::any_of(Data().ScavengeLevelList(), CheckScavengeLevelUnlocked);
}

Engine::TimeSpan ScavengeManager::TimeUntilReset() {
    const auto time = Progress().ScavengeResetTime();
    // Negative once the time has passed, and zero if no time is set.
    return time ? *time - Now() : Engine::TimeSpan();
}

// The next reset is never more than a day away. A later one comes from a clock that was wrong, and mustn't block the
// player until then.
bool ScavengeManager::ResetIfDue() {
    const Engine::TimeSpan left = TimeUntilReset();
    // The time must be set, because TimeUntilReset returns zero without one, which would look due.
    // With 23 hours left nothing happens; with 25 hours the reset comes at once.
    const bool isDue =
        Progress().ScavengeResetTime() && (left <= Engine::TimeSpan() || left > Engine::TimeSpan::FromDays(1));
    // While the save can't be changed, the reset stays due and a later call makes up for it.
    if (!isDue || !AccountManager::CanChangePlayerSave()) return false;
    Progress().ResetAllScavenges();
    return true;
}

std::int32_t ScavengeManager::GetPlaysLeft(const LibScavengeLevel& level) {
    const ScavengeLevelProgress* progress = Progress().GetScavengeLevelProgress(level.scavengeLevelId);
    // A place without progress has been searched 0 times. The lower bound matters if the count
    // exceeds the limit: 5 plays with a limit of 3 give 0, not -2.
    return std::max(Data().MaximumPlayTimes() - (progress ? progress->GetPlayCount() : 0), 0);
}

RewardItemList ScavengeManager::Scavenge(const LibScavengeLevel& level) {
    // Lives until the function returns, so it spans both the payment and the rewards.
    const GlobalNotifier::Hold hold;
    PlayerSave().SubtractCurrency(CurrencyType::Energy, level.energyCost, "Scavenge");
    // A player who is interrupted finds the same.
    Engine::Random random(Progress().PlayScavengeLevel(level.scavengeLevelId));
    RewardItemList found;
    // Each draw starts at the root of the tree and may yield nothing, so the list can be shorter
    // than the number of draws. Equal finds are merged: two draws of 5 gold become one entry of
    // 10.
    for (std::int32_t i = 0; i < Data().NumberOfRewardsPerDraw(); ++i) {
        if (const RewardItem* reward = level.rewardTree.Instantiate(random))
            ScavengeRewardDrawMechanism::AddUp(found, *reward);
    }
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "Scavenged", {{"ScavengeId", level.scavengeLevelId}, {"MapNodeTag", fmt::to_string(level.mapNode)}},
        ProviderId::AnalyticsSdk);
    // The same generator goes on from the draws, so another number or order of random calls above
    // can change what is given for the same seed.
    return RewardsGiver::GiveRewards(found, random);
}

std::int32_t ScavengeManager::GetResetCount() {
    return PlayerSave().GetQuotaSaveData().GetDailyCount(DailyQuotaType::SCAVENGE_RESET, Today());
}

// Grows with each reset of the day: with a base cost of 20, the first costs 20, the second 40 and
// the third 60.
std::int32_t ScavengeManager::GetResetCost() { return Data().GemsResetCost() * (GetResetCount() + 1); }

std::int32_t ScavengeManager::GetVipLevelForNextReset() {
    return VipManager::LevelWith(&GameConfigs::LibVIP::dailyScavengeResets, GetResetCount() + 1);
}

void ScavengeManager::Reset(const LibScavengeLevel& level) {
    // This raises the result of GetResetCost, so the price must be determined before the call.
    PlayerSave().GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::SCAVENGE_RESET, Today());
    if (ScavengeLevelProgress* progress = Progress().GetScavengeLevelProgress(level.scavengeLevelId)) {
        progress->ResetPlayCount();
        progress->seen = true;  // the player is looking at it
    }
}

}  // namespace Qarn
