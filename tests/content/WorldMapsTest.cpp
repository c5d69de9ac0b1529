/*
 * Checks the shipped world maps as graphs of nodes and roads, together with the levels, campaigns,
 * invasions, raids and assaults that refer to them. The fixture loads the configuration and text
 * assets before each test, and levels are parsed when a test first asks for them. Several tests
 * build on the distances from the root, which tell which way a road leads forward. Most checks are
 * lambdas that run once per map, where a failed assertion ends only the check of that map.
 */
#include <gmock/gmock.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "cards/avatar/AvatarLevels.h"
#include "combat/units/UnitType.h"
#include "config/LibAssaultsData.h"
#include "config/LibCampaignsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibInvasionsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/base/TimeSpan.h"
#include "engine/files/Assets.h"
#include "framework/presentation/SpriteProvider.h"
#include "levels/LevelData.h"
#include "map/RaidIds.h"
#include "map/WorldMapData.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using GameConfigs::LibCampaignMilestone;
using GameConfigs::LibRaidWorld;
using testing::IsEmpty;
using enum MapNodeFlag;

// Tests of the game's own world maps, with the campaigns and events that use them.
class ShippedMaps : public testing::Test {
protected:
    ShippedMaps() {
        // Waits for the load to finish, because the tests read the configuration at once.
        Await(app_, configuration_.Load());
        ResourcesCache::LoadAllTextAssets();
    }

    static void ForEachMap(const std::function<void(const WorldMapData&)>& check) {
        for (const auto& [name, text] : Engine::Assets::Texts("worldmap")) {
            SCOPED_TRACE(name);
            check(WorldMapData::Get("worldmap/" + name));
        }
    }

    // Returns null if the level doesn't exist.
    const LevelData* LevelAt(const WorldMapData& map, const MapNodeData& node) {
        const std::string path = map.LevelsPath() + '/' + node.levelFileName;
        // Refers to the entry in the map, which is created empty if it is new, so filling it below
        // also stores the level for later calls.
        std::unique_ptr<LevelData>& level = levels_[path];
        // Looks for the text only if the level isn't parsed yet. A level that doesn't exist leaves
        // the entry null.
        const auto text = level ? std::nullopt : Engine::Assets::FindText(path);
        if (text) {
            level = std::make_unique<LevelData>(path, LevelDifficulty::Normal);
            ZothgridFileParser::Parse(*text, *level, path);
        }
        // The fixture keeps ownership, so the pointer is valid until the end of the test.
        return level.get();
    }

    // Returns the nodes that can be reached, and how many roads lead there from the root.
    static std::map<std::int32_t, int> DistancesOn(const WorldMapData& map) {
        // Nodes in the order in which they are found. The list grows during the loop, which is why
        // the loop uses an index: iterators would become invalid.
        std::vector<std::int32_t> reached{map.RootMapNodeTag()};
        std::map<std::int32_t, int> distances{{map.RootMapNodeTag(), 0}};
        for (std::size_t i = 0; i < reached.size(); ++i) {
            for (const MapEdgeData& edge : map.MapEdges()) {
                // Roads can be used both ways here, whichever end is written first.
                if (edge.fromTag != reached[i] && edge.toTag != reached[i]) continue;
                const std::int32_t next = edge.fromTag == reached[i] ? edge.toTag : edge.fromTag;
                // Only the first distance of a node is kept, and it is the shortest because nearer
                // nodes are handled first. With roads 1-2, 2-3 and 1-3 from root 1, node 3 gets 1
                // and not 2. This also ends the loop on circular roads.
                if (distances.emplace(next, distances[reached[i]] + 1).second) reached.push_back(next);
            }
        }
        return distances;
    }

    GameConfigs::LibraryManager configuration_;  // destroyed after the app, because worker threads load into it
    Engine::App app_;
    std::map<std::string, std::unique_ptr<LevelData>> levels_;
};

