/*
 * Parses the level files that come with the game and checks that they can be played: no complaints
 * in the log, sensible roads and tower slots, existing pictures, varied music and announced herds.
 * The tests build a LevelData from a name and a difficulty and let ZothgridFileParser fill it.
 * Those that need finished waves or settings call PostprocessParse afterwards. ExpectNoComplaints
 * goes furthest and also generates arena waves, while CheckMap looks at the geometry of a level
 * that is already processed.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <string_view>

#include "audio/MusicUtils.h"
#include "combat/towers/TowerType.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/base/Names.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Assets.h"
#include "levels/LevelData.h"
#include "levels/locations/TestBattleLocation.h"
#include "localization/LocalizationManager.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

// Tests of the game's own levels.
class ShippedLevels : public testing::Test {
protected:
    // Members are constructed before this body runs, so the app and the captured log both exist
    // when the assets are loaded.
    ShippedLevels() { ResourcesCache::LoadAllTextAssets(); }

    // Takes the level through the steps in their required order, once per difficulty, since each
    // difficulty needs a fresh LevelData.
    void ExpectNoComplaints(const std::string& name, const std::string& text) {
        for (const LevelDifficulty difficulty : Engine::Enum::Values<LevelDifficulty>()) {
            LevelData level(name, difficulty);
            ZothgridFileParser::Parse(text, level, name);
            level.PostprocessParse();
            level.GenerateArenaWaves(TestBattleLocation(name, difficulty), LevelDataLoadMode::Battle);
            // The log has to be empty after all three steps, so a mere warning about a level fails
            // the test too.
            EXPECT_EQ(log_.Take(), "");
            EXPECT_FALSE(level.CollisionMap().IsEmpty()) << name;
            // Works in both directions: an ordinary level without waves fails, and so does a cut
            // scene or an endless level that has some.
            EXPECT_EQ(level.Waves().empty(), level.CutScene() || level.IsEndless()) << name;
        }
    }

    static void CheckMap(const LevelData& level, float towerRange) {
        // The visible area in the level's own units: at a scale of 0.5 it is 2048 x 1536.
        const Engine::Vec2 size = Engine::Vec2(1024, 768) / level.Scale();
        const auto isOutside = [&](const Engine::Vec2& point) {
            return point.x < 0 || point.y < 0 || point.x > size.x || point.y > size.y;
        };
        // Collects the numbers of the places to defend, from the arena's indicators, if there are
        // some, and from each wave. A road has to end at one of them.
        std::set<std::int32_t> exits;
        if (level.ArenaDefendIndicators())
            exits.insert(level.ArenaDefendIndicators()->begin(), level.ArenaDefendIndicators()->end());
        for (const BattleWaveData& wave : level.Waves()) exits.insert(wave.defendAreas.begin(), wave.defendAreas.end());
        // Enemies appear and disappear beside the map, or at the door of a building.
        const auto isHidden = [&](const Engine::Vec2& point) {
            // Stands for the door: an item of depth 0 less than 60 units away. With an item at
            // (300, 200), the point (330, 240) is 50 away and hidden, while (360, 200) is exactly
            // 60 away and isn't.
            return isOutside(point) || std::ranges::any_of(level.Items().hierarchicalItems, [&](const auto& item) {
                       return item.depth == 0 && glm::distance(item.position, point) < 60;
                   });
        };
        for (const auto& path : level.Paths()) {
            EXPECT_TRUE(isHidden(path->PathNodes().front().point)) << path->Name() << " starts on the map";
            EXPECT_TRUE(isHidden(path->PathNodes().back().point)) << path->Name() << " ends on the map";
            EXPECT_THAT(exits, testing::Contains(path->GetEndPathNodeIndex())) << path->Name();
            // Flying lanes may cross blocked ground, so only their ends were checked above.
            if (level.IsFlyingLane(*path)) continue;
            for (const PathNode& node : path->PathNodes()) {
                // Points off the map must be let through first, because BlockedOrOutside is also
                // true for them and roads begin and end there.
                EXPECT_TRUE(isOutside(node.point) || !level.CollisionMap().BlockedOrOutside(node.point))
                    << "the road is blocked at node " << node.index << ": tools/levels writes a new collision map";
            }
        }
        for (const LevelItemTower& slot : level.Items().towerItems) {
            const Pathway* nearest = GetNearestContinuousPath(level.Paths(), slot.position);
            // Leaves CheckMap when there is no path at all, so that the next line doesn't
            // dereference a null pointer. The calling test goes on with the next level.
            ASSERT_TRUE(nearest);
            EXPECT_LT(nearest->GetDistance(slot.position).distance, towerRange)
                << "the slot at " << slot.position.x << ' ' << slot.position.y << " sees no path";
        }
    }

    Engine::App app_;
    Engine::CapturedLog log_;
};

TEST_F(ShippedLevels, ReadWithoutAComplaint) {
    const std::string readme = Engine::Assets::Read("level/README.md").value();
    // Skips the four characters of the opening fence. In "abc```\nxy```" the fence is at 3, the
    // example begins at 7, and the next fence at 9 gives a length of 2. The fence must be followed
    // directly by a line break to be found.
    const auto begin = readme.find("```\n") + 4;
    ExpectNoComplaints("the example for authors", readme.substr(begin, readme.find("```", begin) - begin));
    for (const auto& [name, text] : Engine::Assets::Texts("level")) ExpectNoComplaints(name, text);
}

TEST_F(ShippedLevels, CanBePlayedAtAllDifficulties) {
    // This one archer is the yardstick for all levels: its cost for the starting mana and its
    // range for the tower slots.
    const TowerType archer = TowerType::FuseEvolveLoad("archer", 1, 1, 1, 0);
    // Shared by all levels and difficulties, so a number other than 0 may occur just once among
    // all combinations, not merely once per level.
    std::set<std::int32_t> ids;
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        for (const LevelDifficulty difficulty : Engine::Enum::Values<LevelDifficulty>()) {
            SCOPED_TRACE(fmt::format("{}, {}", name, Engine::Enum::Name(difficulty)));
            LevelData level(name, difficulty);
            ZothgridFileParser::Parse(text, level, name);
            level.PostprocessParse();
            // A translation equal to its key counts as a missing title. Cut scenes need a title
            // too, which is why they are skipped only after this check.
            EXPECT_NE(LocalizationManager::Instance().Translate(level.TitleKey()).text, level.TitleKey());
            if (level.CutScene()) continue;
            EXPECT_TRUE(level.LevelId() == 0 || ids.insert(level.LevelId()).second)
                << "another one has the level_id " << level.LevelId();
            // The player must be able to afford at least one archer at the start.
            EXPECT_GE(level.Mana(), archer.CastingCost());
            EXPECT_GT(level.Hearts(), 0);
            EXPECT_GT(level.DifficultyRating(), 0);
            EXPECT_THAT(level.Reward(), testing::SizeIs(3));
            CheckMap(level, archer.maxRange);
        }
    }
}

// Else a part of the battlefield is missing.
TEST_F(ShippedLevels, HaveAllTheirPictures) {
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        LevelData level(name, LevelDifficulty::Normal);
        ZothgridFileParser::Parse(text, level, name);
        for (const LevelItemHierarchical& item : level.Items().hierarchicalItems) {
            if (item.type != LevelItemHierarchical::Type::SPRITE) continue;
            // One sheet with the picture is enough. An item "castle.png" is sought in a sheet
            // "forest" as "forest/castle".
            const auto isIn = [&](const std::string& sheet) {
                return bool(Engine::Sprite::Find(fmt::format("{}/{}", sheet, Engine::FileStem(item.fileName))));
            };
            EXPECT_TRUE(std::ranges::any_of(level.Sheets(), isIn)) << name << " has no picture " << item.fileName;
        }
    }
}

// Else players would hear the same tune in every battle.
TEST_F(ShippedLevels, HaveAllTunesOfBattles) {
    // Holds views, not copies, so the names have to stay valid until the comparison after the
    // loop.
    std::set<std::string_view> tunes;
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        LevelData level(name, LevelDifficulty::Normal);
        ZothgridFileParser::Parse(text, level, name);
        tunes.insert(MusicUtils::GetMusicByMusicId(level.MusicId()));
    }
    // The set is sorted and free of duplicates, so the order of the levels doesn't matter. An
    // additional tune fails the test just as a missing one does.
    EXPECT_THAT(tunes, testing::ElementsAre("battle01", "battle02", "battle03", "battle04"));
}

// A herd calls for another card than the waves before it, and a hint tells which one while there is time to buy it. The
// first two levels have none, and chance makes the waves of arenas.
TEST_F(ShippedLevels, AnnounceAHerdOfOneKind) {
    const std::set<std::string> lessons{"first_steps", "horseshoe"};
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        LevelData level(name, LevelDifficulty::Normal);
        ZothgridFileParser::Parse(text, level, name);
        level.PostprocessParse();
        if (lessons.contains(name) || level.IsArena() || level.CutScene()) continue;
        const auto isHerd = [](const BattleWaveData& wave) {
            const auto isFirstKind = [&](const SpawnUnitData& spawn) { return spawn.type == wave.spawns[0].type; };
            return wave.spawns.size() >= 5 && std::ranges::all_of(wave.spawns, isFirstKind);
        };
        bool isAnnounced = false;
        // Indexes start at 0, so 2 is the third wave. For it the level's raw text must contain
        // "action hint 1 ", which belongs to the wave before. The space at the end keeps 1 from
        // matching 12. A single announced herd is enough for the level.
        for (std::size_t i = 2; i < level.Waves().size(); ++i) {
            isAnnounced |= isHerd(level.Waves()[i]) && text.find(fmt::format("action hint {} ", i - 1)) != text.npos;
        }
        EXPECT_TRUE(isAnnounced) << name
                                 << " needs a wave of five or more enemies of one kind, from the third wave on, "
                                 << "and an \"action hint\" in the wave before it";
    }
}

}  // namespace
}  // namespace Qarn
