#include "art/figures/Timelines.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <stdexcept>

namespace Art {

namespace {

// Less than anyone sees: units, degrees, and shares of one.
constexpr double PositionTolerance = 0.3, AngleTolerance = 2, FactorTolerance = 0.01;

// Changes angles by multiples of 360 degrees, so that each part takes the shorter way from pose to pose.
void Unwind(std::vector<PartPose>& poses) {
    for (std::size_t i = 1; i < poses.size(); ++i) {
        const double before = poses[i - 1].transform.turn;
        double& turn = poses[i].transform.turn;
        turn = before + std::remainder(turn - before, 360);
    }
}

bool IsInterpolated(const PartPose& pose, const PartPose& from, const PartPose& to, double share) {
    const auto mixed = [&](auto a, auto b) { return a + (b - a) * share; };
    const Placement &p = pose.transform, &a = from.transform, &b = to.transform;
    return pose.drawing == from.drawing && pose.depth == from.depth &&
           std::abs(p.at - mixed(a.at, b.at)) < PositionTolerance &&
           std::abs(p.turn - mixed(a.turn, b.turn)) < AngleTolerance &&
           std::abs(p.wide - mixed(a.wide, b.wide)) < FactorTolerance &&
           std::abs(p.high - mixed(a.high, b.high)) < FactorTolerance &&
           std::abs(pose.alpha - mixed(from.alpha, to.alpha)) < FactorTolerance;
}

bool IsStraight(const Timeline& timeline, std::size_t from, std::size_t to) {
    const auto& poses = timeline.poses;
    // Interpolation between two keys can't rotate by more than half a turn.
    if (std::abs(poses[to].transform.turn - poses[from].transform.turn) > 180) return false;
    for (std::size_t i = from + 1; i < to; ++i) {
        const double share = static_cast<double>(i - from) / (to - from);
        if (!IsInterpolated(poses[i], poses[from], poses[to], share)) return false;
    }
    return true;
}

// Removes moments that are equal to an interpolation between others.
std::vector<std::size_t> WithoutInterpolated(const std::vector<std::size_t>& moments, auto isStraight) {
    std::vector<std::size_t> kept{moments.front()};
    for (std::size_t i = 1; i < moments.size(); ++i) {
        const bool isLast = i + 1 == moments.size();
        if (isLast || !isStraight(kept.back(), moments[i + 1])) kept.push_back(moments[i]);
    }
    return kept;
}

// Sets the key frames. Timelines have them at the same moments if possible, because the file lists all visible objects
// for each moment that has a key.
void SetKeys(std::vector<Timeline>& timelines, const Animation& animation) {
    std::vector<std::size_t> moments(timelines.front().poses.size());
    std::iota(moments.begin(), moments.end(), 0);
    moments = WithoutInterpolated(moments, [&](std::size_t from, std::size_t to) {
        return std::all_of(timelines.begin(), timelines.end(), [&](const auto& t) { return IsStraight(t, from, to); });
    });
    for (Timeline& timeline : timelines) {
        timeline.keys =
            WithoutInterpolated(moments, [&](auto from, auto to) { return IsStraight(timeline, from, to); });
        const bool isStill =
            timeline.keys.size() == 2 && IsInterpolated(timeline.poses.back(), timeline.poses[0], timeline.poses[0], 0);
        if (isStill || animation.loops) timeline.keys.pop_back();  // it equals the first key
    }
}

bool IsSeen(const Part& part, const std::vector<PartPose>& poses) {
    const auto isDrawn = [](const PartPose& pose) { return pose.drawing != NoDrawing; };
    return part.isPoint || std::any_of(poses.begin(), poses.end(), isDrawn);
}

}  // namespace

std::vector<Timeline> TimelinesOf(const Figure& figure, const Animation& animation) {
    const std::size_t count = figure.parts.size();
    std::vector<std::vector<PartPose>> poses(count);  // by part
    for (const Pose& pose : Poses(figure, animation)) {
        for (std::size_t i = 0; i < count; ++i) poses[i].push_back(pose[i]);
    }

    std::map<std::size_t, std::size_t> bones;  // the timelines of parts that have visible children
    for (std::size_t i = count; i-- > 0;) {
        Unwind(poses[i]);
        const auto parent = figure.parts[i].parent;
        if (parent && (bones.contains(i) || IsSeen(figure.parts[i], poses[i]))) bones[*parent];
    }
    const auto boneOf = [&](std::optional<std::size_t> part) {
        return part ? std::optional(bones.at(*part)) : std::nullopt;
    };

    std::vector<Timeline> timelines;
    for (auto& [i, timeline] : bones) {
        timeline = timelines.size();
        timelines.push_back({figure.parts[i].name + "_bone", Timeline::Bone, boneOf(figure.parts[i].parent), poses[i]});
    }
    for (std::size_t i = 0; i < count; ++i) {
        const Part& part = figure.parts[i];
        if (!IsSeen(part, poses[i])) continue;
        const Timeline::Kind kind = part.isPoint ? Timeline::Marker : Timeline::Sprite;
        if (bones.contains(i)) {
            for (PartPose& pose : poses[i]) pose.transform = {};
            timelines.push_back({part.name, kind, bones[i], std::move(poses[i])});
        } else {
            timelines.push_back({part.name, kind, boneOf(part.parent), std::move(poses[i])});
        }
    }
    if (timelines.empty()) throw std::runtime_error(figure.name + " has nothing to show");
    SetKeys(timelines, animation);
    return timelines;
}

}  // namespace Art
