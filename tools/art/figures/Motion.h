#pragma once

#include <span>
#include <vector>

#include "art/Drawing.h"
#include "art/figures/Figure.h"

namespace Art {

// Where a thing is, as its parent sees it. It is stretched along its own axes, and turned after that.
struct Placement {
    Point at;
    double turn = 0, wide = 1, high = 1;
};
// Where the inner one is for whoever sees the outer one.
Placement Within(const Placement& outer, const Placement& inner);

struct PartPose {
    Placement transform;
    double alpha = 1, depth = 0;  // of the whole figure
    int drawing = NoDrawing;
};
using Pose = std::vector<PartPose>;  // of all parts
Placement WholePlacement(const Figure& figure, const Pose& pose, std::size_t part);

constexpr double PosesPerSecond = 30;

// The poses that the figure takes, at equal distances from the beginning of the animation to its end. In one that
// loops the last is the first again.
std::vector<Pose> Poses(const Figure& figure, const Animation& animation);

}  // namespace Art