TEST_F(ShippedMaps, AreReadWithoutAComplaint) {
    Engine::CapturedLog log;
    const std::string readme = Engine::Assets::Read("worldmap/README.md").value();
    // Adds 4 to step over the three backticks and the line break, so the example starts with its
    // first row.
    const auto begin = readme.find("```\n") + 4;
    WorldMapData example;
    ZothgridFileParser::Parse(readme.substr(begin, readme.find("```", begin) - begin), example,
                              "the example for authors");
    EXPECT_EQ(example.GetNLevels(), 4);
    ForEachMap([](const WorldMapData& map) { EXPECT_THAT(map.MapNodes(), testing::Not(IsEmpty())); });
    EXPECT_EQ(log.Take(), "");
}

TEST_F(ShippedMaps, HaveRoadsToAllNodes) {
    ForEachMap([](const WorldMapData& map) {
        std::map<std::int32_t, int> distances = DistancesOn(map);
        for (const MapNodeData& node : map.MapNodes()) {
            EXPECT_GT(node.tag, 0) << "0 is the tag of scenery";
            // Erasing gives 0 if the node wasn't reached, or if another node with the same tag has
            // already been erased. What is left after the loop belongs to no node.
            EXPECT_EQ(distances.erase(node.tag), 1u) << "no road leads to node " << node.tag << ", or there are two";
            for (const MapNodeData& other : map.MapNodes()) {
                // Compares addresses to leave out the node itself, whose distance is 0.
                EXPECT_TRUE(&node == &other || glm::distance(node.pos, other.pos) > 100)
                    << "the nodes " << node.tag << " and " << other.tag << " are too close to be touched";
            }
        }
        EXPECT_THAT(distances, IsEmpty()) << "a road leads to a node that doesn't exist";
        for (const MapEdgeData& edge : map.MapEdges()) {
            ASSERT_GE(edge.nodes.size(), 2u);
            // The ends have to match the nodes exactly, and in the direction in which the road is
            // written.
            EXPECT_EQ(edge.nodes.front().p, map.GetMapNode(edge.fromTag)->pos);
            EXPECT_EQ(edge.nodes.back().p, map.GetMapNode(edge.toTag)->pos);
        }
    });
}

TEST_F(ShippedMaps, HaveLevelsThatGetHarder) {
    ForEachMap([&](const WorldMapData& map) {
        for (const MapNodeData& node : map.MapNodes()) {
            if (node.type != MapNodeType::LEVEL) continue;
            const LevelData* level = LevelAt(map, node);
            ASSERT_TRUE(level) << node.levelFileName;
            const bool hasBoss =
                std::ranges::any_of(level->GetEnemyListing(), [](const auto& enemy) { return enemy.first->boss; });
            // Works both ways: a flag without a boss in the level fails just like a boss without
            // the flag.
            EXPECT_EQ(node.HasFlag(MAPNODE_BIT_BOSS), hasBoss) << "node " << node.tag;
        }
        std::map<std::int32_t, int> distances = DistancesOn(map);
        for (const MapEdgeData& edge : map.MapEdges()) {
            const MapNodeData *from = map.GetMapNode(edge.fromTag), *to = map.GetMapNode(edge.toTag);
            ASSERT_TRUE(from && to) << "from node " << edge.fromTag << " to " << edge.toTag;
            // Turns the road so that it leads away from the root. If it is written from a node at
            // distance 3 to one at distance 2, the two are swapped and the nearer one must not be
            // harder. At equal distances the written order stays.
            if (distances[from->tag] > distances[to->tag]) std::swap(from, to);
            if (from->type != MapNodeType::LEVEL || to->type != MapNodeType::LEVEL) continue;
            if (from->HasFlag(MAPNODE_BIT_BOSS)) continue;  // players may catch their breath
            // Neither level can be null, since the loop above has asserted the levels of all such
            // nodes. Equal ratings are allowed.
            EXPECT_LE(LevelAt(map, *from)->DifficultyRating(), LevelAt(map, *to)->DifficultyRating())
                << "the difficulty_rating of the levels at nodes " << from->tag << " and " << to->tag;
        }
    });
}

