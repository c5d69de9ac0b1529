#include "art/figures/Timelines.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace Art {

namespace {

// Less than anyone sees: units, degrees, and shares of one.
constexpr double SmallWay = 0.1, SmallTurn = 0.5, SmallShare = 0.004;

// The short way round from the pose before.
void Unwind(std::vector<PartPose>& poses) {
    for (std::size_t i = 1; i < poses.size(); ++i) {
        const double before = poses[i - 1].place.turn;
        double& turn = poses[i].place.turn;
        turn = before + std::remainder(turn - before, 360);
    }
}

bool LiesBetween(const PartPose& pose, const PartPose& from, const PartPose& to, double share) {
    const auto mixed = [&](auto a, auto b) { return a + (b - a) * share; };
    const Placement &p = pose.place, &a = from.place, &b = to.place;
    return pose.drawing == from.drawing && pose.depth == from.depth && std::abs(p.at - mixed(a.at, b.at)) < SmallWay &&
           std::abs(p.turn - mixed(a.turn, b.turn)) < SmallTurn &&
           std::abs(p.wide - mixed(a.wide, b.wide)) < SmallShare &&
           std::abs(p.high - mixed(a.high, b.high)) < SmallShare &&
           std::abs(pose.alpha - mixed(from.alpha, to.alpha)) < SmallShare;
}

std::vector<std::size_t> KeysOf(const std::vector<PartPose>& poses) {
    std::vector<std::size_t> keys{0};
    const auto isStraight = [&](std::size_t from, std::size_t to) {
        for (std::size_t i = from + 1; i < to; ++i) {
            const double share = static_cast<double>(i - from) / (to - from);
            if (!LiesBetween(poses[i], poses[from], poses[to], share)) return false;
        }
        return true;
    };
    while (keys.back() + 1 < poses.size()) {
        std::size_t next = keys.back() + 1;
        while (next + 1 < poses.size() && isStraight(keys.back(), next + 1)) ++next;
        keys.push_back(next);
    }
    return keys;
}

Timeline Keyed(Timeline timeline, const Animation& animation) {
    Unwind(timeline.poses);
    timeline.keys = KeysOf(timeline.poses);
    const bool isStill =
        timeline.keys.size() == 2 && LiesBetween(timeline.poses.back(), timeline.poses[0], timeline.poses[0], 0);
    if (isStill || animation.loops) timeline.keys.pop_back();  // the first one follows the last
    return timeline;
}

}  // namespace

std::vector<Timeline> TimelinesOf(const Figure& figure, const Animation& animation) {
    const std::vector<Pose> poses = Poses(figure, animation);
    const auto posesOf = [&](std::size_t part) {
        std::vector<PartPose> own;
        for (const Pose& pose : poses) own.push_back(pose[part]);
        return own;
    };

    std::vector<Timeline> timelines;
    std::map<std::size_t, std::size_t> bones;
    const auto boneOf = [&](std::optional<std::size_t> part) {
        return part ? std::optional(bones.at(*part)) : std::nullopt;
    };
    for (const Part& part : figure.parts) {
        if (part.parent) bones[*part.parent];
    }
    for (auto& [part, timeline] : bones) {
        const Part& bone = figure.parts[part];
        timeline = timelines.size();
        timelines.push_back(
            Keyed({bone.name + "_bone", Timeline::Bone, boneOf(bone.parent), posesOf(part), {}}, animation));
    }
    for (std::size_t i = 0; i < figure.parts.size(); ++i) {
        const Part& part = figure.parts[i];
        std::vector<PartPose> own = posesOf(i);
        const bool isSeen =
            std::any_of(own.begin(), own.end(), [](const PartPose& pose) { return pose.drawing != NoDrawing; });
        if (!isSeen && !part.isPoint) continue;
        const bool isOnItsBone = bones.contains(i);
        if (isOnItsBone) {
            for (PartPose& pose : own) pose.place = {};
        }
        timelines.push_back(Keyed({part.name,
                                   part.isPoint ? Timeline::Marker : Timeline::Sprite,
                                   isOnItsBone ? bones.at(i) : boneOf(part.parent),
                                   std::move(own),
                                   {}},
                                  animation));
    }
    return timelines;
}

}  // namespace Art
