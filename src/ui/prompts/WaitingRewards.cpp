/*
 * Looks through the player's save for rewards that are earned but not yet claimed, and hands over
 * the first one found, with the texts to show for it. Raids, assaults and invasions are searched
 * grade by grade; the grade or milestone is marked before its reward is given, so the next call
 * passes over it and reaches the next one. Progress that is over is cleaned up only after a search
 * has found nothing left to claim in it.
 */
#include "ui/prompts/WaitingRewards.h"

#include <string>
#include <vector>

#include "cards/rewards/RewardsGiver.h"
#include "config/LibCampaignsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Text.h"
#include "framework/Logging.h"
#include "inbox/InboxManager.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

using GameConfigs::LibAssault, GameConfigs::LibCampaignMilestone, GameConfigs::LibInvasion, GameConfigs::LibRaid;

namespace {

// The comparison is exact, so the map file must be the one on which the stars were earned. Callers
// choose it by generation where the world changes.
bool HasAllStars(const WorldProgress& world, const std::string& mapFile) {
    return world.GetTotalStar() == WorldMapData::Get(mapFile).GetMaxStars();
}

// The pictures of milestones have the names of their titles.
ClaimedReward ForMilestone(const LibCampaignMilestone& milestone, RewardItemList rewards) {
    return {.texts = {{milestone.title}, {"UI_MENUSCENE_MILESTONE_REACHED"}},
            .rewards = std::move(rewards),
            .picture = "landmarks/" + Engine::ToLower(milestone.title)};
}

// Claims the reward of the first grade that the player has completed.
std::optional<ClaimedReward> ClaimGrade(const LibRaid& raid, RaidProgress& progress) {
    const GameConfigs::LibRaidsData& raids = Configuration().RaidsData();
    // Grades without progress and grades already claimed are passed over, so one call gives at
    // most one grade and the next call goes on from there.
    for (const auto& [key, grade] : raid.grades) {
        RaidGradeProgress* played = progress.GetGradeProgress(key);
        if (!played || played->IsRewardClaimed()) continue;
        // Each reset moves the grade on by a fixed factor, and the generation picks the world.
        // With generation 3, 2 resets and a factor of 10, it is 3 + 2 * 10 = 23. It has to match
        // the play, because the completion node is looked up in that play's progress.
        const std::int32_t generation = progress.Generation() + played->ResetCount() * raids.RaidGradeResetFactor();
        const auto& world = raid.GetWorldForGeneration(raids, generation, grade.worldOffset);
        const MapNodeProgress* last = played->worldProgress.GetMapNodeProgress(world.completionMapNodeTag);
        // One star on the completion node is enough here, unlike the perfect rewards, which need
        // all stars of the map.
        if (!last || last->StarsEarned() == 0) continue;
        played->SetRewardClaimed(true);
        return ClaimedReward{.texts = {{raid.titleKey}, {"UI_MENUSCENE_RAID_COMPLETE"}},
                             .rewards = RewardsGiver::GiveRewards({grade.reward})};
    }
    return std::nullopt;
}

// Plays before the last one have their reward: without it, a grade can't be reset.
std::optional<ClaimedReward> ClaimPerfectGrade(const LibAssault& assault, AssaultDailyProgress& day) {
    for (const auto& [id, grade] : assault.grades) {
        AssaultGradeProgress* played = day.GetCurrentGradeProgress(id);
        if (!played || played->IsPerfectRewardClaimed()) continue;
        // Same idea as for raids, but counted from the day: day 100 with 1 reset and a factor of
        // 1000 gives 1100. The resets must be those of this same day.
        const std::int32_t generation =
            day.DailyGeneration() + day.CountResets(id) * Configuration().AssaultsData().AssaultGradeResetFactor();
        const auto& world = assault.GetWorldForGeneration(generation, grade.worldOffset);
        if (!HasAllStars(played->worldProgress, world.worldFilePath)) continue;
        played->SetPerfectRewardClaimed(true);
        return ClaimedReward{.texts = {{assault.titleKey}, {"UI_DAILY_ASSAULT_COMPLETED_TEXT"}},
                             .rewards = RewardsGiver::GiveRewards(grade.rewardPerfect)};
    }
    return std::nullopt;
}

// Gives one milestone per call. If the first of three is completed and the second has stars, the
// second is given and marked, and the third is looked at by the next call.
std::optional<ClaimedReward> ClaimMilestone(const GameConfigs::LibInvasionGrade& grade, WorldProgress& world) {
    for (const LibCampaignMilestone& milestone : grade.milestones) {
        const MapNodeProgress* node = world.GetMapNodeProgress(milestone.mapNode);
        if (!node || node->StarsEarned() == 0) break;  // milestones are reached one after the other
        if (world.IsMilestoneCompleted(milestone.mapNode)) continue;
        world.AddCompletedMilestone(milestone.mapNode);
        return ForMilestone(milestone, RewardsGiver::GiveRewards(milestone.rewardItemList));
    }
    return std::nullopt;
}

}  // namespace

