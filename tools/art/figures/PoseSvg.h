#pragma once

#include <pugixml.hpp>

#include "art/figures/DrawingList.h"
#include "art/figures/Motion.h"

namespace Art {

// Draws a pose into an SVG, as a group whose origin is the point that the figure stands at. A unit of it is a unit of
// the battlefield.
pugi::xml_node AppendPose(pugi::xml_node parent, const Figure& figure, const Pose& pose, const DrawingList& drawings);

// What a figure covers around the point that it stands at, y up.
struct Area {
    double left = 0, bottom = 0, right = 0, top = 0;

    void Include(Point point);
    void Include(const Area& other);
    double Width() const { return right - left; }
    double Height() const { return top - bottom; }
};
Area AreaOf(const Figure& figure, const Pose& pose, const DrawingList& drawings);

}  // namespace Art
