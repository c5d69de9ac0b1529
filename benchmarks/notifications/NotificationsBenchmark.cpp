/*
 * Measures counting the badges of the lobby and scheduling local notifications, both for a player
 * with a very full save. Player loads the game and fills the save through the global GameManager,
 * where the measured code finds it. Each benchmark therefore keeps a Player alive, even where it
 * doesn't use the variable again.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/services/LocalNotificationsStandIn.h"
#include "gallery/ManyCards.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "notifications/BadgeUtils.h"
#include "notifications/LocalNotificationManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {
namespace {

// Somebody who has played for years: 300 cards, and all campaigns but for a star on each map.
class Player {
public:
    Player() {
        // Set before anything is loaded, so that the loading code already sees this time instead
        // of the real one.
        NetworkTimeManager::Instance().SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        // The scene comes first, since the next line already uses GameManager's instance.
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->LoadPlayer());
        PlayerSaveData& save = *GameManager::PlayerSave();
        save.SetAvatarLevel(40);
        Gallery::AddManyCards(300);
        for (const GameConfigs::LibCampaign* campaign :
             GameManager::Instance()->LibraryManager()->CampaignsData().GetAllCampaigns()) {
            WorldProgress& progress =
                save.GetCampaignModeProgress().GetOrCreateCampaignProgress(campaign->campaignId).worldProgress;
            const std::vector<MapNodeData>& nodes = WorldMapData::Get(campaign->file).MapNodes();
            for (const MapNodeData& node : nodes) {
                // Compares addresses to find the first node, which works because node refers into
                // the vector itself. The first gets 2 stars and the others 3, so a map of 10 nodes
                // ends with 29 of 30.
                progress.GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(&node == nodes.data() ? 2 : 3);
                progress.AddCompletedMilestone(node.tag);
            }
        }
    }

private:
    Engine::App app_;
};

// The lobby asks for all of them when something changes. Should take less than 0.1 ms.
void AllBadges(benchmark::State& state) {
    const Player player;
    for (auto _ : state) {
        benchmark::DoNotOptimize(BadgeUtils::GetCardsBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetAvatarBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetScavengeBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetShopBadgeCount());
        for (const CampaignDifficulty difficulty : Engine::Enum::Values<CampaignDifficulty>()) {
            // One count for each difficulty, all within the same measured iteration.
            benchmark::DoNotOptimize(BadgeUtils::GetUnseenCampaignCount(difficulty));
        }
        benchmark::DoNotOptimize(BadgeUtils::CheckForTutorialRaidBadge());
    }
}
BENCHMARK(AllBadges)->Unit(benchmark::kMicrosecond);

// Phones give an app little time when it is left. Should take less than 2 ms.
void PlanReminders(benchmark::State& state) {
    const Player player;
    PlayerSaveData& save = *GameManager::PlayerSave();
    const Engine::DateTime tomorrow = NetworkTimeManager::Instance().CurrentTime() + Engine::TimeSpan::FromDays(1);
    // Chests that reset in a day, and below them seven quest slots consumed for a day, give the
    // planner times that lie ahead.
    for (const ChestId id : {ChestId::DAILY, ChestId::TIMED_4_HOUR})
        save.GetChestsSaveData().SetChestResetTime(id, tomorrow);
    for (const char* slot : {"easy1", "easy2", "easy3", "medium1", "medium2", "hard1", "hard2"}) {
        save.GetQuestsProgress().GetOrCreateQuestSlotProgress(slot).ConsumeQuest(Engine::TimeSpan::FromDays(1));
    }
    // Nothing is reset between iterations, so all but the first run with the notifications of the
    // previous one already scheduled.
    for (auto _ : state) GameManager::Instance()->LocalNotificationManager()->ScheduleLocalNotifications();
    // Shows how much was planned, so that a fast result with nothing to do is noticed. The cast to
    // a reference throws if another implementation is in use.
    state.counters["planned"] = static_cast<double>(
        dynamic_cast<Engine::LocalNotificationsStandIn&>(Engine::LocalNotifications::Instance()).Planned().size());
}
BENCHMARK(PlanReminders)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