// A raid that is over leaves the save with its last reward.
std::optional<ClaimedReward> ClaimRaidReward(PlayerSaveData& save) {
    RaidsProgress& raids = save.GetRaidsProgress();
    for (const LibRaid& raid : Configuration().RaidsData().Raids()) {
        RaidProgress* progress = raids.GetRaidProgress(raid.id);
        if (!progress) continue;
        // Returning here keeps the progress in the save while a grade still has a reward. The
        // removal below is tried only when no grade of this raid had one.
        if (auto claimed = ClaimGrade(raid, *progress)) return claimed;
        raids.TryRemoveRaidProgress(raid, *progress);
    }
    return std::nullopt;
}

std::optional<ClaimedReward> ClaimCampaignMilestone(PlayerSaveData& save) {
    CampaignModeProgress& campaigns = save.GetCampaignModeProgress();
    const auto reached = campaigns.GetUnclaimedCompletedMilestone();
    if (!reached) return std::nullopt;
    // ForMilestone only builds the message. The reward is claimed in its argument, by the campaign
    // progress itself.
    return ForMilestone(*reached->milestone,
                        campaigns.ClaimMilestoneReward(reached->campaign->campaignId, *reached->milestone));
}

std::optional<ClaimedReward> ClaimPerfectCampaign(PlayerSaveData& save) {
    CampaignModeProgress& campaigns = save.GetCampaignModeProgress();
    const GameConfigs::LibCampaign* campaign = campaigns.GetUnclaimedPerfectCampaign();
    if (!campaign) return std::nullopt;
    return ClaimedReward{.texts = {{campaign->campaignTitle}, {"UI_MENUSCENE_CAMPAIGN_PERFECTED"}},
                         .rewards = campaigns.ClaimPerfectCampaignReward(campaign->campaignId)};
}

// The last battle of a day can end after midnight, or after the assault. So its rewards wait for some days.
std::optional<ClaimedReward> ClaimPerfectAssault(PlayerSaveData& save) {
    constexpr std::int32_t WaitingDays = 14;
    AssaultsProgress& assaults = save.GetAssaultsProgress();
    for (const LibAssault& assault : Configuration().AssaultsData().Assaults()) {
        AssaultProgress* progress = assaults.GetCurrentAssaultProgress(assault);
        // An assault without current progress can still be the one seen last. The ids must match,
        // or another assault's days would be checked against this one's grades.
        if (!progress && assaults.latestSeenAssault == assault.id) progress = assaults.GetLatestSeenAssaultProgress();
        // Without the server time there is no generation for today, so nothing is claimed and the
        // rewards stay for a later call.
        if (!progress || !ServerTime()) continue;
        const std::int32_t today = assault.scheduler.GetCurrentGeneration(ServerTime());
        // Goes back from the newest day. If today is 20, the days 20 down to 7 are searched, and
        // days without progress are passed over.
        for (std::int32_t ago = 0; ago < WaitingDays; ++ago) {
            AssaultDailyProgress* day = progress->GetDailyProgress(today - ago);
            if (!day) continue;
            if (auto claimed = ClaimPerfectGrade(assault, *day)) return claimed;
        }
    }
    return std::nullopt;
}

