/*
 * Checks how raids and invasions vary from one generation to the next while staying the same
 * within it. Levels and worlds are picked by generation, and affinity factors by generation and
 * grade.
 */
#include "config/LibRaidsData.h"

#include <gmock/gmock.h>

#include "config/LibInvasionsData.h"
#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibRaidLevels, GivesEachGenerationItsOwnOrderOfAllLevels) {
    LibRaidLevels levels;
    levels.levelFilePaths = {"a", "b", "c", "d", "e", "f"};
    const auto order = [&](int generation) {
        std::vector<std::string> all;
        // Positions 6 to 11 lie past the six levels and must wrap around, still giving each level
        // once.
        for (int i = 0; i < 6; ++i) all.push_back(levels.GetLevelFilePathForGeneration(generation, i + 6));
        return all;
    };
    EXPECT_EQ(order(1), order(1));
    EXPECT_NE(order(1), order(2));
    EXPECT_THAT(order(1), testing::UnorderedElementsAreArray(levels.levelFilePaths));
}

TEST(LibRaid, UsesItsMapsInTurnAndEasierLevelsForEasyGrades) {
    LibRaidsData raids;
    raids.Load(ParseJson(R"({
        "WorldsMap": {"OrcWorlds": {"Worlds": [{"WorldFilePath": "a"}, {"WorldFilePath": "b"}, {"WorldFilePath": "c"}]}},
        "LevelsMap": {"OrcLevelsEasy": {"LevelFilePaths": ["easy"]}, "OrcLevels": {"LevelFilePaths": ["normal"]}},
        "Raids": [{"WorldsId": "OrcWorlds", "EasyLevelsId": "OrcLevelsEasy", "LevelsId": "OrcLevels", "Scheduler": {}}]})"));
    // A raid holds only the ids of its worlds and levels, so the whole data has to be passed along
    // to find them.
    const LibRaid& raid = raids.Raids()[0];
    LibRaidGrade grade;
    EXPECT_EQ(raid.GetWorldForGeneration(raids, 7, 1).worldFilePath, "c");
    // A new grade counts as easy. Each list has a single level, so the result shows which list was
    // used.
    EXPECT_EQ(raid.GetLevelFilePathForGeneration(raids, 7, grade, 1), "easy");
    grade.powerLevelAdjustmentDifficulty = RaidDifficulty::Medium;
    EXPECT_EQ(raid.GetLevelFilePathForGeneration(raids, 7, grade, 1), "normal");
}

TEST(LibInvasion, FavoursAnotherAffinityEachTime) {
    // Nothing is loaded, so these factors are built in. A normal grade leaves all affinities
    // equal.
    LibInvasion invasion;
    EXPECT_EQ(invasion.GetAffinityFactorsOverride(4, InvasionGradeId::Hard), AffinityFactors(1, 1, 1.3f, 0.7f));
    EXPECT_EQ(invasion.GetAffinityFactorsOverride(5, InvasionGradeId::Nightmare), AffinityFactors(1, 0.4f, 1, 1.2f));
    EXPECT_TRUE(invasion.GetAffinityFactorsOverride(5, InvasionGradeId::Normal).IsNormal());
}

}  // namespace
}  // namespace Qarn::GameConfigs
