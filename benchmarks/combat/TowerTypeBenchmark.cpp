/*
 * Times TowerType::FuseEvolveLoad for one tower. The row files are written to a temporary folder
 * and read into the text cache before the loop, so what is measured is the making of the type from
 * cached text.
 */
#include <benchmark/benchmark.h>

#include "combat/towers/TowerType.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// What happens for each tower of the collection at start-up, and whenever one is upgraded.
void LoadTowerCard(benchmark::State& state) {
    const Engine::TemporaryFolder content;
    content.Write("cards/tower/archer.txt", Engine::ReadFile("tests/data/rows/tower.txt").value());
    content.Write("cards/tower/archer_1.txt", "dup_bonus sharpness target damage_x linear 3");
    content.Write("cards/tower/archer_1_1_min.txt", "slug 0 damage 0 8 3");
    content.Write("cards/tower/archer_1_1_max.txt", "slug 0 damage 0 20 7");
    content.Write("slug/arrow.txt", "png arrow.png\nvelocity 600\nsvec 0 0.1 shot1 shot2\nsvec 1 0.1 hit1 hit2");
    const Engine::App app({.contentFolder = content.Path()});
    // Has to come after the files are written and the app knows their folder, and before the first
    // load.
    ResourcesCache::LoadAllTextAssets();
    for (auto _ : state) benchmark::DoNotOptimize(TowerType::FuseEvolveLoad("archer", 1, 1, 5, 3));
}
BENCHMARK(LoadTowerCard)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