// An invasion that is over keeps its rewards until the player has them. Then it leaves the save, once the player has
// been in the next one.
std::optional<ClaimedReward> ClaimInvasionReward(PlayerSaveData& save) {
    InvasionsProgress& invasions = save.GetInvasionsProgress();
    for (auto& [id, progress] : invasions.GetAllInvasionProgresses()) {
        const LibInvasion* invasion = Configuration().InvasionsData().GetInvasion(id);
        if (!invasion) {
            Brimwick::Logging::LogErrorFormat("Unknown invasion id {0}", Engine::Enum::Describe(id));
            // The save can hold an id that the configuration lacks. It is skipped, so that the
            // other invasions can still give their rewards.
            continue;
        }
        for (const GameConfigs::LibInvasionGrade& grade : invasion->grades) {
            InvasionGradeProgress* played = progress.GetGradeProgress(grade.id);
            if (!played) continue;
            // Milestones come before the reward for all stars. A grade that has earned both gives
            // its milestones first, one per call, and the perfect reward after them.
            if (auto claimed = ClaimMilestone(grade, played->worldProgress)) return claimed;
            if (played->IsRewardClaimed() || !HasAllStars(played->worldProgress, grade.worldFilePath)) continue;
            played->SetRewardClaimed(true);
            return ClaimedReward{.texts = {{invasion->titleKey}, {"UI_MENUSCENE_CAMPAIGN_PERFECTED"}},
                                 .rewards = RewardsGiver::GiveRewards(grade.rewardPerfect)};
        }
    }
    // Reached only when the whole search gave nothing, so no invasion is cleared in a call that
    // still found a reward. It also has to stay outside the loop, which walks the same progresses.
    invasions.ClearInactiveInvasions();
    return std::nullopt;
}

std::optional<ClaimedReward> ClaimLoginIncentive(PlayerSaveData& save) {
    constexpr std::int32_t Gems = LoginManager::LOGIN_INCENTIVE;
    if (save.GetPlayerTracker().LoginIncentiveReceived()) return std::nullopt;
    // The login manager makes the check and gives the gems. The rewards returned below only
    // describe them for the popup, which is why they use the same constant.
    if (!GameManager::Instance()->LoginManager()->CheckAndRewardLoginIncentive()) return std::nullopt;
    return ClaimedReward{
        .texts = {{"APP_UI_LOGIN_INCENTIVE_RECEIVED_TITLE"}, {"APP_UI_LOGIN_INCENTIVE_RECEIVED_TEXT", {Gems}}},
        .rewards = {{RewardItemType::GEMS, Gems, {}}}};
}

std::optional<ClaimedReward> ClaimSurplusGems(PlayerSaveData& save) {
    const InboxSaveData::Messages& messages = save.GetInboxSaveData().InboxMessages();
    // A count equal to the limit gives nothing. With two messages above it, two calls claim one
    // message each, as long as there are daily gems among them.
    if (messages.Size() <= InboxManager::MESSAGE_LIMIT) return std::nullopt;
    const InboxMessage* oldest = nullptr;
    for (const auto& [id, message] : messages) {
        // The comparison is strict, so of two messages with the same date the first one met is
        // kept. Messages of other types never become the oldest, whatever their date.
        const bool isOlder = !oldest || message.createdDate < oldest->createdDate;
        if (message.type == InboxMessageType::DailyGems && isOlder) oldest = &message;
    }
    if (!oldest) return std::nullopt;
    const std::vector<std::string>& days = oldest->parameters.descriptionArgs;
    ClaimedReward gems{.texts = {{"UI_DASHBOARDSCENE_STORE_SUBSCRIPTION_GEMS_DELIVERY_TITLE"},
                                 {oldest->parameters.forceClaimMessage, {days.begin(), days.end()}}}};
    // The claim comes after the texts are built, because oldest points into the inbox and its
    // message may be gone afterwards.
    gems.rewards = InboxManager::ClaimRewards({oldest->messageId}).rewards;
    return gems;
}

}  // namespace Qarn
