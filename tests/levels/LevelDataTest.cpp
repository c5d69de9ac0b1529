/*
 * Writes level files into a temporary folder, loads them through LevelDataLoader and checks the
 * level that a battle gets. The location chooses the file and the difficulty, and it may replace
 * or adjust numbers. Within a test a file is read once for its path, while each load hands out a
 * LevelData of its own; a changed level therefore needs a new path. Mistakes in a file are logged
 * and the value is cut or left out, but a battle that could not end is refused with an exception.
 */
#include "levels/LevelData.h"

#include <gmock/gmock.h>

#include "config/remote/RemoteConfigManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

class LevelDataTest : public testing::Test {
protected:
    void Write(const std::string& rows) {
        content.Write("level/first.txt",
                      "graph 0 0 0 1 0 1 255 1 100 0 1 0 0 255\ncollision_map 1 1 64 64 !\nwave 10 0 0 1\n" + rows);
    }
    std::unique_ptr<LevelData> Load(const BattleLocation& location) {
        return LevelDataLoader::LoadLevel(location, LevelDataLoadMode::Battle);
    }
    std::unique_ptr<LevelData> Load(const std::string& rows, LevelDifficulty difficulty = LevelDifficulty::Normal) {
        Write(rows);
        return Load(TestBattleLocation("level/first", difficulty));
    }

    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    Engine::CapturedLog log;
};

TEST_F(LevelDataTest, HasTheNumbersOfItsDifficulty) {
    // The pool is read in pairs of card and rarity, so the 10200 without a rarity at the end is
    // left out, and without a message.
    const char* const rows =
        "mana_normal 20\nmana_hard 30\nreward_hard gold 5 gems 1 card 10100 0\naffinity_factors_hard sun 1.5\n"
        "card_pool_hard 10100 2 10200";
    EXPECT_EQ(Load(rows)->Mana(), 20);
    // No mana row is for this difficulty, and the value of Normal doesn't step in.
    EXPECT_EQ(Load(rows, LevelDifficulty::Vorrel)->Mana(), 0);

    const auto hard = Load(rows, LevelDifficulty::Hard);
    EXPECT_EQ(hard->Mana(), 30);
    EXPECT_EQ(hard->Reward().size(), 3);
    EXPECT_EQ(hard->AffinityFactors()[AffinityDomain::Sun], 1.5f);
    EXPECT_THAT(hard->CardPool(), ElementsAre(FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::UNCOMMON}));
    EXPECT_EQ(log.Take(), "");
}

