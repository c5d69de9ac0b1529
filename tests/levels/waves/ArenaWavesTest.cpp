/*
 * Checks how the arena and bandsetup rows of a level file become waves of units. A fixture writes
 * unit, band and level files to a temporary folder, loads them through an App that reads from it,
 * and turns the spawns into text for comparison. Some tests go through a whole level, others ask a
 * BandManager directly for band instances or for one wave. The expected texts belong to fixed
 * seeds, so they depend on how many random numbers the generator takes and in which order.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "combat/units/UnitType.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "support/CapturedLog.h"
#include "support/Row.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Members are initialised in the order of their declaration, so content exists before app takes
// its path, and both exist before the constructor body loads the unit data. Destruction runs the
// other way round, so the folder outlives the App.
class ArenaWavesTest : public testing::Test {
protected:
    // The unit files are written before the bestiary is loaded, since the load has to find them.
    // In herd, the first band has at least two grunts and fits from the first wave on; the second
    // starts at wave 2, needs a difficulty of 0.5 and multiplies the cost of its units by 1.5.
    ArenaWavesTest() {
        content.Write("unitData/orc/grunt.txt", "velocity 50\nhealth 100");
        content.Write("unitData/orc/runner.txt", "velocity 50\nhealth 36");
        ResourcesCache::LoadBestiaryUnitDataTextAssets();
        content.Write("band/herd.txt",
                      "band 1 0 0  1 2 4 2  1 0 1  orc/grunt 2 2 0 1 1.5 0.5 0 30\n"
                      "band 1 2 0  1 0 5 0  1.5 0.5 0.5  pack orc/runner 1 3 0.5 0 1 0.25 -20 10 "
                      "orc/grunt 1 0 0 0 2 0 20 0\n");
    }
    // A level with two paths, from the nodes 0 and 1 to node 2.
    std::unique_ptr<LevelData> Load(const std::string& rows, const BattleLocation& location,
                                    LevelDataLoadMode mode = LevelDataLoadMode::Battle) {
        content.Write(location.LevelFilePath() + ".txt",
                      "graph 0 0 0 1 0 2 255 1 50 0 1 0 2 255 2 100 0 1 0 255\ncollision_map 1 1 64 64 !\n"
                      "power_level_normal 9\npath 0_2\npath 1_2\n" +
                          rows);
        return LevelDataLoader::LoadLevel(location, mode);
    }
    // The counter gives each call its own file, bands_1, then bands_2, so one test can hold
    // managers made from different texts.
    BandManager Read(const std::string& bands) {
        const std::string name = fmt::format("bands_{}", ++files);
        content.Write("band/" + name + ".txt", bands);
        BandManager manager(/*avatarLevel=*/1);
        manager.AppendBands(name);
        return manager;
    }
    // Unit, first node of its path, time and offset.
    static std::string Describe(const BattleWaveData& wave) {
        // Each entry ends with a comma and a space, the last one too, and so do the expected
        // texts. Times are rounded to two decimals and offsets to one.
        std::string text;
        for (const SpawnUnitData& spawn : wave.spawns) {
            text += fmt::format("{} {} {:.2f} {:.1f}, ", spawn.type->name, spawn.path->PathNodes().front().index,
                                spawn.time, spawn.offset);
        }
        return text;
    }

    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::CapturedLog log;
    int files = 0;
};