TEST_F(ShippedMaps, HaveSpritesAndTreasures) {
    ForEachMap([&](const WorldMapData& map) {
        for (const LevelItemHierarchical& item : map.Items().hierarchicalItems) {
            if (item.type == LevelItemHierarchical::Type::SCML) {
                // Assets are looked up without the extension, so the name is cut at its first dot.
                EXPECT_TRUE(Engine::Assets::FindText(item.fileName.substr(0, item.fileName.find('.'))))
                    << item.fileName;
                continue;
            }
            const std::string name = item.fileName.substr(0, item.fileName.find('.'));
            // One sheet of the map with this sprite is enough.
            EXPECT_TRUE(std::ranges::any_of(map.Sheets(), [&](const std::string& sheet) {
                return Brimwick::SpriteSheet(sheet).ContainsSprite(name);
            })) << name;
            if (name != "treasure") continue;
            // The tag of a treasure is that of the node whose level has to give the chest.
            const MapNodeData* node = map.GetMapNode(item.tag);
            ASSERT_TRUE(node) << "a treasure opens the node of its tag";
            EXPECT_TRUE(std::ranges::count(LevelAt(map, *node)->Reward(), RewardItemType::CHEST, &RewardItem::type))
                << node->levelFileName << " has no chest";
        }
    });
}

TEST_F(ShippedMaps, HaveABossAtEachMilestone) {
    // Used for campaigns and for each grade of an invasion, since both list milestones on a map.
    const auto check = [](const std::string& path, const std::vector<LibCampaignMilestone>& milestones) {
        SCOPED_TRACE(path);
        const WorldMapData& map = WorldMapData::Get(path);
        std::map<std::int32_t, int> distances = DistancesOn(map);
        int lastDistance = 0;
        for (const LibCampaignMilestone& milestone : milestones) {
            const MapNodeData* node = map.GetMapNode(milestone.mapNode);
            ASSERT_TRUE(node) << milestone.mapNode;
            EXPECT_TRUE(node->HasFlag(MAPNODE_BIT_BOSS) && node->HasFlag(MAPNODE_BIT_MILESTONE)) << node->tag;
            EXPECT_EQ(node->nameKey, milestone.title);
            // Compares with the milestone before and stores the new distance in one step.
            // Distances 3, 7, 7 fail at the third, and a milestone at the root fails because 0
            // isn't greater than the initial 0.
            EXPECT_GT(distances[node->tag], std::exchange(lastDistance, distances[node->tag]));
        }
        // Since distances strictly grow, no node is listed twice. Equal numbers therefore mean
        // that no node has the flag without being listed.
        EXPECT_EQ(std::ranges::count_if(map.MapNodes(), [](auto& node) { return node.HasFlag(MAPNODE_BIT_MILESTONE); }),
                  std::ssize(milestones));
    };
    for (const GameConfigs::LibCampaign* campaign : configuration_.CampaignsData().GetAllCampaigns())
        check(campaign->file, campaign->milestones);
    for (const GameConfigs::LibInvasion& invasion : configuration_.InvasionsData().GetInvasions()) {
        for (const GameConfigs::LibInvasionGrade& grade : invasion.grades) check(grade.worldFilePath, grade.milestones);
    }
}