// An invasion brings other enemies to a land that players know.
TEST_F(LevelDataTest, CanTakeTheMapOfAnotherLevel) {
    Write("title OTHER\nmana_normal 20\nscale 0.5\nitem tower base.tow 370 470 0 0 0 0");
    content.Write("level/second.txt", "map_of first\nmana_normal 30\nwave 10 0 0 1\nwave 10 0 0 1");
    const auto level = Load(TestBattleLocation("level/second", LevelDifficulty::Normal));
    EXPECT_EQ(level->TitleKey(), "OTHER");
    EXPECT_EQ(level->Scale(), 0.5f);
    EXPECT_EQ(level->Items().towerItems.size(), 1u);
    EXPECT_EQ(level->Mana(), 30);
    // Two and not three: the waves of this file replace the one that the other level has. Its
    // mana, too, goes before the 20 of the other file.
    EXPECT_EQ(level->Waves().size(), 2u);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(LevelDataTest, BattlesHaveTheirOwnCopies) {
    struct Raid final : BattleLocation {
        Raid() : BattleLocation("level/first") {}
        BattleLocationType Type() const override { return BattleLocationType::Raid; }
        LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
        std::int32_t PowerLevelAdjustment() const override { return 30; }
        // The adjustment can depend on the level that is being loaded: here it is the id 2, which
        // makes the rating 7 + 2 = 9.
        std::int32_t GetDifficultyRatingAdjustment(const LevelData& level) const override { return level.LevelId(); }
        std::optional<AffinityFactors> AffinityFactorsOverride() const override { return AffinityFactors(1, 2, 3, 4); }
        // An empty list is an override as well: the file has a pool, but the raid ends up without
        // one.
        std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const override {
            return std::vector<FuseEvolveCardIdent>();
        }
    };
    content.Write("GameConfigs/RemoteConfigDefaults.json",
                  Engine::ReadFile("content/GameConfigs/RemoteConfigDefaults.json").value());
    RemoteConfigManager::Instance().AddConfig(std::make_unique<VideoAdRemoteConfig>(), RemoteConfigType::VideoAd);

    Write("power_level_normal 120\ndifficulty_rating_normal 7\nlevel_id_normal 2\ncard_pool_normal 10100 2");
    const auto raid = Load(Raid());
    // The file's 120 and the adjustment of 30.
    EXPECT_EQ(raid->PowerLevel(), 150);
    EXPECT_EQ(raid->DifficultyRating(), 9);
    EXPECT_EQ(raid->AffinityFactors()[AffinityDomain::Moon], 3);
    EXPECT_FALSE(raid->HasCardPool());
    EXPECT_TRUE(raid->ReduceEnemyStrength(true));
    // The strength goes down once for each level. If the second call took effect, the rating would
    // fall below 7.
    EXPECT_FALSE(raid->ReduceEnemyStrength(true));
    EXPECT_EQ(raid->DifficultyRating(), 7);  // 80 percent, rounded down

    // This text is no level, so the next load can only succeed with what was read before. It gets
    // the numbers of the file, which shows that the changes of the raid stayed in the raid's copy.
    Write("the file is read only once");
    const auto test = Load(TestBattleLocation("level/first"));
    EXPECT_EQ(test->PowerLevel(), 120);
    EXPECT_EQ(test->DifficultyRating(), 7);
    EXPECT_TRUE(test->AffinityFactors().IsNormal());
    EXPECT_TRUE(test->HasCardPool());
}

TEST_F(LevelDataTest, IsRefusedIfItsBattleWouldNeverEnd) {
    content.Write("unitData/orc/statue.txt", "health 100");
    content.Write("unitData/orc/grunt.txt", "health 100\nvelocity 50");
    // Comes after the unit files are written, because the loader needs their velocity to tell
    // whether an enemy can arrive.
    ResourcesCache::LoadBestiaryUnitDataTextAssets();
    const std::string map = "graph 0 0 0 1 0 1 255 1 100 0 1 0 0 255\ncollision_map 1 1 64 64 !\n";
    // The cases get further one by one: no graph, a graph without waves, an arena, which doesn't
    // count as a wave, and at last a wave whose enemy can't move.
    const std::pair<std::string, const char*> cases[] = {
        {"collision_map 1 1 64 64 !", "has no graph"},
        {map, "has no waves"},
        {map + "path 0_1\narena 3 3 100 100 100 0 0 1", "has no waves"},
        {map + "wave 10 0 0 1\ngroup enemy 0_1 orc/statue 1 0 0 0 0 0 0 0 0",
         "has the enemy orc/statue without velocity"},
    };
    int files = 0;  // each is read only once
    for (const auto& [rows, reason] : cases) {
        const std::string path = "level/broken" + std::to_string(++files);
        content.Write(path + ".txt", rows);
        EXPECT_THAT([&] { Load(TestBattleLocation(path)); },
                    testing::ThrowsMessage<std::runtime_error>("the level " + path + " " + reason));
    }
    // Drops what the refused levels have logged, so that the check at the end sees the messages of
    // the next load alone.
    log.Take();

    // A digit too many, and a script with an enemy that would never arrive.
    const auto level = Load(
        "wave 1000 0 0 1\ngroup enemy 0_1 orc/grunt 10 0 0 150 0 0 0 0 0\n"
        "action group -2 1 0 0 0 0 1 group enemy 0_1 orc/statue 1 0 0 0 0 0 0 0 0\n"
        "action light_ramp -1 0 0 0 0 0 0.2 300\naction move -1 0 0 0 0 0 1 9 ; in 10 0 300");
    // The statue comes from a script and isn't listed. It doesn't stop the level from loading, as
    // the one in a wave did above.
    EXPECT_EQ(level->GetEnemyListing().Size(), 1);
    // Index 0 is the wave that Write puts in front.
    EXPECT_EQ(level->Waves()[1].timeDelta, 120);
    // The gap of 150 is cut to 12, and ten units have nine gaps: 9 * 12 = 108.
    EXPECT_NEAR(level->Waves()[1].spawns.back().time, 108, 0.1f);
    // The two 300s in the actions bring no message.
    EXPECT_EQ(log.Take(),
              "level/first:4: 1000 seconds are too long; 120 is the most\n"
              "level/first:5: 150 seconds are too long; 12 is the most\n");
}

TEST_F(LevelDataTest, LeavesOutUnknownNodes) {
    // The graph from Write has the nodes 0 and 1, so one of the two numbers is kept and the level
    // still loads.
    EXPECT_EQ(Load("avatar_nodes 1 2")->AvatarNodes().size(), 1);
    EXPECT_EQ(log.Take(), "level/first: avatar_nodes refers to node 2, which the graph doesn't have\n");
}

}  // namespace
}  // namespace Qarn
