/*
 * Reports the start and the end of a level as analytics events. All go through SendEvent, which
 * picks the analytics service unless told otherwise; only the milestones go to the attribution
 * provider. A result is reported only if the location has progress on the map, and zero stars mean
 * a defeat.
 */
#include "battle/states/BattleAnalyticsUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>

#include "analytics/AnalyticsManager.h"
#include "config/LibCampaignsData.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/WorldMapData.h"
#include "save/progress/WorldProgress.h"
#include "shell/GameManager.h"

namespace Qarn {

namespace {

// Victories by which the ads service recognizes players who stay.
constexpr struct {
    std::string_view campaignId;
    // Compared with the tag of the map node, not with the level id that the other events carry.
    std::int32_t mapNode;
    const char* event;
} Milestones[] = {
    {"meadow_normal", 1, "level_1_completed"},    {"meadow_normal", 10, "level_10_completed"},
    {"hills_normal", 12, "world_2_completed"},    {"hills_hard", 12, "world_2_hard_completed"},
    {"snow_normal", 8, "world_3_half_completed"}, {"snow_normal", 12, "world_3_completed"},
};

// Campaigns whose levels have events of their own, which show where new players get stuck.
constexpr std::string_view CloselyWatchedCampaigns[] = {"meadow_normal", "hills_normal"};

void SendEvent(const std::string& name, Engine::EventData data = {}, ProviderId receiver = ProviderId::AnalyticsSdk) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(name, std::move(data), receiver);
}

// Empty if the location belongs to no campaign.
std::string_view CampaignIdOf(const BattleLocation& location) {
    // The cast gives null for other kinds of location. Their empty id matches no entry in the
    // lists above, so they get neither milestones nor events per level.
    const auto* campaign = dynamic_cast<const CampaignBattleLocation*>(&location);
    return campaign ? std::string_view(campaign->Campaign().campaignId) : std::string_view();
}

void SendLevelEvent(const BattleLocation& location, const char* prefix, std::int32_t levelId) {
    // Level 3 of a watched campaign gives "LevelStarted_3", in addition to the general event.
    if (std::ranges::count(CloselyWatchedCampaigns, CampaignIdOf(location)) > 0) {
        SendEvent(fmt::format("{}_{}", prefix, levelId));
    }
}

}  // namespace

void BattleAnalyticsUtil::HandleLevelStarted(const BattleLocation& location, std::int32_t levelId) {
    SendEvent("LevelStarted", {{"LevelId", fmt::to_string(levelId)}});
    SendLevelEvent(location, "LevelStarted", levelId);
}

void BattleAnalyticsUtil::HandleLevelCompleted(const BattleLocation& location, std::int32_t levelId, std::int32_t stars,
                                               std::pair<std::int32_t, std::int32_t> waves) {
    const MapNodeProgress* node = location.GetMapNodeProgress();
    if (!node) return;
    const std::string level = fmt::to_string(levelId), losses = fmt::to_string(node->LostCount());
    if (stars == 0) {
        return SendEvent(
            "LevelFailed",
            {{"LevelId", level}, {"FailCount", losses}, {"Wave", fmt::format("{}/{}", waves.first, waves.second)}});
    }
    for (const auto& [campaignId, mapNode, event] : Milestones) {
        // The campaign is compared first, so the map node is read only for campaign locations.
        if (CampaignIdOf(location) == campaignId && location.MapNode()->tag == mapNode) {
            SendEvent(event, {}, ProviderId::Attribution);
        }
    }
    SendEvent("LevelCompleted", {{"LevelId", level}});
    // Sent for the first victory only. The win must already be in the progress when this is
    // called, or the count would still be 0.
    if (node->WonCount() == 1) {
        SendEvent("StarRank", {{"LevelId", level}, {"Stars", fmt::to_string(stars)}, {"FailCount", losses}});
    }
    SendLevelEvent(location, "LevelCompleted", levelId);
}

}  // namespace Qarn