// The row gives 600 points in a range of 200 to 1000, so the difficulty is (600 - 200) / 800 =
// 0.5, just enough for the second band of herd. The first wave spends its 600 points on six grunts
// at 100 each. The second has 600 * 2^1.5, about 1697 points, and may also use the band with
// runners.
TEST_F(ArenaWavesTest, AreTheSameForASeed) {
    const TestBattleLocation location("level/arena", LevelDifficulty::Normal, /*arenaRngSeed=*/77);
    const auto level =
        Load("arena 2 2 600 200 1000 0 0 1.5 0 0 6\narena_wave_seconds 14\nbandsetup 1 0 herd", location);
    ASSERT_EQ(level->Waves().size(), 2);
    EXPECT_EQ(level->Waves()[1].timeDelta, 14);
    EXPECT_EQ(Describe(level->Waves()[0]),
              "orc/grunt 1 2.14 5.0, orc/grunt 0 3.30 -13.6, orc/grunt 1 3.39 2.5, orc/grunt 0 5.10 -14.8, "
              "orc/grunt 1 5.17 0.9, orc/grunt 0 6.70 -7.6, ");
    // Kept as text, because the waves of the level are generated anew below and compared with it.
    const std::string second = Describe(level->Waves()[1]);
    EXPECT_EQ(second,
              "orc/grunt 0 2.02 -5.4, orc/grunt 1 2.67 -10.3, orc/grunt 0 3.70 15.0, orc/grunt 1 4.11 -5.8, "
              "orc/grunt 0 5.26 -5.8, orc/grunt 1 5.73 5.8, orc/grunt 1 7.15 -11.7, orc/grunt 0 17.98 -14.5, "
              "orc/grunt 0 19.41 4.3, orc/grunt 1 23.62 -8.4, orc/grunt 1 24.80 11.6, orc/grunt 1 26.49 11.7, "
              "orc/grunt 0 31.15 20.0, orc/runner 0 31.82 -18.5, orc/runner 0 32.75 -22.7, orc/grunt 1 38.79 20.0, "
              "orc/runner 1 39.35 -21.6, ");
    // The 9 comes from the power_level_normal row that Load writes.
    EXPECT_EQ(level->Waves()[1].spawns[0].powerLevel, 9);

    // The file has no path of this name, so the lookup adds a third one. The same seed must still
    // give the same wave, which means that the added path can't take part in the draw of paths.
    ASSERT_TRUE(level->GetPathway("0_2*"));  // the script of a battle can add paths
    level->GenerateArenaWaves(location, LevelDataLoadMode::Battle);
    EXPECT_EQ(Describe(level->Waves()[1]), second);

    const TestBattleLocation anyWaves("level/arena", LevelDifficulty::Normal, /*arenaRngSeed=*/0);
    level->GenerateArenaWaves(anyWaves, LevelDataLoadMode::Battle);
    EXPECT_NE(Describe(level->Waves()[1]), second);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(ArenaWavesTest, OfEndlessBattlesAreMadeOneByOne) {
    BandManager bands(1);
    bands.AppendBands("herd");
    const TestBattleLocation location("level/endless");
    const auto level = Load("arena 1 1 600 200 1000 0 0 1\nbandsetup 1 0 herd", location);

    // The generator has to reach the next call unused, as one draw before it would change the
    // expected text. The runners there come from the second band of herd, for which wave 3 is late
    // enough.
    Engine::Random random(5);
    EXPECT_EQ(Describe(bands.GenerateSingleWave(random, level->Paths(), 1, 3, 1000, /*duration=*/10)),
              "orc/grunt 0 0.93 13.9, orc/grunt 0 1.74 9.4, orc/grunt 1 1.94 7.3, orc/grunt 0 2.60 -0.6, "
              "orc/grunt 1 2.77 8.6, orc/grunt 0 6.17 20.0, orc/runner 0 6.55 -21.9, orc/runner 0 7.01 -21.1, "
              "orc/runner 0 7.67 -23.3, orc/runner 0 8.19 -23.0, ");
    // Without paths a unit has nowhere to start, so the wave is empty.
    EXPECT_THAT(bands.GenerateSingleWave(random, {}, 1, 3, 1000, 10).spawns, IsEmpty());

    // For wave 18 the power level is 5 * 18^4 = 524,880. The same product for wave 200 would be
    // 8,000,000,000, which doesn't fit a signed 32-bit integer, so the largest value that does is
    // expected.
    for (const auto& [wave, powerLevel] : std::map<std::int32_t, std::int32_t>{
             {1, 2}, {6, 217}, {7, 370}, {17, 18541}, {18, 5 * 18 * 18 * 18 * 18}, {200, 2147483647}}) {
        const BattleWaveData data = level->GenerateBattleWave(wave, 1);
        // Ends the test on an empty wave, because the next checks read its first and last spawn.
        ASSERT_THAT(data.spawns, testing::Not(IsEmpty())) << wave;
        EXPECT_EQ(data.spawns[0].powerLevel, powerLevel) << wave;
        EXPECT_LE(data.spawns.back().time, wave + 10) << wave;
    }
    // Reads the same file again, but a level loaded for the mini map makes empty waves in spite of
    // its arena row.
    const auto shown = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::MiniMap);
    EXPECT_THAT(shown->GenerateBattleWave(1, 1).spawns, IsEmpty());
}

