/*
 * Plays raids and assaults through a whole schedule and checks when their progress counts as
 * completed, perfected or out of date. Two maps of different length take turns: the generation
 * plus the number of resets picks the map, and the avatar's level decides which grades have to be
 * won. The fixture writes the maps and the configuration first, and the tests then set stars,
 * levels and the time. The generation depends on the server time, so the tests compute with it and
 * assume neither map.
 */
#include <gmock/gmock.h>

#include <string>

#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "support/OpenAssault.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using enum CardRarity;

// A base class and not a member, because bases are constructed in order: the folder has to exist
// before its path is passed to SaveTest, and it is destroyed after SaveTest.
struct Content {
    Engine::TemporaryFolder folder;
};

class EventProgressTest : Content, public SaveTest {
protected:
    // Each reset moves a grade on by one map.
    EventProgressTest() : SaveTest({.contentFolder = folder.Path()}) {
        folder.Write("map/event_short.txt", "mapnode 0 0 0 raid 0 0");
        folder.Write("map/event_long.txt", "mapnode 0 0 0 raid 0 0\nmapnode 0 0 1 raid 0 0");
        // The Unit values are in milliseconds: a raid generation lasts two days and an assault
        // generation one, which is how long the tests wait. Hard needs avatar level 5, for the
        // raid by way of DifficultiesMap, for the assault directly.
        Configure(Configuration::RAIDS_DATA_FILE, R"({"RaidGradeResetFactor": 1,
            "WorldsMap": {"IronWorlds": {"Worlds": [{"WorldFilePath": "map/event_short"},
                                                    {"WorldFilePath": "map/event_long"}]}},
            "DifficultiesMap": {"Hard": {"TiersMap": {"Generic": {"RequiredAvatarLevel": 5}}}},
            "Raids": [{"Id": "iron", "Scheduler": {"Part": 0, "Total": 1, "Unit": 172800000}, "Grades": {
                "Easy": {"Reward": {}}, "Hard": {"Reward": {}, "RequiredAvatarLevelDifficulty": "Hard"}}}]})");
        Configure(Configuration::ASSAULTS_DATA_FILE, R"({"AssaultGradeResetFactor": 1, "ShardValues": {},
            "Assaults": [{"Id": "Pibbin", "Scheduler": {"Part": 0, "Total": 1, "Unit": 86400000}, "Levels": {},
                "WorldMaps": {"Worlds": [{"WorldFilePath": "map/event_short"}, {"WorldFilePath": "map/event_long"}]},
                "Grades": {"Easy": {"Id": "Easy"}, "Hard": {"Id": "Hard", "RequiredAvatarLevel": 5}}}]})");
        // At level 1 only Easy is open, so winning Easy is enough until a test raises the level to
        // 5.
        Document().SetAvatarLevel(1);
    }

    // The stars of the short map are too few for the long one.
    static void WinShortMap(WorldProgress& world) { world.GetOrCreateMapNodeProgress(0).SetStarsEarned(3); }
    static void WinLongMap(WorldProgress& world) {
        WinShortMap(world);
        world.GetOrCreateMapNodeProgress(1).SetStarsEarned(3);
    }
};

