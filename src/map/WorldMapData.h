#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"
#include "map/LevelItems.h"

namespace Qarn {

ENGINE_ENUM(MapNodeType, std::int32_t, NONE, LEVEL, RAID, TIMELOCK)
enum class MapNodeFlag : std::int32_t {
    MAPNODE_BIT_BOSS = 1,
    MAPNODE_BIT_MILESTONE = 2,     // has a reward
    MAPNODE_BIT_IMMEDIATEOPEN = 4  // opens by itself: when it is revealed, or when it is the next battle
};

// A place on a world map, where a battle waits. NONE is only a fork of roads.
struct MapNodeData {
    Engine::Vec2 pos{0, 0};
    std::int32_t tag = 0;  // by which edges, milestones and saves find it
    MapNodeType type = MapNodeType::NONE;
    std::int32_t flags = 0;
    float cloudMunchRadius = 0;   // how much of the clouds it drives away
    std::string nameKey;          // empty if it has no name
    std::string levelFileName;    // for LEVEL; raids choose their own
    float unlockTimeSeconds = 0;  // for TIMELOCK

    bool HasFlag(MapNodeFlag flag) const { return flags & static_cast<std::int32_t>(flag); }
    bool HasBattle() const { return type == MapNodeType::LEVEL || type == MapNodeType::RAID; }
    // Whether the map opens the battle's panel without a tap.
    bool OpensByItself() const { return HasBattle() && HasFlag(MapNodeFlag::MAPNODE_BIT_IMMEDIATEOPEN); }
    // Whether the node is passed as soon as it is shown.
    bool IsPassOnReveal() const { return type == MapNodeType::NONE; }
};

// A road between two nodes, which can be walked both ways.
struct MapEdgeData {
    struct Vertex {
        Engine::Vec2 p{0, 0};
        float t = 0;  // direction in which the road passes the point, in radians
    };

    std::int32_t fromTag = 0, toTag = 0;
    std::vector<Vertex> nodes;  // the curve of the road, from its first node to its second
};

// The map of a campaign, a raid, an invasion or an assault.
class WorldMapData final : public IZothgridRowParser {
public:
    static constexpr std::int32_t MAX_STARS_FOR_ONE_MAP_NODE = 3;

    // Returns the map of a file, which is read once and shared. Roads for which the file has no curve get one.
    static const WorldMapData& Get(const std::string& path);

    void Parse(RowParams row) override;

    // --- Look
    const std::vector<std::string>& Sheets() const { return sheets_; }  // names of the sprite sheets
    const LevelItemsData& Items() const { return items_; }
    const Engine::Color& ClearColor() const { return clearColor_; }
    const std::string& BackgroundFileName() const { return backgroundFileName_; }  // empty for none
    const Engine::Color& BackgroundColor() const { return backgroundColor_; }
    bool HasClouds() const { return hasClouds_; }
    bool HasCloudsShadow() const { return hasCloudsShadow_; }
    float CloudsParallaxScale() const { return cloudsParallaxScale_; }

    // --- Play
    const std::string& LevelsPath() const { return levelsPath_; }  // folder of the levels
    std::int32_t EnergyCost() const { return energyCost_; }
    std::int32_t RootMapNodeTag() const { return rootMapNodeTag_; }  // the node at which the player starts
    const std::vector<MapNodeData>& MapNodes() const { return mapNodes_; }
    const std::vector<MapEdgeData>& MapEdges() const { return mapEdges_; }
    // Returns null if there is no such node.
    const MapNodeData* GetMapNode(std::int32_t tag) const;
    std::int32_t GetMaxStars() const { return (GetNLevels() + GetNRaidLevels()) * MAX_STARS_FOR_ONE_MAP_NODE; }
    std::int32_t GetNLevels() const { return CountNodes(MapNodeType::LEVEL); }
    std::int32_t GetNRaidLevels() const { return CountNodes(MapNodeType::RAID); }

private:
    void LayRoads();
    float DirectionOfRoad(const MapNodeData& node, const MapNodeData& next) const;
    std::int32_t CountNodes(MapNodeType type) const;

    std::vector<std::string> sheets_;
    LevelItemsData items_;
    Engine::Color clearColor_{0, 0, 0, 1}, backgroundColor_{1, 1, 1, 1};
    std::string backgroundFileName_ = "map_gradient";
    bool hasClouds_ = true, hasCloudsShadow_ = true;
    float cloudsParallaxScale_ = 1.05f;

    std::string levelsPath_;
    std::int32_t energyCost_ = 0, rootMapNodeTag_ = 0;
    std::vector<MapNodeData> mapNodes_;
    std::vector<MapEdgeData> mapEdges_;
};

}  // namespace Qarn