// A band costs the health of its units times a factor from its row, here 2. It has at least three
// grunts and one runner, so (3 * 100 + 36) * 2 = 672. The unknown unit is logged and left out,
// which moves the group of runners up to index 1.
TEST_F(ArenaWavesTest, CostTheHealthOfTheirUnits) {
    const BandManager bands = Read(
        "band 1 0 0 0 0 0 0 2 0 1 orc/grunt 3 9 0 0 0 0 0 0 nobody 5 0 0 0 0 0 0 0 pack orc/runner 1 0 0 0 0 0 0 0");
    EXPECT_THAT(log.Take(), testing::HasSubstr("key: nobody"));
    ASSERT_EQ(bands.Bands().size(), 1);
    EXPECT_EQ(bands.Bands()[0]->pointsMin, 672);
    EXPECT_TRUE(bands.Bands()[0]->bandGroups.at(1).isPack);

    Engine::Random random(4);
    // One point less than the cheapest form of the band buys nothing.
    EXPECT_THAT(bands.GenerateBandInstances(random, 1, 671, 1), IsEmpty());
    // Five grunts use up the 1072 points exactly: (5 * 100 + 36) * 2. A second band can't follow,
    // because at most 400 points are left and it costs at least 672.
    for (int i = 0; i < 20; ++i) {
        // There are points for two more grunts at most.
        const auto instances = bands.GenerateBandInstances(random, 1, 672 + 400, 1);
        ASSERT_EQ(instances.size(), 1);
        EXPECT_LE(instances[0].numbers[0], 5);
        EXPECT_EQ(instances[0].numbers[1], 1);
    }
}

