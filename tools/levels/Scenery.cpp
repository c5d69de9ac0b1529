/*
 * Fills a level with small sprites, as one line of its text asks. TakeScenery reads that line,
 * cuts the item lines right below it and keeps the place where they stood, so that new pieces can
 * replace the old ones. LayScenery then tries random positions, drops those that are too near to
 * another piece or would cover what Obstacles guards, and returns the rest as item lines.
 * TakeScenery comes first, as it yields the names, count and seed.
 */
#include "Scenery.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "ItemDrawings.h"
#include "art/Item.h"
#include "engine/base/Random.h"

namespace {

using Engine::Vec2;

// The leading newline lets this match only at the start of a line, and not on the first line of a
// text.
constexpr std::string_view Comment = "\n# scenery ";
constexpr float Width = 1024, Height = 768;  // of the map, in units
constexpr float Edge = 170;                  // woods stand mostly so near to the sides
constexpr float RoadDistance = 46;           // from the middle of a road

struct Piece {
    Vec2 position;
    float width;
};

struct Sprite {
    std::string name;
    float width, height;  // above the ground
};

// Returns the area around the point at which a sprite stands, or none if it has no drawing.
std::optional<Art::Area> AreaOf(const std::string& sprite, const std::vector<std::string>& sheets) {
    const auto [drawing, color] = FindSource(sprite, sheets);
    if (drawing.empty()) return std::nullopt;
    Art::SvgReader reader{Art::Settings(Art::SheetOf(drawing))};
    return Art::Item::OfDrawing(drawing, color, {}, reader).Bounds();
}

// Keeps the order of the names. A name without a drawing throws here, while Obstacles skips an
// item that has none.
std::vector<Sprite> SpritesOf(const std::vector<std::string>& names, const std::vector<std::string>& sheets) {
    std::vector<Sprite> sprites;
    for (const std::string& name : names) {
        const auto area = AreaOf(name + ".png", sheets);
        if (!area) throw std::runtime_error("The level's sheets have no sprite " + name);
        sprites.push_back({name, static_cast<float>(area->Width()), static_cast<float>(area->top)});
    }
    return sprites;
}

// What has to stay visible.
class Obstacles {
public:
    Obstacles(const Qarn::LevelData& level, const std::vector<Vec2>& roads) : level_(level), roads_(roads) {
        for (const Qarn::LevelItemHierarchical& item : level.Items().hierarchicalItems) {
            if (item.subItem) continue;
            const auto area = AreaOf(item.fileName, level.Sheets());
            if (area) areas_.push_back(area->Moved({item.position.x, item.position.y}));
        }
    }

    // Tests a grid of points in place of the whole shape. A sprite 100 wide and 40 high at (200,
    // 300) is tested at x 164, 200 and 236, each with y 300, 318 and 336.
    bool AreCovered(const Sprite& sprite, const Vec2& position) const {
        for (float y = position.y; y <= position.y + sprite.height; y += 18) {
            for (const float x : {position.x - sprite.width * 0.36f, position.x, position.x + sprite.width * 0.36f}) {
                if (IsTaken({x, y})) return true;
            }
        }
        return false;
    }

private:
    bool IsTaken(const Vec2& point) const {
        return std::ranges::any_of(roads_,
                                   [&](const Vec2& road) { return glm::distance(road, point) < RoadDistance; }) ||
               std::ranges::any_of(level_.Items().towerItems,
                                   [&](const Qarn::LevelItemTower& slot) {
                                       const float above = point.y - slot.position.y;  // a tower is 90 high
                                       return std::abs(point.x - slot.position.x) < 62 && above > -38 && above < 120;
                                   }) ||
               std::ranges::any_of(areas_, [&](const Art::Area& area) {
                   return point.x > area.left && point.x < area.right && point.y > area.bottom && point.y < area.top;
               });
    }

    // The level and the roads are not copied, so both must outlive this object.
    const Qarn::LevelData& level_;
    const std::vector<Vec2>& roads_;
    std::vector<Art::Area> areas_;
};

}  // namespace

