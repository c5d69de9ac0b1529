/*
 * Loads world maps, keeps them by path and completes their roads. Get reads a map on the first
 * request; each row goes to Parse, which hands it to a field or a reader according to its first
 * word. Edges name their nodes by tag, and the nodes may come later in the file, so LayRoads runs
 * only after all rows are read. From then on the map is const and shared by all who ask for the
 * same path.
 */
#include "map/WorldMapData.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <numbers>

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"
#include "framework/Singleton.h"

namespace Qarn {

namespace {

struct WorldMapDataCache : Brimwick::Singleton<WorldMapDataCache> {
    // The maps are held by pointer, so the references that Get returns stay valid when other maps
    // are added.
    std::map<std::string, std::unique_ptr<const WorldMapData>, std::less<>> maps;
};

// Reads a row such as "mapnode 412 96 14 level 3 2.5 THE_BRIDGE // bridge": position, tag, type, flags, clouds, name
// and, behind the "//", the level or the waiting time.
void ReadNode(RowReader& row, MapNodeData& node) {
    node.pos = row.Vector2();
    node.tag = row.Int();
    const std::string_view type = row.Word();
    if (const auto known = Engine::Enum::ParseIgnoringCase<MapNodeType>(type)) {
        node.type = *known;
    } else {
        Brimwick::Logging::LogErrorFormat("There is no type of map nodes with the name {0}", type);
    }
    node.flags = row.Int();
    node.cloudMunchRadius = row.Float();
    // The name may have several words, which are joined with single spaces. The "//" is consumed
    // as well, so that the next read gets the level or the time. Without it, the name takes the
    // rest of the row.
    while (row.HasMore()) {
        const std::string_view word = row.Word();
        if (word == "//") break;
        if (!node.nameKey.empty()) node.nameKey += ' ';
        node.nameKey += word;
    }
    if (node.type == MapNodeType::TIMELOCK) node.unlockTimeSeconds = row.Float();
    if (node.type == MapNodeType::LEVEL) node.levelFileName = row.Text();
}

void ReadEdge(RowReader& row, MapEdgeData& edge) {
    edge.fromTag = row.Int();
    edge.toTag = row.Int();
    // A point takes three numbers, its position and its direction. One or two left over at the end
    // are ignored, so 7 numbers give two points.
    while (row.Left() >= 3) {
        const Engine::Vec2 point = row.Vector2();
        edge.nodes.push_back({point, row.Float()});
    }
}

}  // namespace

const WorldMapData& WorldMapData::Get(const std::string& path) {
    // Creates an empty entry for a new path. It is filled only after everything is parsed, so if
    // loading throws, the next call tries again.
    auto& map = WorldMapDataCache::Instance().maps[path];
    if (!map) {
        auto parsed = std::make_unique<WorldMapData>();
        ResourcesCache::LoadWorldMapTextAsset(path);
        ZothgridFileLoader::ParseFromResourcesCache(path, *parsed);  // with the texts that it includes
        parsed->LayRoads();
        map = std::move(parsed);
    }
    return *map;
}

void WorldMapData::LayRoads() {
    for (MapEdgeData& edge : mapEdges_) {
        const MapNodeData *from = GetMapNode(edge.fromTag), *to = GetMapNode(edge.toTag);
        // Roads with points in the file keep them, and a road to an unknown node stays without
        // points.
        if (!edge.nodes.empty() || !from || !to) continue;
        // Seen from the destination, the road leads back to the start, so half a turn is added to
        // get the direction of travel. For a lone road from (0, 0) to (100, 0), the way back is
        // pi, and 2 pi points ahead again.
        const float arrival = DirectionOfRoad(*to, *from) + std::numbers::pi_v<float>;
        edge.nodes = {{from->pos, DirectionOfRoad(*from, *to)}, {to->pos, arrival}};
    }
}

// The direction in which a road leaves a node for the next one. It continues the road that comes from the other side of
// the node, so that there is a bend instead of a corner.
float WorldMapData::DirectionOfRoad(const MapNodeData& node, const MapNodeData& next) const {
    // The two nodes must be at different positions, since a vector of length zero has no
    // direction.
    const Engine::Vec2 ahead = glm::normalize(next.pos - node.pos);
    Engine::Vec2 arrival{0, 0};
    // Looks only at tags and node positions, never at points already laid, so the order of the
    // edges being laid doesn't influence the curves.
    for (const MapEdgeData& edge : mapEdges_) {
        if (edge.fromTag != node.tag && edge.toTag != node.tag) continue;
        const MapNodeData* previous = GetMapNode(edge.fromTag == node.tag ? edge.toTag : edge.fromTag);
        if (!previous || previous == &next) continue;
        const Engine::Vec2 direction = glm::normalize(node.pos - previous->pos);
        // Picks the road that continues most nearly straight on. As arrival starts at zero, roads
        // that would turn back by more than a right angle never qualify. If ahead is (1, 0) and
        // the best road arrives along (0.6, 0.8), the sum is (1.6, 0.8), about 27 degrees, halfway
        // between 0 and 53.
        if (glm::dot(direction, ahead) >= glm::dot(arrival, ahead)) arrival = direction;
    }
    return std::atan2(ahead.y + arrival.y, ahead.x + arrival.x);
}

void WorldMapData::Parse(RowParams row) {
    using Map = WorldMapData;
    // Built once, at the first row. Rows with a single value name their field directly; the others
    // need a function.
    static const RowKeywords<Map> keywords = {
        {"levels_path", &Map::levelsPath_},
        {"clear",
         [](Map& map, RowReader& r) {
             // With fewer than four numbers the colour keeps its previous value.
             if (r.Left() >= 4) map.clearColor_ = r.ByteColor();
         }},
        {"background",
         [](Map& map, RowReader& r) {
             map.backgroundFileName_ = r.FileName();
             // "none" is stored as an empty name, but a colour behind it is still read.
             if (map.backgroundFileName_ == "none") map.backgroundFileName_.clear();
             if (r.Left() >= 4) map.backgroundColor_ = r.ByteColor();
         }},
        {"clouds",
         [](Map& map, RowReader& r) {
             map.hasClouds_ = r.Int() != 0;
             map.hasCloudsShadow_ = r.Int() != 0;
             map.cloudsParallaxScale_ = r.Float();
         }},
        {"root", &Map::rootMapNodeTag_},
        {"energy_cost", &Map::energyCost_},
        {"item", [](Map& map, RowReader& r) { map.items_.ParseLevelItem(r); }},
        {"mapnode", [](Map& map, RowReader& r) { ReadNode(r, map.mapNodes_.emplace_back()); }},
        {"mapedge", [](Map& map, RowReader& r) { ReadEdge(r, map.mapEdges_.emplace_back()); }},
        {"sheet", [](Map& map, RowReader& r) { map.sheets_.push_back(r.FileName()); }},
    };
    RowReader reader(row, 0);
    if (!keywords.Read(*this, reader)) {
        Brimwick::Logging::LogErrorFormat("Not supported key for world map data parsing {0}", row[0]);
    }
}

const MapNodeData* WorldMapData::GetMapNode(std::int32_t tag) const {
    // If several nodes share a tag, the first in the file is found. The pointer is reliable only
    // once parsing is over, as further nodes can move the list.
    const auto node = std::ranges::find(mapNodes_, tag, &MapNodeData::tag);
    return node == mapNodes_.end() ? nullptr : &*node;
}

std::int32_t WorldMapData::CountNodes(MapNodeType type) const {
    return static_cast<std::int32_t>(std::ranges::count(mapNodes_, type, &MapNodeData::type));
}

}  // namespace Qarn