TEST_F(ArenaWavesTest, HaveTheBandsThatAreMeantForThem) {
    // Each band has another number of units.
    const BandManager bands = Read(
        "band 1 3 0 0 0 0 0 1 0 1 orc/grunt 1 0 0 0 0 0 0 0\n"
        "band 1 0 2 0 0 0 0 1 0 1 orc/grunt 2 0 0 0 0 0 0 0\n"
        "band 1 0 0 0 0 0 0 1 0.5 1 orc/grunt 3 0 0 0 0 0 0 0\n"
        "band 2 0 0 0 0 0 0 1 0 1 orc/grunt 4 0 0 0 0 0 0 0\n");
    // At wave 2 and 0.4, the first band is too early and the third too hard. At wave 3 the first
    // may come, while the second ended with wave 2; a limit of 0 is no limit. A difficulty of
    // exactly 0.5 admits the third. Wave -1 switches off the limits of waves but not that of
    // difficulty. The fourth band is for level 2 and the manager for level 1, so 4 is expected
    // nowhere.
    struct {
        std::int32_t wave;
        float difficulty;
        std::set<std::int32_t> expected;
    } const cases[] = {{2, 0.4f, {2}}, {3, 0.4f, {1}}, {2, 0.5f, {2, 3}}, {-1, 0.4f, {1, 2}}};
    Engine::Random random(1);
    // The number of units identifies the band. 10,000 points pay for 25 of the dearest one, so a
    // band that is allowed has many chances to turn up. The calls share one generator, so a new or
    // moved case changes the draws of those after it.
    const auto NumbersOf = [&](const BandManager& manager, std::int32_t wave, float difficulty) {
        std::set<std::int32_t> numbers;
        for (const auto& instance : manager.GenerateBandInstances(random, wave, 10'000, difficulty)) {
            numbers.insert(instance.numbers[0]);
        }
        return numbers;
    };
    for (const auto& [wave, difficulty, expected] : cases) {
        EXPECT_EQ(NumbersOf(bands, wave, difficulty), expected) << wave;
    }

    // Bands that are never accepted while there are others don't keep the search going for ever.
    const BandManager rare = Read(
        "band 1 0 0 0 0 0 0 1 0 0 orc/grunt 3 0 0 0 0 0 0 0\n"
        "band 1 0 0 0 0 0 0 1 0 0 orc/grunt 4 0 0 0 0 0 0 0\n");
    EXPECT_EQ(NumbersOf(rare, 1, 1), (std::set{3, 4}));
}

TEST_F(ArenaWavesTest, GrowWithThePointsOfTheLevel) {
    // The third number of a row is held between the fourth and the fifth, and the difficulty is
    // its place in that range: (2000 - 1000) / (3000 - 1000) = 0.5. So 500 is raised to 1000, and
    // 5000 lowered to 3000. In the last case both ends are 1000, which leaves no range to divide
    // by, and the difficulty is 1.
    struct {
        const char* row;
        std::int32_t points;
        float difficulty;
    } const cases[] = {{"arena 3 3 500 1000 3000 0 0 1.5", 1000, 0},
                       {"arena 3 3 2000 1000 3000 0 0 1.5", 2000, 0.5f},
                       {"arena 3 3 5000 1000 3000 0 0 1.5", 3000, 1},
                       {"arena 3 3 5000 1000 1000 0 0 1.5", 1000, 1}};
    for (const auto& [text, points, difficulty] : cases) {
        Row row(text);
        RowReader words(row);
        ArenaLevelData arena;
        ReadValue(words, arena);
        EXPECT_EQ(arena.Points(), points) << text;
        EXPECT_EQ(arena.Difficulty(), difficulty) << text;
    }

    // Mistakes in a file don't use up the memory.
    EXPECT_ANY_THROW(Load("arena 1000000000 1 1 1 1 0 0 1\nbandsetup 1 0 herd", TestBattleLocation("level/waves")));
    EXPECT_EQ(log.Take(), "level/waves:6: An arena can't have 1000000000 waves\n");

    // Each band is a unit that costs 100: 1000, 2828 and 5196 points.
    content.Write("band/single.txt", "band 1 0 0 0 0 0 0 1 0 1 orc/grunt 1 0 0 0 0 0 0 0");
    // The last number of the arena row is the exponent of the growth: 1000 * 2^1.5 = 2828. What
    // remains after the last whole band buys nothing, so 2828 points give 28 units and 5196 give
    // 51.
    const auto level = Load("arena 3 3 1000 1000 1000 0 0 1.5\nbandsetup 1 0 single", TestBattleLocation("level/grow"));
    EXPECT_THAT(level->Waves(), ElementsAre(testing::Field(&BattleWaveData::spawns, testing::SizeIs(10)),
                                            testing::Field(&BattleWaveData::spawns, testing::SizeIs(28)),
                                            testing::Field(&BattleWaveData::spawns, testing::SizeIs(51))));
}

TEST_F(ArenaWavesTest, UseOneSetupOfBands) {
    // A clan battle that brings its own setup, which takes the place of those in the level file.
    struct OtherBands final : BattleLocation {
        OtherBands() : BattleLocation("level/setups") {}
        BattleLocationType Type() const override { return BattleLocationType::ClanQuests; }
        LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
        std::int32_t AvatarLevel() const override { return 1; }
        std::optional<BandSetupLevelData> BandSetupOverride() const override { return {{1, false, {"runners"}}}; }
    };
    content.Write("band/runners.txt", "band 1 0 0 0 0 0 0 1 0 1 orc/runner 1 0 0 0 0 0 0 0");
    // The setup without a file is reported and dropped, so two of the three remain. The missing
    // file lost is reported as well, but its setup stays and uses herd.
    const std::string rows =
        "arena 1 1 500 0 500 0 0 1\nbandsetup 0 0 runners\nbandsetup 0.7 0 herd lost\nbandsetup 1 0";
    const auto level = Load(rows, TestBattleLocation("level/setups"));
    EXPECT_EQ(log.Take(),
              "level/setups:9: A band setup needs a file of bands\nlevel/setups: There is no file band/lost\n");
    ASSERT_EQ(level->BandSetups().size(), 2);
    // Weights are kept as whole tenths, so 0.7 becomes 7.
    EXPECT_EQ(level->BandSetups()[1].weight, 7);
    // The setup with runners has weight 0 and isn't picked, and the runners in herd wait for wave
    // 2.
    EXPECT_THAT(Describe(level->Waves()[0]), testing::Not(testing::HasSubstr("runner")));
    const auto endless = Load(rows, OtherBands());
    EXPECT_THAT(endless->Waves(), IsEmpty()) << "a battle for the clan has no last wave";
    // MatchesRegex compares the whole text, so a single grunt among the spawns would fail it.
    EXPECT_THAT(Describe(endless->GenerateBattleWave(1, 1)), testing::MatchesRegex("(orc/runner [^,]*, )+"));
}

}  // namespace
}  // namespace Qarn
