/*
 * Turns the alpha of a glyph's pixels into a distance field. The builder first copies the coverage
 * into a larger grid, then estimates the edge's position within each pixel that touches it, and
 * passes these points on from neighbour to neighbour in two sweeps. At the end it converts
 * distances to bytes, with the coverage deciding which side of the edge a pixel is on. The steps
 * have to run in this order, because they all work on the same grid of nearest points.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/Vectors.h"

namespace Engine {

namespace {

// Pixels without an edge pass this placeholder on as well, and it shrinks by up to a pixel per
// step, so it has to exceed real distances by far.
constexpr float Far = 1000;  // larger than any glyph

// Distance from the centre of a pixel to a straight edge through it. `direction` is perpendicular to the edge, and
// `beyond` the part of the pixel beyond it.
float DistanceToEdge(Vec2 direction, float beyond) {
    direction = glm::abs(direction);
    const float large = std::max(direction.x, direction.y), small = std::min(direction.x, direction.y);
    // For a diagonal edge this is 0.5, so 0.125 beyond gives 0.707 - 0.354 = 0.354. For an upright
    // edge it is 0, and the distance is simply 0.5 - beyond.
    const float corner = 0.5f * small / large;  // area that an edge through a corner cuts off
    if (beyond < corner) return 0.5f * (large + small) - std::sqrt(2 * large * small * beyond);
    if (beyond < 1 - corner) return (0.5f - beyond) * large;
    return std::sqrt(2 * large * small * (1 - beyond)) - 0.5f * (large + small);
}

class FieldBuilder {
public:
    // The margin has to be at least 1, as FindEdges skips the outermost pixels, whose neighbours
    // would lie outside the grid.
    FieldBuilder(const std::vector<std::uint8_t>& coverage, int width, int height, int margin)
        : width_(width + 2 * margin),
          height_(height + 2 * margin),
          coverage_(width_ * height_),
          nearest_(coverage_.size(), {Vec2(Far), 2 * Far * Far}) {
        for (int y = 0; y < height; ++y) {
            std::copy_n(&coverage[y * width], width, &coverage_[(y + margin) * width_ + margin]);
        }
    }

    DistanceField Make() {
        FindEdges();
        SpreadEdges();
        DistanceField field{.width = width_, .height = height_, .values = {}};
        field.values.reserve(coverage_.size());
        for (std::size_t i = 0; i < coverage_.size(); ++i) {
            const float distance = std::sqrt(nearest_[i].squaredDistance);
            const float depth = coverage_[i] > 127 ? distance : -distance;
            // Adding 0.5 rounds the value. Two pixels inside give 192 + 40 = 232, two outside 152.
            // Values reach 255 about 3 pixels inside and 0 about 10 pixels outside.
            const float value = DistanceField::AtEdge + depth * DistanceField::PerPixel + 0.5f;
            field.values.push_back(static_cast<std::uint8_t>(std::clamp(value, 0.0f, 255.0f)));
        }
        return field;
    }

private:
    // The nearest point of the edge found so far, relative to the pixel.
    struct NearestEdge {
        Vec2 offset;
        float squaredDistance;  // squared distance
    };

    void FindEdges() {
        for (int y = 1; y < height_ - 1; ++y) {
            for (int x = 1; x < width_ - 1; ++x) {
                const int pixel = y * width_ + x;
                if (!HasEdge(&coverage_[pixel])) continue;
                const Vec2 inward = Inward(&coverage_[pixel]);
                const float distance = DistanceToEdge(inward, static_cast<float>(coverage_[pixel]) / 255);
                // The distance is negative if more than half of the pixel is covered, so the
                // offset then points outwards: -0.5 for a full pixel at an upright edge.
                nearest_[pixel] = {inward * distance, distance * distance};
            }
        }
    }

    // A full pixel counts only if it directly touches an empty one, because then the edge runs
    // exactly between them.
    bool HasEdge(const std::uint8_t* c) const {
        return *c > 0 && (*c < 255 || c[-1] == 0 || c[1] == 0 || c[-width_] == 0 || c[width_] == 0);
    }

    // The direction in which the coverage increases, of length 1.
    Vec2 Inward(const std::uint8_t* c) const {
        constexpr float Root = 1.41421356f;
        const int rising = c[width_ + 1] - c[-width_ - 1], falling = c[1 - width_] - c[width_ - 1];
        const Vec2 slope(static_cast<float>(rising + falling) + Root * static_cast<float>(c[1] - c[-1]),
                         static_cast<float>(rising - falling) + Root * static_cast<float>(c[width_] - c[-width_]));
        const float length = glm::length(slope);
        // The slope is 0 where opposite sides are equal, as in a line one pixel wide. Any
        // direction will do there, but dividing by 0 would not.
        return length > 0 ? slope / length : Vec2(1, 0);
    }

    // Each pixel takes over the nearest edge of its neighbours, if that is nearer: first upwards, then downwards.
    void SpreadEdges() {
        for (int y = 1; y < height_; ++y) SpreadIntoRow(y, -1);
        for (int y = height_ - 2; y >= 0; --y) SpreadIntoRow(y, 1);
    }

    // The row at `from` must be finished already. Going right and then left lets an edge reach the
    // whole row from both sides.
    void SpreadIntoRow(int y, int from) {
        NearestEdge* row = &nearest_[y * width_];
        const NearestEdge* other = row + from * width_;
        const auto dy = static_cast<float>(from);
        for (int x = 0; x < width_; ++x) {
            Propagate(row[x], other[x], {0, dy});
            if (x > 0) {
                Propagate(row[x], other[x - 1], {-1, dy});
                Propagate(row[x], row[x - 1], {-1, 0});
            }
            if (x < width_ - 1) Propagate(row[x], other[x + 1], {1, dy});
        }
        for (int x = width_ - 2; x >= 0; --x) Propagate(row[x], row[x + 1], {1, 0});
    }

    static void Propagate(NearestEdge& edge, const NearestEdge& neighbour, const Vec2& step) {
        // The step leads from the pixel to its neighbour: an edge 0.25 to the right of the right
        // neighbour is 1.25 away.
        const Vec2 offset = neighbour.offset + step;
        const float square = glm::dot(offset, offset);
        if (square < edge.squaredDistance) edge = {offset, square};
    }

    // The order matters: coverage_ gets its size from these two, and nearest_ from coverage_.
    int width_, height_;
    std::vector<std::uint8_t> coverage_;
    std::vector<NearestEdge> nearest_;
};

}  // namespace

DistanceField DistanceField::Of(const std::vector<std::uint8_t>& coverage, int width, int height, int margin) {
    return FieldBuilder(coverage, width, height, margin).Make();
}

}  // namespace Engine