TEST_F(EventProgressTest, RaidsAreCompletedWithTheGradesThatAreOpen) {
    const GameConfigs::LibRaid& raid = GameManager::Instance()->LibraryManager()->RaidsData().Raids()[0];
    RaidsProgress& raids = Document().GetRaidsProgress();
    const std::int32_t generation = raid.scheduler.GetCurrentGeneration(ServerTime());
    EXPECT_FALSE(raids.IsRaidCompleted(raid));
    RaidProgress& progress = raids.InsertRaidProgress("iron", generation);
    RaidGradeProgress* easy = &progress.InsertGradeProgress(RaidGradeKey::Easy);
    EXPECT_FALSE(progress.HasIncompleteGrades());
    // For generation 7 this sets 1 reset, and 7 + 1 = 8 is even; for generation 8 it sets 0. One
    // more reset below makes the sum odd and selects the long map.
    easy->SetResetCount(generation % 2);  // an even number in all: the short map
    WinShortMap(easy->worldProgress);
    // A grade is incomplete once it is won and its reward not claimed; before any stars it was
    // not. Perfection needs only the stars, completion also the claimed reward.
    EXPECT_TRUE(progress.HasIncompleteGrades());
    EXPECT_FALSE(raids.IsRaidCompleted(raid));
    EXPECT_TRUE(raids.IsRaidPerfected(raid));

    easy->SetResetCount(easy->ResetCount() + 1);
    EXPECT_FALSE(raids.IsRaidPerfected(raid)) << "on the long map";
    WinLongMap(easy->worldProgress);
    EXPECT_TRUE(raids.IsRaidPerfected(raid));

    easy->SetRewardClaimed(true);
    EXPECT_TRUE(raids.IsRaidCompleted(raid));
    Document().SetAvatarLevel(5);
    EXPECT_FALSE(raids.IsRaidCompleted(raid));
    EXPECT_FALSE(raids.IsRaidPerfected(raid));

    // The progress of the current generation is kept, so this call does nothing. After two days
    // the generation has changed and the same call removes the entry.
    raids.TryRemoveRaidProgress(raid, progress);
    EXPECT_TRUE(raids.GetCurrentRaidProgress(raid));
    Wait(TimeSpan::FromDays(2));
    EXPECT_FALSE(raids.GetCurrentRaidProgress(raid));
    raids.TryRemoveRaidProgress(raid, progress);
    EXPECT_FALSE(raids.GetRaidProgress("iron"));
}

TEST_F(EventProgressTest, AssaultsCountPlaysAndShards) {
    GameManager& game = *GameManager::Instance();
    game.AssaultManager.Build(game.LibraryManager()->AssaultsData());
    OpenAssault({.clearance = TimeSpan::FromDays(2)});
    const GameConfigs::LibAssault& assault = *game.AssaultManager()->GetActiveAssault();
    AssaultsProgress& assaults = Document().GetAssaultsProgress();
    const RewardItemList shards = {{RewardItemType::MATERIAL, 5, MaterialId::SHARD_RARE},
                                   {RewardItemType::MATERIAL, 3, MaterialId::SHARD_RARE},
                                   {RewardItemType::MATERIAL, 2, MaterialId::SHARD_EPIC},
                                   {RewardItemType::MATERIAL, 9, MaterialId::WOOD_1}};
    assaults.UpdateCurrentShardScore(shards);
    AssaultProgress& progress = *assaults.GetCurrentAssaultProgress(assault);
    // The two rare rewards add up, 5 + 3 = 8, and the wood adds to no score.
    EXPECT_EQ(progress.GetShardScore(RARE), 8);
    EXPECT_EQ(progress.GetShardScore(EPIC), 2);
    EXPECT_EQ(progress.GetShardScore(UNCOMMON), 0);

    const std::int32_t generation = assault.scheduler.GetCurrentGeneration(ServerTime());
    AssaultDailyProgress& today = progress.InsertDailyAssaultProgress(generation);
    EXPECT_EQ(today.CountResets(AssaultGradeId::Easy), 0);
    // Each insertion starts another play of the same grade, without stars and one generation
    // further. Three plays in a row meet both maps, whether the generation is even or odd. The
    // first play is no reset, so CountResets gives 2 at the end.
    for (int play = 0; play < 3; ++play) {
        AssaultGradeProgress& easy = today.InsertGradeProgress(AssaultGradeId::Easy);
        EXPECT_EQ(easy.Save()["ExactGeneration"].AsInt(), generation + play);
        EXPECT_FALSE(assaults.IsAssaultPerfected(assault));
        WinShortMap(easy.worldProgress);
        EXPECT_EQ(assaults.IsAssaultPerfected(assault), (generation + play) % 2 == 0) << "the others have long maps";
        WinLongMap(easy.worldProgress);
        EXPECT_TRUE(assaults.IsAssaultPerfected(assault));
    }
    EXPECT_EQ(today.CountResets(AssaultGradeId::Easy), 2);
    Document().SetAvatarLevel(5);
    EXPECT_FALSE(assaults.IsAssaultPerfected(assault));

    Wait(TimeSpan::FromDays(1));
    EXPECT_FALSE(progress.GetCurrentDailyAssaultProgress());
    // The past day still counts although it is no longer current, and it counts with each of its
    // three plays.
    EXPECT_EQ(progress.CountDaysPlayed(AssaultGradeId::Easy), 3);
}

}  // namespace
}  // namespace Qarn
