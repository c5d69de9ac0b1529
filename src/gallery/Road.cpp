/*
 * Samples a smooth centre line through the control points when the component is created, then
 * builds a textured strip around it. Each sample has its running length in a parallel list, which
 * both the mesh and At read, so the line must be built first. Distances are measured in the road's
 * own coordinates; At transforms just its result to the world. The road needs at least two points
 * that differ.
 */
#include "gallery/Road.h"

#include <algorithm>

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "gallery/Ground.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Road);

namespace {

constexpr int StepsPerPoint = 12;

// Interpolates between b and c on a smooth curve (Catmull-Rom) through all four points.
Vec2 Interpolate(const Vec2& a, const Vec2& b, const Vec2& c, const Vec2& d, float t) {
    // t = 0 gives b and t = 1 gives c, so neighbouring pieces meet.
    return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * (t * t) +
                   (3.0f * b - a - 3.0f * c + d) * (t * t * t));
}

}  // namespace

void Road::OnCreate() {
    BuildCenterLine();
    BuildMesh();
}

void Road::BuildCenterLine() {
    const int last = static_cast<int>(points_.size()) - 1;
    // The end pieces lack an outer neighbour, so the end point is used twice.
    const auto point = [&](int index) { return points_[std::clamp(index, 0, last)]; };
    for (int step = 0; step <= last * StepsPerPoint; ++step) {
        // The final step stays in the last piece: with 4 points, step 36 gives first = 2 and t =
        // 1.
        const int first = std::min(step / StepsPerPoint, last - 1);
        const float t = static_cast<float>(step) / StepsPerPoint - static_cast<float>(first);
        const Vec2 next = Interpolate(point(first - 1), point(first), point(first + 1), point(first + 2), t);
        lengths_.push_back(centerLine_.empty() ? 0 : lengths_.back() + glm::distance(centerLine_.back(), next));
        centerLine_.push_back(next);
    }
}

// The texture covers the width of the road once, and repeats along it.
void Road::BuildMesh() {
    auto& mesh = Object().Require<MeshRenderer>();
    mesh.SetMaterial(GroundMaterial(picture_));
    for (std::size_t i = 0; i < centerLine_.size(); ++i) {
        const Vec2 along =
            glm::normalize(centerLine_[std::min(i + 1, centerLine_.size() - 1)] - centerLine_[i ? i - 1 : 0]);
        const Vec2 side = Vec2(-along.y, along.x) * (width_ / 2);
        const float u = lengths_[i] / (width_ * 2);  // the picture is twice as long as it is wide
        mesh.vertices.push_back({centerLine_[i] - side, {u, 0}, {}});
        mesh.vertices.push_back({centerLine_[i] + side, {u, 1}, {}});
        if (i == 0) continue;
        const auto first = static_cast<std::uint32_t>(2 * (i - 1));
        for (const std::uint32_t corner : {0, 1, 2, 2, 1, 3}) mesh.triangles.push_back(first + corner);
    }
}

Vec2 Road::At(float distance) const {
    // The first and last entries are left out, so i - 1 and i are both valid. Lengths 0, 10, 30
    // and distance 15 give i = 2 and t = 0.25; distances beyond either end give that end.
    const auto next = std::upper_bound(lengths_.begin() + 1, lengths_.end() - 1, distance);
    const std::size_t i = next - lengths_.begin();
    const float t = std::clamp((distance - lengths_[i - 1]) / (lengths_[i] - lengths_[i - 1]), 0.0f, 1.0f);
    return TransformPoint(Object().LocalToWorld(), glm::mix(centerLine_[i - 1], centerLine_[i], t));
}

void Road::Fields(FieldReader& f) { f("points", points_)("picture", picture_)("width", width_); }

}  // namespace Gallery
