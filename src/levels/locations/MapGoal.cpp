/*
 * Picks the goal that a map shows next: the first milestone in list order that isn't completed or,
 * when none is left, the share of all stars.
 */
#include "levels/locations/MapGoal.h"

#include <algorithm>

#include "config/LibCampaignsData.h"
#include "localization/LocalizationManager.h"
#include "map/WorldMapData.h"
#include "map/WorldMapPathFindingMechanism.h"
#include "save/progress/WorldProgress.h"

namespace Qarn {

std::optional<MapGoal> MapGoal::Next(const WorldMapData& map, const WorldProgress& progress,
                                     const std::vector<GameConfigs::LibCampaignMilestone>& milestones,
                                     const RewardItemList& rewardPerfect) {
    const auto next = std::ranges::find_if(
        milestones, [&](const auto& milestone) { return !progress.IsMilestoneCompleted(milestone.mapNode); });
    if (next == milestones.end()) {
        // Also keeps the division below from having zero as its divisor. With 45 of 60 stars the
        // progress is 0.75.
        if (map.GetMaxStars() < 1 || rewardPerfect.empty()) return std::nullopt;
        const float stars = static_cast<float>(progress.GetTotalStar()) / static_cast<float>(map.GetMaxStars());
        return MapGoal{.title = {"UI_MILESTONE_BONUS"}, .reward = rewardPerfect.front(), .progress = stars};
    }
    if (next->rewardItemList.empty()) return std::nullopt;
    const bool isFirst = next == milestones.begin();
    // Progress counts from the milestone before, or from the root for the first one, which has
    // none before it. With milestones at nodes 4, 9 and 15 and only the first completed, it runs
    // from 4 to 9, as act 2.
    const std::int32_t start = isFirst ? map.RootMapNodeTag() : std::prev(next)->mapNode;
    const float ratio =
        WorldMapPathFindingMechanism::CalculateMilestoneProgressRatio(map, progress, start, next->mapNode, !isFirst);
    const Engine::Markup name = LocalizationManager::Instance().Translate(next->title);
    // The last milestone gets a title without a number, even if it is the only one.
    const bool isFinale = std::next(next) == milestones.end();
    const auto act = static_cast<std::int32_t>(next - milestones.begin()) + 1;
    return MapGoal{.title = isFinale ? Brimwick::LocTextConfig{"UI_MILESTONE_FINAL_ACT", {name}}
                                     : Brimwick::LocTextConfig{"UI_MILESTONE_ACT", {act, name}},
                   .reward = next->rewardItemList.front(),
                   .progress = std::clamp(ratio, 0.0f, 1.0f)};
}

}  // namespace Qarn
