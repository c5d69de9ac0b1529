/*
 * Checks how a raid location picks its map, what its levels contain, how it adjusts their rating
 * and how long its results reach the save. Raid, grade, generation and reset count go in, and the
 * map follows from them; a node of that map then decides the level file. Tests of the configured
 * content build locations directly, without an open raid. The test of the save opens a raid,
 * enters it and closes or removes it while the location is still held.
 */
#include "levels/locations/RaidBattleLocation.h"

#include <gmock/gmock.h>

#include <set>
#include <string>

#include "combat/units/UnitType.h"
#include "config/LibRaidsData.h"
#include "levels/LevelDataLoader.h"
#include "map/EventSchedules.h"
#include "map/WorldMapData.h"
#include "support/OpenRaids.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

using enum RaidGradeKey;

class RaidBattleLocationTest : public PlayerTest {
protected:
    static const GameConfigs::LibRaidsData& Raids() { return GameManager::Instance()->LibraryManager()->RaidsData(); }
    // Returns an address, so the comparison asks for the very same map object and not for one with
    // equal content.
    static const WorldMapData* Map(const std::string& name) { return &WorldMapData::Get("worldmap/raid_" + name); }
};

TEST_F(RaidBattleLocationTest, GradesResetsAndWeeksHaveDifferentMaps) {
    // The "generic" rows go round canyon, lake and glacier: the grade's place, the generation and
    // the resets are added and taken modulo 3. Hard in 3001 without resets gives 2 + 3001 = 3003,
    // remainder 0, hence canyon; Easy in 3000 after one reset gives 3001, remainder 1, hence lake.
    const struct {
        std::string raid;
        RaidGradeKey grade;
        std::int32_t generation, resets;
        std::string map;
    } cases[] = {
        {"generic", Easy, 3000, 0, "canyon"},  {"generic", Medium, 3000, 0, "lake"},
        {"generic", Hard, 3000, 0, "glacier"}, {"generic", Easy, 3000, 1, "lake"},
        {"generic", Easy, 3000, 2, "glacier"}, {"generic", Easy, 3000, 3, "canyon"},
        {"generic", Easy, 3001, 0, "lake"},    {"generic", Hard, 3001, 0, "canyon"},
        {"tower", Easy, 750, 0, "forest"},     {"tower", Medium, 750, 1, "grove"},
        {"unit", Easy, 751, 0, "oasis"},       {"equipment", Hard, 752, 0, "oasis"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.raid + ' ' + std::to_string(each.generation) + ' ' + std::to_string(each.resets));
        EXPECT_EQ(
            RaidBattleLocation(*Raids().GetRaid(each.raid), each.grade, each.generation, each.resets).WorldMapData(),
            Map(each.map));
    }
}

// In each week of half a year, at each node of each grade.
TEST_F(RaidBattleLocationTest, EveryBattleHasEnemiesRewardsAndASuitableScore) {
    constexpr std::size_t Stars = 3;
    for (const GameConfigs::LibRaid& raid : Raids().Raids()) {
        // A lower bound for the ratings and not a measured value. It starts at 0 for each raid and
        // grows by 400 per grade, so levels of the third grade must rate above 800. The order of
        // the grades in the configuration therefore matters.
        std::int32_t lastRating = 0;
        for (const auto& [key, grade] : raid.grades) {
            for (std::int32_t generation = 3000; generation < 3026; ++generation) {
                RaidBattleLocation location(raid, key, generation);
                // Holds the paths of one map. Paths that repeat collapse into one entry, so a size
                // below the number of nodes reveals a battle that comes twice.
                std::set<std::string> levels;
                for (const MapNodeData& node : location.WorldMapData()->MapNodes()) {
                    SCOPED_TRACE(raid.id + ' ' + std::to_string(generation) + ' ' + std::to_string(node.tag));
                    location.SetMapNode(node);
                    levels.insert(location.LevelFilePath());
                    // Skips just the loading and its checks; the path has been recorded already,
                    // so repeats are looked for in all 26 weeks. The three weeks 3000 to 3002 go
                    // once round the maps.
                    if (generation > 3002) continue;  // the same levels again
                    const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::Battle);
                    EXPECT_EQ(location.GetLevelRewards(*level).size(), Stars);
                    EXPECT_GT(level->DifficultyRating(), lastRating) << "a grade is harder than the one before";
                    bool hasBoss = false;
                    for (const auto& [type, count] : level->GetEnemyListing()) hasBoss |= type->boss;
                    // Works both ways: the milestone needs a boss, and a node without the flag
                    // must not have one.
                    EXPECT_EQ(hasBoss, node.HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE)) << "the last battle has one";
                }
                EXPECT_EQ(levels.size(), location.WorldMapData()->MapNodes().size()) << "a battle comes twice";
            }
            lastRating += 400;
        }
    }
}

