#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <exception>
#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "ItemDrawings.h"
#include "Scenery.h"
#include "art/Drawing.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "levels/LevelData.h"

namespace {

using namespace Qarn;
using Engine::Vec2;

constexpr int Width = 1024, Height = 768;  // of the map, in units
// A hero's card may miss the open ground by one such cell. If cells were larger than 20, it would have to hit it.
constexpr int Cell = 16;
constexpr float WalkableDistance = 72;  // from the middle of a road
constexpr float Step = 16;              // between points on a path
constexpr float RoadWidth = 76;
constexpr float ArcherRange = 205;

std::unique_ptr<LevelData> ReadLevel(const std::string& name, std::string_view text) {
    auto level = std::make_unique<LevelData>(name, LevelDifficulty::Normal);
    ZothgridFileParser::Parse(text, *level, name);
    return level;
}

// Returns points along a path.
std::vector<Vec2> PointsOn(const Pathway& path) {
    std::vector<Vec2> points;
    for (const PathNode& node : path.PathNodes()) {
        const int pieces = static_cast<int>(node.bezierConfig.BezierLen(16) / Step) + 1;
        for (int i = 0; i < pieces; ++i) {
            points.push_back(node.bezierConfig.BezierEval(static_cast<float>(i) / static_cast<float>(pieces)));
        }
    }
    return points;
}

std::vector<Vec2> PointsOnRoads(const LevelData& level) {
    std::vector<Vec2> roads;
    for (const auto& path : level.Paths()) {
        if (level.IsFlyingLane(*path)) continue;
        const std::vector<Vec2> points = PointsOn(*path);
        roads.insert(roads.end(), points.begin(), points.end());
    }
    return roads;
}

// Returns the collision map of a level: the ground near its roads is open.
std::string CollisionMapOf(const LevelData& level) {
    const std::vector<Vec2> open = PointsOnRoads(level);
    std::string cells;
    for (int y = Cell / 2; y < Height; y += Cell) {
        for (int x = Cell / 2; x < Width; x += Cell) {
            const bool isOpen = std::ranges::any_of(
                open, [&](const Vec2& point) { return glm::distance(point, Vec2(x, y)) < WalkableDistance; });
            cells += isOpen ? '!' : '"';
        }
    }
    return fmt::format("collision_map {} {} {} {} {}", Width / Cell, Height / Cell, Cell, Cell, cells);
}

// Writes the row anew, or adds it to a new level. Levels with the map of another one have no row of their own.
void WriteCollisionMap(std::string& text, std::string row) {
    const std::size_t begin = text.find("\ncollision_map");
    if (begin == text.npos) {
        const std::size_t graph = text.find("\ngraph ");
        if (graph != text.npos) text.insert(text.find('\n', graph + 1), "\n" + row);
        return;
    }
    const std::size_t length = text.find('\n', begin + 1) - begin - 1;
    // Blocked cells that the level's script can open, such as #, stay as they are.
    if (length == row.size()) {
        for (std::size_t i = row.rfind(' ') + 1; i < length; ++i) {
            if (const char old = text[begin + 1 + i]; row[i] == '"' && old > '"') row[i] = old;
        }
    }
    text.replace(begin + 1, length, row);
}

void DrawMap(const LevelData& level, const std::filesystem::path& picture) {
    pugi::xml_document document;
    pugi::xml_node page = document.append_child("svg");
    page.append_attribute("viewBox") = fmt::format("0 0 {} {}", Width, Height).c_str();
    const auto append = [&](const std::string& svg) { page.append_buffer(svg.data(), svg.size()); };
    append(fmt::format("<rect width='{}' height='{}' fill='#8DB255'/>", Width, Height));

    const auto drawPaths = [&](bool flying, std::string_view color, float width) {
        for (const auto& path : level.Paths()) {
            if (level.IsFlyingLane(*path) != flying) continue;
            std::string points;
            for (const Vec2& point : PointsOn(*path)) points += fmt::format("{},{} ", point.x, Height - point.y);
            append(
                fmt::format("<polyline points='{}' fill='none' stroke='{}' stroke-width='{}'/>", points, color, width));
        }
    };
    drawPaths(false, "#EED9A8", RoadWidth);

    DrawItems(page, level.Items(), level.Sheets(), Height);

    for (int y = Cell / 2; y < Height; y += Cell) {
        for (int x = Cell / 2; x < Width; x += Cell) {
            // This query takes the cell whose lower left corner is nearest.
            if (!level.CollisionMap().BlockedOrOutside(Vec2(x, y) - Cell / 2.0f)) continue;
            append(fmt::format("<rect x='{}' y='{}' width='{}' height='{}' fill='#000' opacity='0.15'/>", x - Cell / 2,
                               Height - y - Cell / 2, Cell, Cell));
        }
    }
    drawPaths(false, "#A63", 2);
    drawPaths(true, "#24F", 2);
    for (const LevelItemTower& slot : level.Items().towerItems) {
        const float x = slot.position.x, y = Height - slot.position.y;
        // The map is seen at an angle, so that a range is an ellipse.
        append(fmt::format("<ellipse cx='{}' cy='{}' rx='{}' ry='{}' fill='none' stroke='#FFF'/>", x, y, ArcherRange,
                           ArcherRange * 3 / 4));
        append(fmt::format("<ellipse cx='{}' cy='{}' rx='40' ry='28' fill='#FFF' stroke='#333'/>", x, y));
    }
    for (std::size_t i = 0; i < level.Graph().nodes.size(); ++i) {
        const GraphNode* node = level.Graph().GetGraphNode(static_cast<std::int32_t>(i));
        if (!node) continue;
        append(fmt::format("<text x='{}' y='{}' font-size='22' font-weight='bold' fill='#C00'>{}</text>",
                           std::clamp(node->point.x, 0.0f, Width - 30.0f),
                           Height - std::clamp(node->point.y, 0.0f, Height - 20.0f), i));
    }
    Engine::WriteFileAtomically(picture, Art::Render(document, Width, Height).ToPng());
}

}  // namespace

// level_map LEVEL PICTURE: writes the collision map and the scenery that follow from a level's paths, and draws it all.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("usage: level_map LEVEL PICTURE");
        const Engine::App app;
        ResourcesCache::LoadAllTextAssets();
        const std::string file = arguments[1];
        auto text = Engine::ReadFile(file);
        if (!text) throw std::runtime_error("there is no level " + file);
        const std::optional<Scenery> scenery = TakeScenery(*text);
        const std::unique_ptr<LevelData> level = ReadLevel(file, *text);
        if (scenery) text->insert(scenery->position, LayScenery(*scenery, *level, PointsOnRoads(*level)));
        WriteCollisionMap(*text, CollisionMapOf(*level));
        Engine::WriteFileAtomically(file, *text);
        DrawMap(*ReadLevel(file, *text), arguments[2]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
