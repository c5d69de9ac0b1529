#include "art/figures/StillFigure.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "art/figures/FigureFiles.h"
#include "art/figures/FigureReader.h"

namespace Art {

namespace fs = std::filesystem;

StillFigure::StillFigure(const fs::path& art, std::string_view name, std::string_view animation, double time)
    : reader_(std::make_unique<SvgReader>(Settings(art / "figures"))), drawings_(*reader_) {
    const auto file = FigureFiles::Find(art / "figures", name);
    if (!file) throw std::runtime_error(fmt::format("there is no figure '{}'", name));
    const FigureFiles source(*file);
    figure_ = FigureReader(source, drawings_).Read();

    Names names;
    for (const Animation& known : figure_.animations) names.push_back(known.name);
    RequireKnown("animation", animation, names);
    const std::vector<Pose> poses =
        Poses(figure_, figure_.animations[std::ranges::find(names, animation) - names.begin()]);
    const auto index = static_cast<std::size_t>(std::lround(std::max(time, 0.0) * PosesPerSecond));
    pose_ = poses[std::min(index, poses.size() - 1)];
    area_ = AreaOf(figure_, pose_, drawings_);

    files_ = reader_->Files();
    for (const fs::path& path : source.Paths()) files_.insert(path);
}

}  // namespace Art
