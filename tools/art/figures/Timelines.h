#pragma once

#include <optional>
#include <string>
#include <vector>

#include "art/figures/Motion.h"

namespace Art {

// The timeline of one bone, sprite or point in an animation.
struct Timeline {
    enum Kind { Bone, Sprite, Marker };

    std::string name;
    Kind kind = Bone;
    std::optional<std::size_t> parent;  // the timeline of a bone
    std::vector<PartPose> poses;        // by moment
    std::vector<std::size_t> keys{};    // moments with a key frame; the others are interpolated
};

// Returns the timelines of an animation, those of bones first.
std::vector<Timeline> TimelinesOf(const Figure& figure, const Animation& animation);

}  // namespace Art
