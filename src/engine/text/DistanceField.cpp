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
        : width_(width + 2 * margin),
          height_(height + 2 * margin),
          coverage_(width_ * height_),
          edges_(coverage_.size()),
          nearestRows_(coverage_.size(), None) {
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
                const float distance = DistanceFrom(x, y);
                const float depth = coverage_[y * width_ + x] > 127 ? distance : -distance;
                const float value = DistanceField::AtEdge + depth * DistanceField::PerPixel + 0.5f;
                field.values.push_back(static_cast<std::uint8_t>(std::clamp(value, 0.0f, 255.0f)));
            }
        }
        return field;
    }

private:
    void FindEdges() {
        for (int y = 1; y < height_ - 1; ++y) {
            for (int x = 1; x < width_ - 1; ++x) {
                const int pixel = y * width_ + x;
                if (!HasEdge(&coverage_[pixel])) continue;
                const Vec2 inward = Inward(&coverage_[pixel]);
                const float distance = DistanceToEdge(inward, static_cast<float>(coverage_[pixel]) / 255);
                edges_[pixel] = Vec2(x, y) + inward * distance;
                nearestRows_[pixel] = y;
            }
        }
    }

    bool HasEdge(const std::uint8_t* c) const {
        return *c > 0 && (*c < 255 || c[-1] == 0 || c[1] == 0 || c[-width_] == 0 || c[width_] == 0);
    }

    // The direction in which the pixels around are covered more and more.
    Vec2 Inward(const std::uint8_t* c) const {
        constexpr float Root = 1.41421356f;
        const int rising = c[width_ + 1] - c[-width_ - 1], falling = c[1 - width_] - c[width_ - 1];
        const Vec2 slope(static_cast<float>(rising + falling) + Root * static_cast<float>(c[1] - c[-1]),
                         static_cast<float>(rising - falling) + Root * static_cast<float>(c[width_] - c[-width_]));
        const float length = glm::length(slope);
        return length > 0 ? slope / length : Vec2(1, 0);
    }

    void FindNearestInColumns() {
        const auto take = [&](int x, int y, int from) {
            int& row = nearestRows_[y * width_ + x];
            const int other = nearestRows_[from * width_ + x];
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
            const int row = nearestRows_[y * width_ + column];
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
    std::vector<Vec2> edges_;       // for each pixel that has one, a point of the edge
    std::vector<int> nearestRows_;  // for each pixel, that of the nearest edge in its column
};

}  // namespace

DistanceField DistanceField::Of(const std::vector<std::uint8_t>& coverage, int width, int height, int margin) {
    return FieldMaker(coverage, width, height, margin).Make();
}

}  // namespace Engine
