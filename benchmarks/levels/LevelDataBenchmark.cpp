/*
 * Measures parsing the text of a very large level, and cloning the parsed level for a battle.
 * LargeLevel generates the text once and prepares the unit data, so neither is part of the
 * measured time.
 */
#include "levels/LevelData.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// A level as large as they get: 128 x 96 cells, 100 nodes, 300 items, and 1500 enemies in 25 waves.
std::string WriteLargeLevel() {
    std::string level = "scale 1\nunit_z 1\ncollision_map 128 96 8 8 " + std::string(128 * 96, '!') + "\ngraph";
    for (int i = 0; i < 100; ++i) {
        // The neighbours are clamped to 0 and 99, so the ends name themselves: node 0 gets "0 1",
        // node 50 gets "49 51" and node 99 gets "98 99".
        level += fmt::format(" {} {} 300 1 0 {} {} 255", i, i * 10, std::max(i - 1, 0), std::min(i + 1, 99));
    }
    for (int i = 0; i < 300; ++i) level += fmt::format("\nitem sprite meadow/tree_{0}.png {0} 300 1 0 0 0", i);
    for (int wave = 0; wave < 25; ++wave) {
        level += "\nwave 30 0 0 99 -1 0 -1";
        // Four groups of 15 make 60 enemies in a wave, and 1500 in 25 waves.
        for (int group = 0; group < 4; ++group) {
            level += fmt::format("\ngroup enemy {}_99 orc/grunt 15 10258 {} 1.2 0.2 0 30 0 0", group, group * 5);
        }
    }
    return level;
}

struct LargeLevel {
    LargeLevel() {
        // The file has to be written before the unit data is loaded in the next line.
        content.Write("unitData/orc/grunt.txt", "velocity 50\nhealth 100");
        ResourcesCache::LoadBestiaryUnitDataTextAssets();
    }
    std::unique_ptr<LevelData> Parse() const {
        auto level = std::make_unique<LevelData>("level/large", LevelDifficulty::Normal);
        ZothgridFileParser::Parse(text, *level, "level/large");
        level->PostprocessParse();
        return level;
    }

    const std::string text = WriteLargeLevel();
    // Has to stay above app, which takes its path when it is constructed.
    const Engine::TemporaryFolder content;
    const Engine::App app{{.contentFolder = content.Path()}};
};

// Should take less than 2 ms.
void ParseLevel(benchmark::State& state) {
    const LargeLevel level;
    for (auto _ : state) benchmark::DoNotOptimize(level.Parse());
}
BENCHMARK(ParseLevel)->Unit(benchmark::kMillisecond);

// Should take less than 0.1 ms.
void CopyLevelForABattle(benchmark::State& state) {
    const LargeLevel large;
    const auto level = large.Parse();
    for (auto _ : state) benchmark::DoNotOptimize(level->FightClone());
}
BENCHMARK(CopyLevelForABattle)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Qarn
