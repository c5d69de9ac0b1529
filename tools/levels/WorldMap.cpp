/*
 * Draws a world map as a PNG picture, by building an SVG page and rendering it. After main has
 * loaded the text assets and fetched the map, DrawMap adds the ground, the dotted ways, the items
 * and the nodes with their labels, in this order, so that later parts lie over earlier ones.
 * Heights on the map grow upwards but those in SVG downwards, so each y is written as its distance
 * from the top.
 */
#include <fmt/format.h>

#include <cmath>
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>

#include "ItemDrawings.h"
#include "art/Drawing.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "map/WorldMapData.h"
#include "shell/utils/Geometrics.h"

namespace {

using namespace Qarn;
using Engine::Vec2;

constexpr float Margin = 300;  // that players see around the nodes
constexpr float StepLength = 16;

// The area that players can see, from the lower left corner.
struct Area {
    Vec2 corner, size;
};

// Nodes at (100, 200) and (700, 500) give the corner (-200, -100) and the size (1200, 900). A map
// without nodes throws, as there would be no first node to start from.
Area AreaOf(const WorldMapData& map) {
    if (map.MapNodes().empty()) throw std::runtime_error("the map has no nodes");
    Vec2 low = map.MapNodes().front().pos, high = low;
    for (const MapNodeData& node : map.MapNodes()) {
        low = glm::min(low, node.pos);
        high = glm::max(high, node.pos);
    }
    return {low - Margin, high - low + 2 * Margin};
}

void DrawMap(const WorldMapData& map, const std::string& picture) {
    const Area area = AreaOf(map);
    const float top = area.corner.y + area.size.y;
    pugi::xml_document document;
    pugi::xml_node page = document.append_child("svg");
    page.append_attribute("viewBox") = fmt::format("{} 0 {} {}", area.corner.x, area.size.x, area.size.y).c_str();
    const auto append = [&](const std::string& svg) { page.append_buffer(svg.data(), svg.size()); };
    const Engine::Color& ground = map.ClearColor();
    append(fmt::format("<rect x='{}' width='{}' height='{}' fill='rgb({},{},{})'/>", area.corner.x, area.size.x,
                       area.size.y, ground.r * 255, ground.g * 255, ground.b * 255));

    for (const MapEdgeData& edge : map.MapEdges()) {
        for (std::size_t i = 1; i < edge.nodes.size(); ++i) {
            const auto& [a, from] = edge.nodes[i - 1];
            const auto& [b, to] = edge.nodes[i];
            // The angles at both ends shape the curve. From (0, 0) to (300, 0) with both angles 0,
            // the control points are (100, 0) and (200, 0), which makes a straight line.
            const float third = glm::distance(a, b) / 3;
            const Vec2 control1 = a + third * Vec2(std::cos(from), std::sin(from));
            const Vec2 control2 = b - third * Vec2(std::cos(to), std::sin(to));
            const float length = Geometrics::BezierLen(a, control1, control2, b, 10);
            // Leaves out both ends: a length of 50 gets dots at 16, 32 and 48. A length of 0 gets
            // none, so nothing is divided by it.
            for (float way = StepLength; way < length; way += StepLength) {
                const Vec2 dot = Geometrics::BezierEval(a, control1, control2, b, way / length);
                append(
                    fmt::format("<circle cx='{}' cy='{}' r='5' fill='#FFF5D6' stroke='#5A4632'/>", dot.x, top - dot.y));
            }
        }
    }
    DrawItems(page, map.Items(), map.Sheets(), top);
    for (const MapNodeData& node : map.MapNodes()) {
        // A node with both flags gets the red of a boss and the larger circle of a milestone.
        const bool isBoss = node.HasFlag(MapNodeFlag::MAPNODE_BIT_BOSS);
        const bool hasReward = node.HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE);
        append(fmt::format("<circle cx='{}' cy='{}' r='{}' fill='{}' stroke='#432' stroke-width='4'/>", node.pos.x,
                           top - node.pos.y, hasReward ? 36 : 28,
                           isBoss      ? "#D84A3A"
                           : hasReward ? "#F2C230"
                                       : "#FFF"));
        append(fmt::format("<text x='{}' y='{}' text-anchor='middle' font-size='26' font-weight='bold'>{}</text>",
                           node.pos.x, top - node.pos.y + 9, node.tag));
        append(fmt::format("<text x='{}' y='{}' text-anchor='middle' font-size='18'>{}</text>", node.pos.x,
                           top - node.pos.y + 54, node.levelFileName));
    }
    // One unit becomes one pixel, with fractions cut off. Rendering is done before writing starts,
    // so an error in it leaves an existing picture as it was.
    Engine::WriteFileAtomically(
        picture, Art::Render(document, static_cast<int>(area.size.x), static_cast<int>(area.size.y)).ToPng());
}

}  // namespace

// world_map MAP PICTURE: draws a world map, such as "worldmap/meadow".
int main(int count, char** arguments) {
    try {
        // The count includes the program's own name.
        if (count != 3) throw std::invalid_argument("usage: world_map MAP PICTURE");
        const Engine::App app;
        ResourcesCache::LoadAllTextAssets();
        DrawMap(WorldMapData::Get(arguments[1]), arguments[2]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
