#include <benchmark/benchmark.h>

#include <string>

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// Reads all tokens except the first as numbers.
struct NumberReader final : IZothgridRowParser {
    void Parse(RowParams row) override {
        for (int i = 1; i < row.Count(); ++i) sum += GetFloatParam(row, i);
    }
    float sum = 0;
};

// Measures what the game does with the files of cards, units and projectiles when it starts. Should take less than 0.2
// s on one core.
void LoadAndParse500RowFiles(benchmark::State& state) {
    const Engine::TemporaryFolder content;
    const std::string text = Engine::ReadFile("tests/data/rows/tower.txt").value();
    for (int i = 0; i < 500; ++i) content.Write("slug/" + std::to_string(i) + ".txt", text);
    Engine::App app({.contentFolder = content.Path(), .artFolder = content.Path()});
    for (auto _ : state) {
        ResourcesCache::LoadAllTextAssets();
        NumberReader reader;
        for (int i = 0; i < 500; ++i) ZothgridFileLoader::ParseFromResourcesCache(std::to_string(i), reader, true);
        benchmark::DoNotOptimize(reader.sum);
    }
}
BENCHMARK(LoadAndParse500RowFiles)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
