#include <benchmark/benchmark.h>

#include <memory>

#include "config/LibDefaultPlayerSaveData.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "support/Campaigns.h"

namespace Qarn {
namespace {

// What the badges of the lobby ask each second, for somebody who lacks a single star on each map. Should take less than
// 0.2 ms.
void CampaignBadges(benchmark::State& state) {
    const Campaigns campaigns("badges");
    campaigns.Play();
    const CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
    if (progress.GetCampaignTotalStars() != Campaigns::Maps * (Campaigns::NodesPerMap * 3 - 1))
        state.SkipWithError("stars are missing");
    for (auto _ : state) {
        benchmark::DoNotOptimize(progress.GetCampaignTotalStars());
        for (const GameConfigs::LibCampaign* campaign : campaigns.all) {
            benchmark::DoNotOptimize(progress.IsCampaignLocked(*campaign));
        }
        benchmark::DoNotOptimize(progress.GetUnclaimedCompletedMilestone());
        benchmark::DoNotOptimize(progress.GetUnclaimedPerfectCampaign());
    }
}
BENCHMARK(CampaignBadges)->Unit(benchmark::kMicrosecond);

// Maps are kept once they are read, so that this can only be measured once. Should take less than 10 ms.
void ReadAllMaps(benchmark::State& state) {
    const Campaigns campaigns("read");
    for (auto _ : state) {
        for (const GameConfigs::LibCampaign* campaign : campaigns.all) {
            if (WorldMapData::Get(campaign->file).GetNLevels() != Campaigns::NodesPerMap)
                state.SkipWithError("levels are missing");
        }
    }
}
BENCHMARK(ReadAllMaps)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