TEST_F(RaidBattleLocationTest, ChangesTheRatingByLevelAndNode) {
    RaidBattleLocation location(*Raids().GetRaid("generic"), Easy, 3000);
    const std::int32_t ofGrade = Raids().GetRaid("generic")->grades.At(Easy).difficultyRatingAdjustment;
    // Two nodes, so that an adjustment which ignored the tag would show.
    for (const std::int32_t tag : {1, 5}) {
        location.SetMapNode(*location.WorldMapData()->GetMapNode(tag));
        const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::LevelPreparationPopup);
        // The offset lies between -16 and 15 and depends on level and node alone, so it is the
        // same at each visit. A level with id 30 at node 5 would get 35 % 32 - 16 = -13 on top of
        // the grade's value.
        EXPECT_EQ(location.GetDifficultyRatingAdjustment(*level), ofGrade + (level->LevelId() + tag) % 32 - 16);
    }
}

TEST_F(RaidBattleLocationTest, ReadsLevelsAtNormalWhateverTheGradeSays) {
    // A copy, so that the changed grade doesn't reach the shared configuration. It is declared
    // before the location and so outlives it.
    GameConfigs::LibRaid raid = *Raids().GetRaid("tower");
    raid.grades.At(Easy).campaignDifficulty = CampaignDifficulty::HARD;
    RaidBattleLocation location(raid, Easy, 3000);
    location.SetMapNode(*location.WorldMapData()->GetMapNode(1));
    const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::MiniMap);
    EXPECT_EQ(level->Difficulty(), LevelDifficulty::Normal);
}

// A login replaces the save, and the lobby removes raids that are over.
TEST_F(RaidBattleLocationTest, OutlivesWhatTheSaveKnowsOfTheRaid) {
    const GameConfigs::LibRaid& raid = SetOpen("generic", true);
    const auto location = RaidBattleLocation::Enter(raid, Easy);
    location->SetMapNode(*location->WorldMapData()->GetMapNode(1));
    location->GetMapNodeProgress()->SetStarsEarned(2);
    EXPECT_EQ(RaidBattleLocation::Enter(raid, Easy)->WorldProgress()->GetTotalStar(), 2);
    EXPECT_GT(location->Countdown()->left, Engine::TimeSpan());

    // The reset count is part of what makes a location current: after a reset the grade has
    // another map, and the time for this one is over although the raid is still open.
    Save().GetRaidsProgress().GetRaidProgress("generic")->GetGradeProgress(Easy)->SetResetCount(1);
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan()) << "the next map has replaced this one";
    // Taking the reset back leaves the closing of the raid as the sole reason for the next
    // countdown of zero.
    Save().GetRaidsProgress().GetRaidProgress("generic")->GetGradeProgress(Easy)->SetResetCount(0);
    SetOpen("generic", false);
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan());
    location->GetMapNodeProgress()->SetStarsEarned(3);
    RaidsProgress& raids = Save().GetRaidsProgress();
    EXPECT_EQ(raids.GetRaidProgress("generic")->GetGradeProgress(Easy)->worldProgress.GetTotalStar(), 3)
        << "a battle that was begun in time counts";
    // With the raid's progress gone, a late result must neither fail nor create the entry again.
    raids.RemoveRaidProgress("generic");
    location->GetMapNodeProgress()->SetStarsEarned(1);
    EXPECT_FALSE(raids.GetRaidProgress("generic"));
}

TEST_F(RaidBattleLocationTest, CrashReportsNameTheRaid) {
    // The reported generation is 757 for the 750 passed in with one reset, so a reset shows up in
    // it as 7 more.
    RaidBattleLocation location(*Raids().GetRaid("tower"), Medium, 750, 1);
    location.SetMapNode(*location.WorldMapData()->GetMapNode(1));
    const auto values = location.CrashReportValues();
    EXPECT_EQ(values.At("RaidBattleLocationRaidGeneration"), "757");
    EXPECT_EQ(values.At("RaidBattleLocationRaidId"), "tower");
    EXPECT_EQ(values.At("RaidBattleLocationRaidGradeKey"), "Medium");
    EXPECT_EQ(values.At("RaidBattleLocationLevelFilePath"), location.LevelFilePath());
}

}  // namespace
}  // namespace Qarn
