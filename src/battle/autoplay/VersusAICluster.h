#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

// A group of points that are close together. Auto-play aims spells that hit an area at the largest one.
struct VersusAICluster {
    Engine::Vec2 center{0, 0};
    std::int32_t count = 0;
};

class VersusAIClusterUtils {
public:
    // Each point joins the first cluster whose center, moved by the new point, is within the radius of the point.
    static std::vector<VersusAICluster> GenerateClustersFromPoints(std::span<const Engine::Vec2> points, float radius);
    // Returns the first of several equal clusters, and one without points if there are none.
    static VersusAICluster GetLargestCluster(std::span<const VersusAICluster> clusters);
};

}  // namespace Qarn
