/*
 * Turns a pose into SVG nodes and measures the space it covers. Both jobs skip parts without a
 * drawing and get a part's position from WholePlacement, so the picture and its area agree.
 * Figures count y upwards and SVG downwards; only AppendPose converts between them.
 */
#include "art/figures/PoseSvg.h"

#include <fmt/format.h>

#include <algorithm>

namespace Art {

pugi::xml_node AppendPose(pugi::xml_node parent, const Figure& figure, const Pose& pose, const DrawingList& drawings,
                          double scale) {
    std::vector<std::size_t> parts;
    for (std::size_t i = 0; i < pose.size(); ++i) {
        if (pose[i].drawing != NoDrawing) parts.push_back(i);
    }
    // SVG paints later nodes over earlier ones, so the lowest depth goes first. The stable sort
    // lets parts of equal depth keep their order in the figure.
    std::ranges::stable_sort(parts, {}, [&](std::size_t part) { return pose[part].depth; });

    pugi::xml_node group = parent.append_child("g");
    for (const std::size_t part : parts) {
        const FigureDrawing& drawing = drawings.All()[pose[part].drawing];
        const Placement transform = WholePlacement(figure, pose, part);
        pugi::xml_node shown = AppendDrawing(group, drawings.Read(drawing, scale));
        // SVG applies these from right to left: scale to units, move the pivot to the origin,
        // stretch, turn, then move into place. The pivot is measured from the bottom edge but SVG
        // from the top, hence pivot minus height.
        shown.append_attribute("transform") =
            fmt::format(
                "translate({:.3f} {:.3f}) rotate({:.3f}) scale({:.4f} {:.4f}) translate({:.3f} {:.3f}) scale({})",
                transform.at.real(), -transform.at.imag(), -transform.turn, transform.wide, transform.high,
                -drawing.pivot.real(), drawing.pivot.imag() - drawing.height, drawing.size)
                .c_str();
        if (pose[part].alpha < 1) shown.append_attribute("opacity") = pose[part].alpha;
    }
    return group;
}

void Area::Include(Point point) { Include({point.real(), point.imag(), point.real(), point.imag()}); }

// A new Area is the single point 0, 0, so the origin stays inside whatever is included.
void Area::Include(const Area& other) {
    left = std::min(left, other.left), bottom = std::min(bottom, other.bottom);
    right = std::max(right, other.right), top = std::max(top, other.top);
}

Area Area::Moved(Point offset) const {
    return {left + offset.real(), bottom + offset.imag(), right + offset.real(), top + offset.imag()};
}

Area AreaOf(const Figure& figure, const Pose& pose, const DrawingList& drawings) {
    Area area;
    for (std::size_t i = 0; i < pose.size(); ++i) {
        if (pose[i].drawing == NoDrawing) continue;
        const FigureDrawing& drawing = drawings.All()[pose[i].drawing];
        const Placement transform = WholePlacement(figure, pose, i);
        for (const Point corner :
             {Point(0, 0), Point(drawing.width, 0), Point(0, drawing.height), Point(drawing.width, drawing.height)}) {
            area.Include(Within(transform, {.at = corner - drawing.pivot}).at);
        }
    }
    return area;
}

}  // namespace Art
