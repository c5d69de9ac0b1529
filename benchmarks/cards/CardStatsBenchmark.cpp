#include <benchmark/benchmark.h>

#include "combat/units/UnitType.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// What a hero's card does when its stats are asked for, once the files of its rank have been read.
void LoadStatsOfHero(benchmark::State& state) {
    const Engine::TemporaryFolder content;
    content.Write("slug/arrow.txt", "velocity 500");
    content.Write("cards/unit/ranger.txt",
                  "scml unit/ranger.scml ranger\nvelocity 80\ncasting_cost 20\naction ready idle\naction walk walk\n"
                  "action recover recover\naction melee_attack stab hit_delay 0.4 damage 0 12 6 cooldown 1.1\n"
                  "action ranged_attack shoot1 hit_delay 0.4 slugtype arrow damage 0 12 6 cooldown 1.1\n"
                  "action ranged_attack shoot2 hit_delay 0.4 slugtype arrow damage 0 12 6 cooldown 1.1\n"
                  "action critical_ranged_attack shoot3 hit_delay 0.5 slugtype arrow damage 0 30 10 cooldown 1.4\n"
                  "action deaths die\naction death burn hurt scorch\naction death fall hurt blast");
    content.Write("cards/unit/ranger_1.txt", "dup_bonus vigor target health_x cap 10 linear 5 score linear 10");
    content.Write("cards/unit/ranger_1_1_min.txt", "score 100\nhealth 300");
    content.Write("cards/unit/ranger_1_1_max.txt", "score 190\nhealth 480");
    Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    for (auto _ : state) benchmark::DoNotOptimize(UnitType::FuseEvolveLoad("ranger", 1, 1, 5, 2));
}
BENCHMARK(LoadStatsOfHero)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
