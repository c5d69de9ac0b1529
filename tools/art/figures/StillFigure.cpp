/*
 * Loads one figure by name and keeps a single pose of it, with its area and the files it came
 * from. The constructor does all the work, so that drawing the figure later needs no further
 * search.
 */
#include "art/figures/StillFigure.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "art/figures/FigureFiles.h"
#include "art/figures/FigureReader.h"

namespace Art {

namespace fs = std::filesystem;

StillFigure::StillFigure(std::string_view name, const Moment& moment, const Settings& settings)
    : reader_(settings), drawings_(reader_) {
    const fs::path figures = settings.palette.parent_path() / "figures";
    const auto file = FigureFiles::Find(figures, name);
    if (!file) throw std::runtime_error(fmt::format("there is no figure '{}'", name));
    const FigureFiles source(*file);
    figure_ = FigureReader(source, drawings_).Read();

    const auto& animations = figure_.animations;
    const auto animation = std::ranges::find(animations, moment.animation, &Animation::name);
    if (animation == animations.end()) {
        Names names;
        for (const Animation& known : animations) names.push_back(known.name);
        // Mustn't return for an unknown name, since the iterator is dereferenced next.
        RequireKnown("animation", moment.animation, names);
    }
    const std::vector<Pose> poses = Poses(figure_, *animation);
    // Rounds to the nearest pose. Negative times show the first pose and times past the end the
    // last, even in a loop.
    const auto index = static_cast<std::size_t>(std::lround(std::max(moment.time, 0.0) * PosesPerSecond));
    pose_ = poses[std::min(index, poses.size() - 1)];
    area_ = AreaOf(figure_, pose_, drawings_);

    files_ = reader_.Files();
    for (const fs::path& path : source.Paths()) files_.insert(path);
}

}  // namespace Art