std::optional<Scenery> TakeScenery(std::string& text) {
    const std::size_t comment = text.find(Comment);
    if (comment == text.npos) return std::nullopt;
    std::size_t end = text.find('\n', comment + 1);
    // A comment that ends the text gets a newline, so that the position behind it stays within the
    // text and compare doesn't throw.
    if (end == text.npos) end = text.size(), text += '\n';

    Scenery scenery;
    std::istringstream words(text.substr(comment + Comment.size(), end - comment - Comment.size()));
    words >> scenery.count >> scenery.seed;
    std::vector<std::string>* names = &scenery.tall;
    // If the count or the seed can't be read, the stream has failed and this loop adds no names,
    // so the check below throws then too.
    for (std::string word; words >> word;) {
        if (word == ";")
            names = &scenery.low;
        else
            names->push_back(word);
    }
    if (scenery.tall.empty() || scenery.low.empty()) {
        throw std::runtime_error("\"# scenery\" needs a number, a seed, tall sprites, \";\" and low ones");
    }
    scenery.position = end + 1;
    while (text.compare(scenery.position, 5, "item ") == 0) {
        // The position stays while the next line moves up to it. If the last line has no newline,
        // the minimum makes the erasure end with the text.
        text.erase(scenery.position,
                   std::min(text.find('\n', scenery.position), text.size() - 1) + 1 - scenery.position);
    }
    return scenery;
}

std::string LayScenery(const Scenery& scenery, const Qarn::LevelData& level, const std::vector<Vec2>& roads) {
    const Obstacles obstacles(level, roads);
    const std::vector<Sprite> tall = SpritesOf(scenery.tall, level.Sheets());
    const std::vector<Sprite> low = SpritesOf(scenery.low, level.Sheets());
    Engine::Random random(scenery.seed);
    std::vector<Piece> pieces;
    std::vector<std::pair<float, std::string>> rows;
    // The limit ends the search on a crowded map: 70 pieces get at most 7000 tries, and fewer may
    // be laid.
    for (int tries = 0; tries < 100 * scenery.count && std::ssize(pieces) < scenery.count; ++tries) {
        // Most pieces stand beside another one.
        Vec2 position(random.Range(10.0f, Width - 10), random.Range(-20.0f, Height - 20));
        if (!pieces.empty() && random.Float() > 0.22f) {
            const float angle = random.Range(0.0f, 2 * std::numbers::pi_v<float>),
                        distance = random.Range(48.0f, 95.0f);
            position = pieces[random.Next(static_cast<int>(pieces.size()))].position +
                       distance * Vec2(std::cos(angle), 0.6f * std::sin(angle));
        }
        // Only a position beside another piece can fail here, as the free draw above keeps within
        // these limits.
        if (position.x < 0 || position.x > Width || position.y < -30 || position.y > Height - 18) continue;

        const bool isEdge = std::min(position.x, Width - position.x) < Edge || position.y > 640 || position.y < 110;
        const std::vector<Sprite>& sprites = random.Float() < (isEdge ? 0.72f : 0.18f) ? tall : low;
        const Sprite& sprite = sprites[random.Next(static_cast<int>(sprites.size()))];

        // Widths of 90 and 60 need 50 units between pieces side by side, but only about 31 between
        // pieces above each other, because 1.6 stretches the vertical part.
        const bool isCrowded = std::ranges::any_of(pieces, [&](const Piece& other) {
            const Vec2 way = other.position - position;
            return glm::length(Vec2(way.x, 1.6f * way.y)) < (sprite.width + other.width) / 3;
        });
        if (isCrowded || obstacles.AreCovered(sprite, position)) continue;
        pieces.push_back({position, sprite.width});
        rows.emplace_back(-position.y, fmt::format("item sprite {}.png {:.0f} {:.0f} 0 {} 0 0\n", sprite.name,
                                                   position.x, position.y, random.Next(2)));
    }
    // The keys are negated, so a piece at y 600 comes before one at y 200, and equal heights keep
    // the order in which they were laid.
    std::ranges::stable_sort(rows, {}, &std::pair<float, std::string>::first);
    std::string text;
    for (const auto& [y, row] : rows) text += row;
    return text;
}
