/*
 * Draws roads as chains of overlapping round patches, and extends them beyond the sides of the
 * battlefield. RoadPainter first gathers the centres of the patches, from the curves of the
 * pathways on the ground and from RoadsBeside, and drops those that are too close together. Draw
 * then paints the whole set in one go, so that it can be called once for the border and once for
 * the surface. Points stay in units of the level until DrawPatch turns them into world space.
 */
#include "levels/scene/Roads.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <set>
#include <utility>
#include <vector>

#include "combat/BattleNumbers.h"
#include "engine/draw/Painter.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "levels/LevelData.h"

namespace Qarn {

using namespace Engine;

namespace {

constexpr int Corners = 24;  // of a patch
constexpr float EdgeWidth = 4, SoftWidth = 1;
constexpr Color32 EdgeColor{190, 172, 160, 255};
constexpr float DistanceOfPatches = 10;

// The triangles of a patch, whose vertices are the centre, then for each corner one at the edge and a transparent one
// outside.
constexpr auto PatchTriangles = [] {
    // Nine indices for each corner make three triangles: one from the centre to the edge, and two
    // for the soft rim.
    std::array<std::uint32_t, Corners * 9> triangles{};
    std::size_t next = 0;
    for (std::uint32_t i = 0; i < Corners; ++i) {
        // The remainder closes the circle: after corner 23, whose edge vertex is 47, comes vertex
        // 1 again.
        const std::uint32_t edge = 1 + 2 * i, nextEdge = 1 + 2 * ((i + 1) % Corners);
        for (const std::uint32_t vertex :
             {0u, edge, nextEdge, edge, edge + 1, nextEdge, nextEdge, edge + 1, nextEdge + 1}) {
            triangles[next++] = vertex;
        }
    }
    return triangles;
}();

// Varies the width of a road, so that it looks trodden.
float Roughness(const Vec2& point) {
    // The result lies between 0.9 and 1.1. It depends on nothing but the point, so the border and
    // the surface of a patch vary alike.
    return 1 + 0.06f * std::sin(point.x * 0.047f + point.y * 0.031f) +
           0.04f * std::sin(point.x * 0.11f - point.y * 0.13f);
}

class RoadPainter {
public:
    RoadPainter(const LevelData& level, Painter& painter, const Material* material)
        : level_(level),
          painter_(painter),
          material_(material),
          texture_(Assets::Require<Texture>(level.Road()->texture)) {
        // Texture coordinates follow the position in the level and go far beyond 1.
        texture_->SetOptions({.repeats = true});
        for (const auto& path : level.Paths()) {
            if (!level.IsFlyingLane(*path)) AddPatches(*path);
        }
        for (const Vec2& point : RoadsBeside(level)) AddPatch(point);
    }

    // Draws all roads in one colour.
    void Draw(float radius, Color32 color) {
        for (const Vec2& patch : patches_) DrawPatch(patch, radius * Roughness(patch), color);
    }

private:
    // A road consists of patches that overlap. Pathways share many of them.
    void AddPatches(const Pathway& path) {
        const auto& nodes = path.PathNodes();
        for (std::size_t i = 0; i + 1 < nodes.size(); ++i) {
            // A piece of length 35 gets 4 steps, so 5 points. There is at least one step, which
            // keeps the division below valid, and the limit holds for a huge length.
            const int steps = static_cast<int>(std::min(nodes[i].length / DistanceOfPatches, 1000.0f)) + 1;
            for (int step = 0; step <= steps; ++step) {
                AddPatch(nodes[i].bezierConfig.BezierEval(static_cast<float>(step) / static_cast<float>(steps)));
            }
        }
    }
    void AddPatch(const Vec2& point) {
        // Keeps one patch for each square of 5 units: points at x 12 and 14 in the same row both
        // fall into column 2, and the second is dropped. Rounding down keeps the squares equally
        // large below zero, too.
        const IVec2 cell = glm::floor(point / (DistanceOfPatches / 2));
        if (cells_.emplace(cell.x, cell.y).second) patches_.push_back(point);
    }

    void DrawPatch(const Vec2& center, float radius, Color32 color) {
        // The vertices have to be added in the order that PatchTriangles expects: the centre, then
        // the edge and the outer vertex of each corner.
        Vertex* vertex = painter_.Triangles(1 + 2 * Corners, PatchTriangles, texture_.get(), material_);
        const auto add = [&](const Vec2& point, Color32 color) {
            // Coordinates come from the level and not from the patch, so the texture runs on
            // without seams where patches overlap.
            const Vec2 uv = point / Vec2(texture_->Width(), texture_->Height());
            *vertex++ = {Constants::UnscaledBattlefieldOffset + point * level_.Scale(), uv, color};
        };
        add(center, color);
        for (int i = 0; i < Corners; ++i) {
            const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / Corners;
            const Vec2 direction(std::cos(angle), std::sin(angle) * 0.75f);  // the map is seen at an angle
            add(center + direction * radius, color);
            add(center + direction * (radius + SoftWidth), {color.r, color.g, color.b, 0});
        }
    }

    const LevelData& level_;
    Painter& painter_;
    const Material* const material_;
    const std::shared_ptr<Texture> texture_;
    std::vector<Vec2> patches_;
    std::set<std::pair<int, int>> cells_;  // which have a patch already
};

}  // namespace

std::vector<Vec2> RoadsBeside(const LevelData& level) {
    constexpr float MaxSlope = 0.6f, LevelsOffWithin = 90;
    const float width = Constants::UnscaledBattlefield.x / level.Scale();
    const float margin = SurroundingsWidth / level.Scale();
    std::vector<Vec2> points;
    const auto add = [&](const Vec2& end, const Vec2& before) {
        // A road that ends within the battlefield isn't continued.
        if (end.x >= 0 && end.x <= width) return;
        const float side = end.x < 0 ? -1 : 1;
        const float run = std::max(std::abs(end.x - before.x), 0.001f);  // both nodes can be at the same point
        const float slope = std::clamp((end.y - before.y) / run, -MaxSlope, MaxSlope);
        for (float x = 0; x < margin; x += DistanceOfPatches) {
            // Starts with the slope of the road and levels off, so there is no kink at the end
            // node. With a slope of 0.6 the road has risen by about 34 units after 90, and stays
            // below 54.
            const float rise = slope * LevelsOffWithin * (1 - std::exp(-x / LevelsOffWithin));
            points.push_back(end + Vec2(side * x, rise));
        }
    };
    for (const auto& path : level.Paths()) {
        const auto& nodes = path->PathNodes();
        if (nodes.size() < 2 || level.IsFlyingLane(*path)) continue;
        add(nodes.front().point, nodes[1].point);
        add(nodes.back().point, nodes.end()[-2].point);
    }
    return points;
}

void DrawRoads(const LevelData& level, Painter& painter, const Material* material) {
    // This has to come before the painter is created, as its constructor reads the texture of the
    // road.
    if (!level.Road()) return;
    RoadPainter roads(level, painter, material);
    // The border of all patches is drawn before any surface. Patch by patch, each border would
    // cover the surface of the patches before it.
    roads.Draw(level.Road()->width / 2 + EdgeWidth, EdgeColor);
    roads.Draw(level.Road()->width / 2, {});
}

}  // namespace Qarn
