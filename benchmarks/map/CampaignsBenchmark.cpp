#include <benchmark/benchmark.h>

#include <memory>
#include <string>

#include "config/LibCampaignsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

constexpr int Maps = 40, NodesPerMap = 30;

// A game with many campaigns, each with a map of its own and a milestone at every fifth node. Each requires the one
// before.
class Campaigns {
public:
    explicit Campaigns(const std::string& name) {
        std::string rows = "levels_path level/forest\n";
        for (int node = 0; node < NodesPerMap; ++node) {
            const std::string tag = std::to_string(node);
            rows += "mapnode " + tag + "0.5 96 " + tag + " level 0 2.5 NODE_" + tag + " // forest" + tag + "\n";
            rows += "mapedge " + tag + " " + std::to_string(node + 1) + "\n";
        }
        Json milestones = Json::Array();
        for (int node = 4; node < NodesPerMap; node += 5) milestones.Append(Json::Object("MapNode", node));
        Json campaigns = Json::Array();
        for (int map = 0; map < Maps; ++map) {
            const std::string id = name + std::to_string(map);
            folder_.Write("map/" + id + ".txt", rows);
            Json required = Json::Array();
            if (map > 0) required.Append(name + std::to_string(map - 1));
            campaigns.Append(Json::Object("CampaignID", id, "File", "map/" + id, "Available", true, "Milestones",
                                          milestones.Clone(), "RequiredCampaignIds", std::move(required)));
        }
        Engine::SceneObject::Create().Add<GameManager>().LibraryManager.Build();
        const GameConfigs::LibraryManager& configuration = *GameManager::Instance()->LibraryManager();
        for (const GameConfigs::ConfigFile& file : configuration.Files()) {
            if (file.name == GameConfigs::LibraryManager::CAMPAIGNS_DATA_FILE) {
                file.record->Load(Json::Object("Campaigns", Json::Object("NORMAL", std::move(campaigns))));
            }
        }
        all = configuration.CampaignsData().GetAllCampaigns();
    }

    GameConfigs::LibCampaignsData::Campaigns all;

private:
    Engine::TemporaryFolder folder_;
    Engine::App app_{{.contentFolder = folder_.Path()}};
};

// What the badges of the lobby ask each second, for somebody who lacks a single star on each map.
void BM_CampaignBadges(benchmark::State& state) {
    const Campaigns campaigns("badges");
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
    CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
    for (const GameConfigs::LibCampaign* campaign : campaigns.all) {
        CampaignProgress& record = progress.GetOrCreateCampaignProgress(campaign->campaignId);
        for (int node = 0; node < NodesPerMap; ++node) {
            record.worldProgress.GetOrCreateMapNodeProgress(node).SetStarsEarned(node == 0 ? 2 : 3);
            record.worldProgress.AddCompletedMilestone(node);
        }
    }
    if (progress.GetCampaignTotalStars() != Maps * (NodesPerMap * 3 - 1)) state.SkipWithError("stars are missing");
    for (auto _ : state) {
        benchmark::DoNotOptimize(progress.GetCampaignTotalStars());
        for (const GameConfigs::LibCampaign* campaign : campaigns.all) {
            benchmark::DoNotOptimize(progress.IsCampaignLocked(*campaign));
        }
        benchmark::DoNotOptimize(progress.GetUnclaimedCompletedMilestone());
        benchmark::DoNotOptimize(progress.GetUnclaimedPerfectCampaign());
    }
}
BENCHMARK(BM_CampaignBadges)->Unit(benchmark::kMicrosecond);

// Maps are kept once they are read, so that this can only be measured once.
void BM_ReadAllMaps(benchmark::State& state) {
    const Campaigns campaigns("read");
    for (auto _ : state) {
        for (const GameConfigs::LibCampaign* campaign : campaigns.all) {
            if (WorldMapData::Get(campaign->file).GetNLevels() != NodesPerMap)
                state.SkipWithError("levels are missing");
        }
    }
}
BENCHMARK(BM_ReadAllMaps)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
