#pragma once

#include <optional>
#include <string>
#include <vector>

#include "art/figures/Motion.h"

namespace Art {

// What one bone, sprite or point does in an animation.
struct Timeline {
    enum Kind { Bone, Sprite, Marker };

    std::string name;
    Kind kind = Bone;
    std::optional<std::size_t> parent;  // an earlier timeline, of a bone
    std::vector<PartPose> poses;        // at each moment
    std::vector<std::size_t> keys{};    // the moments between which the others lie in a line
};

// Bones stand before all others.
std::vector<Timeline> TimelinesOf(const Figure& figure, const Animation& animation);

}  // namespace Art
