/*
 * Computes the geometry of a pathway once, in the constructor, and answers queries from it.
 * Queries about a point first look for the nearest straight segment, and then for the place on it.
 * Those about a distance go the other way, from the distance to the end of the pathway to a
 * segment and a coefficient. The curves are only stored here: the queries measure on the straight
 * lines between nodes.
 */
#include "levels/geometry/Pathway.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Qarn {

using Engine::Vec2;

namespace {

Vec2 DirectionBetween(const Vec2& from, const Vec2& to) {
    const float length = glm::distance(from, to);
    // Points that coincide have no direction, and dividing by their distance would give invalid
    // numbers.
    return length > 0.00001f ? (to - from) / length : Vec2(0);
}

}  // namespace

Pathway::Pathway(std::vector<PathNode> nodes, std::string name, std::int32_t loopNodeIndex)
    : pathNodes_(std::move(nodes)), name_(std::move(name)), loopNodeIndex_(loopNodeIndex) {
    const auto count = static_cast<std::int32_t>(pathNodes_.size());
    if (count < 2) throw std::invalid_argument("A pathway needs two nodes");
    const auto next = [&](std::int32_t index) -> const PathNode& {
        if (index + 1 < count) return pathNodes_[index + 1];
        return pathNodes_[Loops() ? loopNodeIndex_ : index];
    };

    for (std::int32_t i = 0; i < count; ++i) {
        // The direction at a node leads from the one before it to the one after it. With nodes at
        // (0, 0), (30, 0) and (30, 40), the middle one gets (0.6, 0.8).
        pathNodes_[i].uv = DirectionBetween(pathNodes_[std::max(i - 1, 0)].point, next(i).point);
    }
    // This needs a loop of its own, because a curve also depends on the direction at its end. In
    // the example above, the first one has its control points at (10, 0) and (24, -8).
    for (std::int32_t i = 0; i < count; ++i) {
        PathNode& node = pathNodes_[i];
        const PathNode& end = next(i);
        node.length = glm::distance(node.point, end.point);
        node.bezierConfig = {.a = node.point,
                             .c1 = node.point + node.uv * (node.length / 3),
                             .c2 = end.point - end.uv * (node.length / 3),
                             .b = end.point};
    }
    // Sums up from the end, where the distance stays 0. The example gets 70, 40 and 0.
    for (std::int32_t i = count - 2; i >= 0; --i) {
        pathNodes_[i].nodeDistance = pathNodes_[i + 1].nodeDistance + pathNodes_[i].length;
    }
}

std::pair<std::int32_t, float> Pathway::FindNearestSegment(const Vec2& point) const {
    std::pair nearest(0, std::numeric_limits<float>::max());
    for (std::int32_t i = 0; i + 1 < std::ssize(pathNodes_); ++i) {
        const float sqDistance = Geometrics::LpSquareDistance(pathNodes_[i].point, pathNodes_[i + 1].point, point);
        if (sqDistance < nearest.second) nearest = {i, sqDistance};
    }
    return nearest;
}

Pathway::PointTestResult Pathway::PointTest(const Vec2& point) const {
    const auto [index, sqDistance] = FindNearestSegment(point);
    const PathNode &start = pathNodes_[index], &end = pathNodes_[index + 1];
    // The ends are swapped to measure from the end of the segment. In the example, the point (10,
    // 5) has the coefficient 2/3 and the distance 40 + 30 * 2/3 = 60.
    const float coefficient = std::clamp(Geometrics::LpCoefficient(end.point, start.point, point), 0.0f, 1.0f);
    return {.sqDistanceFromPath = sqDistance, .distanceToEndOfPath = end.nodeDistance + start.length * coefficient};
}

Pathway::Distance Pathway::GetDistance(const Vec2& point) const {
    const auto [index, sqDistance] = FindNearestSegment(point);
    return {.distance = std::sqrt(sqDistance), .index = index};
}

Pathway::NearestVector Pathway::GetNearestVector(const Vec2& point) const {
    const std::int32_t index = GetNearestIndex(point);
    const Vec2 &start = pathNodes_[index].point, &end = pathNodes_[index + 1].point;
    const float coefficient = std::clamp(Geometrics::LpCoefficient(start, end, point), 0.0f, 1.0f);
    return {.point = glm::mix(start, end, coefficient), .vector = start - end};
}

Pathway::Position Pathway::GetPathNodeCoefficientAtDistance(float distance) const {
    for (std::int32_t i = 0; i + 1 < std::ssize(pathNodes_); ++i) {
        const float rest = distance - pathNodes_[i + 1].nodeDistance;
        // The first segment that ends nearer to the end than the distance contains the place. A
        // distance of 60 leaves a rest of 20 out of 30, so the coefficient is 1/3. Beyond the
        // start, the limit of 1 makes it 0.
        if (rest > 0) return {.index = i, .coefficient = 1 - std::min(rest / pathNodes_[i].length, 1.0f)};
    }
    return {.index = static_cast<std::int32_t>(pathNodes_.size()) - 2, .coefficient = 1};
}

Vec2 Pathway::PointAtDistance(float distance) const {
    const auto [index, coefficient] = GetPathNodeCoefficientAtDistance(distance);
    return glm::mix(pathNodes_[index].point, pathNodes_[index + 1].point, coefficient);
}

const Pathway* GetNearestContinuousPath(std::span<const std::shared_ptr<const Pathway>> pathways, const Vec2& point) {
    const Pathway* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (const auto& pathway : pathways) {
        // A discontinuous pathway gets the best distance so far and thus fails the next check,
        // without a search through its segments.
        const float distance = pathway->Discontinuous() ? nearestDistance : pathway->GetDistance(point).distance;
        if (distance >= nearestDistance) continue;
        nearest = pathway.get();
        nearestDistance = distance;
    }
    return nearest;
}

}  // namespace Qarn