// The last boss of the first campaign wouldn't be a triumph if the next one stayed locked until the player has won
// harder battles. In the second, the map's main button leads to all battles. If the third stayed locked, the button
// would be gone then.
TEST_F(ShippedMaps, BringTheExperienceForTheSecondCampaignAndTheThird) {
    const auto campaigns = configuration_.CampaignsData().GetAllCampaigns();
    // Gives what a new player still has to gain, so the total of the start level is subtracted.
    const auto experienceFor = [&](const GameConfigs::LibCampaign& campaign) {
        return TotalAvatarExperience(campaign.requiredAvatarLevel, 0) -
               TotalAvatarExperience(configuration_.DefaultPlayerSaveData().StartAvatarLevel(), 0);
    };
    const WorldMapData& map = WorldMapData::Get(campaigns.at(0)->file);
    std::map<std::int32_t, int> distances = DistancesOn(map);
    std::int32_t experience = 0;
    // Adds up only the levels on the way from the last milestone to the root, both included,
    // because a player may leave out side roads. A milestone at distance 3 makes four levels.
    for (std::int32_t tag = campaigns[0]->milestones.back().mapNode, next = tag;; tag = next) {  // back along the road
        experience += LevelAt(map, *map.GetMapNode(tag))->AvatarXp();
        if (tag == map.RootMapNodeTag()) break;
        for (const MapEdgeData& edge : map.MapEdges()) {
            const std::int32_t other = edge.fromTag == tag ? edge.toTag : edge.fromTag;
            // Only a neighbour nearer to the root is taken, so each round shortens the way and the
            // walk ends there.
            if ((edge.fromTag == tag || edge.toTag == tag) && distances[other] < distances[tag]) next = other;
        }
    }
    EXPECT_GE(experience, experienceFor(*campaigns.at(1)));

    const WorldMapData& second = WorldMapData::Get(campaigns[1]->file);
    // Goes on from the sum of the first campaign and counts all nodes of the second, so each of
    // them needs a level that exists.
    for (const MapNodeData& node : second.MapNodes()) experience += LevelAt(second, node)->AvatarXp();
    EXPECT_GE(experience, experienceFor(*campaigns.at(2)));
}

TEST_F(ShippedMaps, FitRaidsAndAssaults) {
    // Used for raids and assaults; lastTag is the highest tag that a node may have.
    const auto check = [](const std::vector<LibRaidWorld>& worlds, std::size_t lastTag) {
        EXPECT_THAT(worlds, testing::Not(IsEmpty()));
        for (const LibRaidWorld& world : worlds) {
            SCOPED_TRACE(world.worldFilePath);
            const WorldMapData& map = WorldMapData::Get(world.worldFilePath);
            // Each node has to count as a raid level, so these maps can't have nodes of other
            // kinds.
            EXPECT_EQ(map.GetNRaidLevels(), std::ssize(map.MapNodes()));
            const MapNodeData* last = map.GetMapNode(world.completionMapNodeTag);
            EXPECT_TRUE(last && last->HasFlag(MAPNODE_BIT_MILESTONE));
            // Compares addresses, so the node that completes the map has to be the last in its
            // list.
            EXPECT_EQ(last, &map.MapNodes().back()) << "the main button leads there too early";
            for (const MapNodeData& node : map.MapNodes()) EXPECT_LE(node.tag, static_cast<std::int32_t>(lastTag));
        }
    };
    for (const RaidWorldsId id : Engine::Enum::Values<RaidWorldsId>()) {
        // Raids have no limit for tags, so the largest value lets all of them pass.
        check(configuration_.RaidsData().GetWorlds(id)->worlds, std::numeric_limits<std::int32_t>::max());
    }
    constexpr auto Day = Engine::TimeSpan::TicksPerDay;
    for (const GameConfigs::LibAssault& assault : configuration_.AssaultsData().Assaults()) {
        // Progress is saved by date, so two windows on a day would share it.
        EXPECT_GT(assault.scheduler.unit.Ticks(), 0);
        // A window of 36 hours would leave a remainder of 12 and fail. Zero would leave none,
        // which is why it is ruled out before.
        EXPECT_EQ(assault.scheduler.unit.Ticks() % Day, 0) << "the windows of an assault begin at midnight UTC";
        for (const auto& [id, grade] : assault.grades) {
            // The number of scores limits the tags: with 20 entries, a node with tag 20 passes and
            // one with 21 fails.
            check(assault.worldMaps.worlds, grade.lockedCardScore.size());
        }
    }
}

}  // namespace
}  // namespace Qarn
