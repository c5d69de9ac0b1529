#pragma once

#include <pugixml.hpp>

#include "art/figures/DrawingList.h"
#include "art/figures/Motion.h"

namespace Art {

// Appends a pose as a group whose origin is the point at which the figure stands. If the group is scaled by `scale`
// afterwards, outlines have their usual width.
pugi::xml_node AppendPose(pugi::xml_node parent, const Figure& figure, const Pose& pose, const DrawingList& drawings,
                          double scale = 1);

// A rectangle around the point at which something stands. y points up.
struct Area {
    double left = 0, bottom = 0, right = 0, top = 0;

    void Include(Point point);
    void Include(const Area& other);
    Area Moved(Point offset) const;
    double Width() const { return right - left; }
    double Height() const { return top - bottom; }
};
Area AreaOf(const Figure& figure, const Pose& pose, const DrawingList& drawings);

}  // namespace Art
