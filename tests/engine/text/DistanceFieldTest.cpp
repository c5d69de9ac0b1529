/*
 * Checks a distance field against exact geometry: it rasterises a disc with soft edges, has
 * DistanceField::Of turn the picture into a field, and compares the stored values with the true
 * distance to the circle.
 */
#include "engine/text/DistanceField.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Engine {
namespace {

// The part of a pixel that a disc covers, estimated by many sample points.
std::uint8_t Covered(float x, float y, float radius) {
    constexpr int Tries = 16;
    int inside = 0;
    for (int i = 0; i < Tries * Tries; ++i) {
        // Pixel centres lie on whole coordinates, so the samples spread evenly from -15/32 to
        // +15/32 around the given point.
        const float dx = x - 0.5f + (0.5f + i % Tries) / Tries, dy = y - 0.5f + (0.5f + i / Tries) / Tries;
        if (dx * dx + dy * dy < radius * radius) ++inside;
    }
    return static_cast<std::uint8_t>(inside * 255 / (Tries * Tries));
}

TEST(DistanceFieldTest, ComputesDistances) {
    constexpr int Size = 24, Margin = 6;
    constexpr float Radius = 9.3f, CenterX = 11.8f, CenterY = 12.1f;
    std::vector<std::uint8_t> disc;
    for (int i = 0; i < Size * Size; ++i) {
        disc.push_back(Covered(static_cast<float>(i % Size) - CenterX, static_cast<float>(i / Size) - CenterY, Radius));
    }
    const auto field = DistanceField::Of(disc, Size, Size, Margin);
    ASSERT_EQ(field.width, Size + 2 * Margin);
    for (int i = 0; i < field.width * field.height; ++i) {
        // The field is larger than the disc's picture by the margin on every side, so index 0
        // stands for the point (-6, -6).
        const float x = static_cast<float>(i % field.width - Margin), y = static_cast<float>(i / field.width - Margin);
        const float depth = Radius - std::hypot(x - CenterX, y - CenterY);
        if (depth > 3 || depth < -7.5f) continue;  // outside of the range that the field can store
        const float read = static_cast<float>(field.values[i] - DistanceField::AtEdge) / DistanceField::PerPixel;
        EXPECT_NEAR(read, depth, 0.4f) << "at " << x << " " << y;
    }
}

}  // namespace
}  // namespace Engine
