#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

// Points that stand close together, for spells that hit an area.
struct VersusAICluster {
    Engine::Vec2 center{0, 0};
    std::int32_t count = 0;
};

class VersusAIClusterUtils {
public:
    // Each point joins the first cluster whose middle, once the point is counted, is within the radius of it.
    static std::vector<VersusAICluster> GenerateClustersFromPoints(std::span<const Engine::Vec2> points, float radius);
    // The first of equals; one of no points if there are none.
    static VersusAICluster GetLargestCluster(std::span<const VersusAICluster> clusters);
};

}  // namespace Qarn
