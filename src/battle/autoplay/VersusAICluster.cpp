/*
 * Groups points greedily in a single pass and picks the group with the most points. Groups are
 * never merged or split, so the result depends on the order of the points.
 */
#include "battle/autoplay/VersusAICluster.h"

#include <algorithm>

namespace Qarn {

namespace {

bool Join(VersusAICluster& cluster, const Engine::Vec2& point, float radius) {
    const auto count = static_cast<float>(cluster.count);
    const Engine::Vec2 center = (point + cluster.center * count) / (count + 1);
    const Engine::Vec2 offset = center - point;
    // With radius 10 and a single point at 0, a point at 18 joins, as the center moves to 9. One
    // at 20 would be exactly 10 away and starts its own cluster.
    if (glm::dot(offset, offset) >= radius * radius) return false;
    cluster = {center, cluster.count + 1};
    return true;
}

}  // namespace

std::vector<VersusAICluster> VersusAIClusterUtils::GenerateClustersFromPoints(std::span<const Engine::Vec2> points,
                                                                              float radius) {
    std::vector<VersusAICluster> clusters;
    for (const Engine::Vec2& point : points) {
        const bool joined = std::ranges::any_of(clusters, [&](auto& cluster) { return Join(cluster, point, radius); });
        if (!joined) clusters.push_back({point, 1});
    }
    return clusters;
}

VersusAICluster VersusAIClusterUtils::GetLargestCluster(std::span<const VersusAICluster> clusters) {
    VersusAICluster largest;
    for (const VersusAICluster& cluster : clusters) {
        if (cluster.count > largest.count) largest = cluster;
    }
    return largest;
}

}  // namespace Qarn
