#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/Vectors.h"

namespace Engine {

namespace {

constexpr int Reach = 8;  // in pixels; what is further from the edge looks all the same

// How far it is from the middle of a pixel to an edge that runs through it at a right angle to a direction, if so much
// of the pixel lies beyond the edge.
float DistanceToEdge(Vec2 direction, float beyond) {
    direction = glm::abs(direction);
    const float large = std::max(direction.x, direction.y), small = std::min(direction.x, direction.y);
    const float corner = 0.5f * small / large;  // what the edge cuts off when it runs through a corner
    if (beyond < corner) return 0.5f * (large + small) - std::sqrt(2 * large * small * beyond);
    if (beyond < 1 - corner) return (0.5f - beyond) * large;
    return std::sqrt(2 * large * small * (1 - beyond)) - 0.5f * (large + small);
}

class FieldMaker {
public:
    FieldMaker(const std::vector<std::uint8_t>& coverage, int width, int height, int margin)
        : width_(width + 2 * margin), height_(height + 2 * margin), coverage_(width_ * height_) {
        for (int y = 0; y < height; ++y) {
            std::copy_n(&coverage[y * width], width, &coverage_[(y + margin) * width_ + margin]);
        }
    }

    DistanceField Make() {
        FindEdges();
        FindNearestInColumns();
        DistanceField field{.width = width_, .height = height_, .values = {}};
        field.values.reserve(coverage_.size());
        for (int y = 0; y < height_; ++y) {
            for (int x = 0; x < width_; ++x) {
                const float distance = DistanceFrom(x, y),
                            depth = coverage_[y * width_ + x] > 127 ? distance : -distance;
                const float value = DistanceField::AtEdge + depth * DistanceField::PerPixel;
                field.values.push_back(static_cast<std::uint8_t>(std::clamp(value, 0.0f, 255.0f)));
            }
        }
        return field;
    }

private:
    // The point of the edge in each pixel that has one.
    void FindEdges() {
        edges_.resize(coverage_.size());
        nearest_.resize(coverage_.size(), None);
        for (int y = 1; y < height_ - 1; ++y) {
            for (int x = 1; x < width_ - 1; ++x) {
                const int pixel = y * width_ + x, covered = coverage_[pixel];
                const std::uint8_t* c = &coverage_[pixel];
                const bool isEdge =
                    covered > 0 && (covered < 255 || c[-1] == 0 || c[1] == 0 || c[-width_] == 0 || c[width_] == 0);
                if (!isEdge) continue;
                const float slantedX = 0.0f + c[width_ + 1] + c[1 - width_] - c[width_ - 1] - c[-width_ - 1];
                const float slantedY = 0.0f + c[width_ + 1] + c[width_ - 1] - c[1 - width_] - c[-width_ - 1];
                constexpr float Root = 1.41421356f;
                const Vec2 inward(slantedX + Root * (c[1] - c[-1]), slantedY + Root * (c[width_] - c[-width_]));
                const float length = glm::length(inward);
                Vec2 point(x, y);
                if (length > 0) point += inward / length * DistanceToEdge(inward / length, covered / 255.0f);
                edges_[pixel] = point;
                nearest_[pixel] = y;
            }
        }
    }

    // For each pixel the row of the nearest edge in its column.
    void FindNearestInColumns() {
        const auto take = [&](int x, int y, int from) {
            int& row = nearest_[y * width_ + x];
            const int other = nearest_[from * width_ + x];
            if (std::abs(other - y) < std::abs(row - y)) row = other;
        };
        for (int y = 1; y < height_; ++y) {
            for (int x = 0; x < width_; ++x) take(x, y, y - 1);
        }
        for (int y = height_ - 2; y >= 0; --y) {
            for (int x = 0; x < width_; ++x) take(x, y, y + 1);
        }
    }

    float DistanceFrom(int x, int y) const {
        float nearest = Reach * Reach;
        const auto look = [&](int column) {
            if (column < 0 || column >= width_) return;
            const int row = nearest_[y * width_ + column];
            if (std::abs(row - y) > Reach) return;
            const Vec2 offset = edges_[row * width_ + column] - Vec2(x, y);
            nearest = std::min(nearest, glm::dot(offset, offset));
        };
        look(x);
        for (int step = 1; step * step < nearest; ++step) {
            look(x - step);
            look(x + step);
        }
        return std::sqrt(nearest);
    }

    static constexpr int None = -1000;

    int width_, height_;
    std::vector<std::uint8_t> coverage_;
    std::vector<Vec2> edges_;
    std::vector<int> nearest_;
};

}  // namespace

DistanceField DistanceField::Of(const std::vector<std::uint8_t>& coverage, int width, int height, int margin) {
    return FieldMaker(coverage, width, height, margin).Make();
}

}  // namespace Engine
