/*
 * Draws chosen animations as rows of still poses and stacks the rows into one PNG. For each
 * animation DrawStrip picks the moments once, then has DrawMoments lay them out as an SVG and
 * render it at each of two scales.
 */
#include "art/figures/Strip.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "art/Settings.h"
#include "art/figures/FigureProject.h"
#include "art/figures/PoseSvg.h"
#include "engine/files/AtomicFile.h"

namespace Art {

using Engine::Picture;

namespace {

constexpr int MomentCount = 10;
constexpr double Widest = 1560;             // of a row, in pixels
constexpr double Large = 2.5, Small = 1.4;  // pixels for a unit; the game shows 1.4
constexpr Engine::Color32 Ground{169, 206, 116, 255};

// At equal distances in time.
std::vector<Pose> MomentsOf(const Figure& figure, const Animation& animation) {
    const std::vector<Pose> poses = Poses(figure, animation);
    std::vector<Pose> moments;
    for (int i = 0; i < MomentCount; ++i) {
        // A loop ends with the pose it began with, so that one is left out. With 31 poses a loop
        // shows 0, 3, 6 up to 27, while another animation shows 0, 3, 6, 10 up to 30, its last.
        moments.push_back(poses[(poses.size() - 1) * i / (animation.loops ? MomentCount : MomentCount - 1)]);
    }
    return moments;
}

// Side by side, and below that what is too much for one row.
Picture DrawMoments(const Figure& figure, const std::vector<Pose>& moments, const DrawingList& drawings, double scale) {
    Area area;
    // One area for all moments gives them equal cells, so the figure's movement stays visible.
    for (const Pose& pose : moments) area.Include(AreaOf(figure, pose, drawings));
    const int perRow = std::clamp(static_cast<int>(Widest / scale / area.Width()), 1, MomentCount);
    // Spreads the moments evenly instead of filling the first row. At scale 2.5 and a width of 100
    // units, 6 fit in a row; that takes 2 rows, which then have 5 columns each.
    const int rows = (MomentCount + perRow - 1) / perRow, columns = (MomentCount + rows - 1) / rows;
    const double width = area.Width() * columns, height = area.Height() * rows;

    pugi::xml_document document;
    pugi::xml_node svg = document.append_child("svg");
    svg.append_attribute("viewBox") = fmt::format("0 0 {} {}", width, height).c_str();
    for (int i = 0; i < MomentCount; ++i) {
        // The figure's origin within the cell, with y downwards. The integer division has to come
        // before the multiplication, as it gives the row.
        const double x = i % columns * area.Width() - area.left, y = i / columns * area.Height() + area.top;
        pugi::xml_node ground = svg.append_child("path");
        ground.append_attribute("d") = fmt::format("M{} {} h{}", x + area.left, y, area.Width()).c_str();
        ground.append_attribute("stroke") = "#8DB75C";
        AppendPose(svg, figure, moments[i], drawings).append_attribute("transform") =
            fmt::format("translate({} {})", x, y).c_str();
    }
    return Render(document, PixelsOf(width, scale), PixelsOf(height, scale));
}

}  // namespace

void DrawStrip(const std::filesystem::path& folder, const std::vector<std::string_view>& animations,
               const std::filesystem::path& output) {
    SvgReader reader{Settings(SheetOf(folder / "any"))};
    const FigureProject project(folder, reader);
    std::vector<Picture> rows;
    for (const Figure& figure : project.figures) {
        for (const Animation& animation : figure.animations) {
            if (!animations.empty() && std::ranges::count(animations, animation.name) == 0) continue;
            const std::vector<Pose> moments = MomentsOf(figure, animation);
            for (const double scale : {Large, Small}) {
                rows.push_back(DrawMoments(figure, moments, project.drawings, scale));
            }
        }
    }
    // Thrown before anything is written, so a misspelt name leaves the output as it was.
    if (rows.empty()) throw std::runtime_error("there is no such animation");
    Engine::WriteFileAtomically(output, Stacked(rows, Ground).ToPng());
}

}  // namespace Art
