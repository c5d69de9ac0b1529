#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>

#include "art/figures/PoseSvg.h"

namespace Art {

// A time of an animation, in seconds.
struct Moment {
    std::string animation = "idle";
    double time = 0;
};

// A figure at one moment, for still pictures.
class StillFigure {
public:
    // The name is that of a project, such as "unit/ranger". The settings are those of the sheet that shows the figure.
    StillFigure(std::string_view name, const Moment& moment, const Settings& settings);
    StillFigure(const StillFigure&) = delete;
    StillFigure& operator=(const StillFigure&) = delete;

    const Area& Bounds() const { return area_; }
    // Appends a group whose origin is the point at which the figure stands, and that will be scaled by `scale`.
    pugi::xml_node AppendTo(pugi::xml_node parent, double scale = 1) const {
        return AppendPose(parent, figure_, pose_, drawings_, scale);
    }
    // All files that have been read.
    const std::set<std::filesystem::path>& Files() const { return files_; }

private:
    SvgReader reader_;
    DrawingList drawings_;
    Figure figure_;
    Pose pose_;
    Area area_;
    std::set<std::filesystem::path> files_;
};

}  // namespace Art
