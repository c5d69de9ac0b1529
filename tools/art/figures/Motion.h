#pragma once

#include <span>
#include <vector>

#include "art/Drawing.h"
#include "art/figures/Figure.h"

namespace Art {

// The transform of a part relative to its parent: it is scaled first, then rotated and moved.
struct Placement {
    Point at;
    double turn = 0, wide = 1, high = 1;
};
// Returns the inner transform relative to the parent of the outer one.
Placement Within(const Placement& outer, const Placement& inner);

// A part in a pose.
struct PartPose {
    Placement transform;
    double alpha = 1, depth = 0;  // including those of its parents
    int drawing = NoDrawing;
};
using Pose = std::vector<PartPose>;  // by part
// Returns the transform of a part relative to the figure.
Placement WholePlacement(const Figure& figure, const Pose& pose, std::size_t part);

constexpr double PosesPerSecond = 30;

// Returns the poses of an animation at equal time intervals, from its start to its end. If it loops, the last pose
// equals the first.
std::vector<Pose> Poses(const Figure& figure, const Animation& animation);

}  // namespace Art
