#pragma once

#include <filesystem>
#include <memory>
#include <set>
#include <string_view>

#include "art/figures/PoseSvg.h"

namespace Art {

// A figure at one time of an animation, for still pictures.
class StillFigure {
public:
    // The name is that of a project, such as "unit/ranger". The time is in seconds.
    StillFigure(const std::filesystem::path& art, std::string_view name, std::string_view animation, double time);

    const Area& Bounds() const { return area_; }
    // Appends a group whose origin is the point at which the figure stands.
    pugi::xml_node AppendTo(pugi::xml_node parent) const { return AppendPose(parent, figure_, pose_, drawings_); }
    // All files that have been read.
    const std::set<std::filesystem::path>& Files() const { return files_; }

private:
    std::unique_ptr<SvgReader> reader_;
    DrawingList drawings_;
    Figure figure_;
    Pose pose_;
    Area area_;
    std::set<std::filesystem::path> files_;
};

}  // namespace Art
