/*
 * Turns an animation's keys into a list of poses at equal time steps. For each time, the channels
 * of a part are combined with its stance, then parts with a target bend the two limbs above them.
 * Once all poses exist, a spring simulation adds turns to the lagging parts, since it needs the
 * motion over time. Transforms are stored relative to the parent and combined on demand, so each
 * step sees the changes of the steps before it. Parents must come before their children in the
 * figure.
 */
#include "art/figures/Motion.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/Curve.h"

namespace Art {

namespace {

constexpr double Degrees = 180 / std::numbers::pi;

double AngleOf(Point direction) { return std::arg(direction) * Degrees; }
Point Rotated(Point point, double degrees) { return point * std::polar(1.0, degrees / Degrees); }
Point Scaled(Point point, const Placement& by) { return {point.real() * by.wide, point.imag() * by.high}; }
// With wide 2, turn 90 and at (5, 5), the point (1, 0) becomes (2, 0), then (0, 2), then (5, 7).
Point ToParent(Point point, const Placement& from) { return from.at + Rotated(Scaled(point, from), from.turn); }

using Change = std::array<double, ChannelCount>;

Change ChangeAt(const Part& part, const Track* track, double time) {
    Change change{};
    std::copy(part.stance.begin(), part.stance.end(), change.begin());
    change[Shown] = part.drawing;
    if (!track) return change;
    for (std::size_t channel = 0; channel < ChannelCount; ++channel) {
        const auto& keys = (*track)[channel];
        if (keys.empty()) continue;
        // From Alpha on, keys replace the initial value; in the channels before it they are added
        // to the stance.
        if (channel >= Alpha) change[channel] = 0;
        change[channel] += channel == Depth || channel == Shown ? StepAt(keys, time) : ValueAt(keys, time);
    }
    return change;
}

// Inverse kinematics: rotates the parent and the grandparent of a part so that it reaches its target.
void Bend(const Figure& figure, Pose& pose, std::size_t index, const Change& change) {
    const Part& part = figure.parts[index];
    const std::size_t lower = *part.parent, upper = *figure.parts[lower].parent;
    const Placement of = part.reachOf ? WholePlacement(figure, pose, *part.reachOf) : Placement{};
    const Placement root = WholePlacement(figure, pose, upper);
    // The turn that the upper limb inherits. Its own turn is taken out because it is about to be
    // replaced.
    const double rootTurn = root.turn - pose[upper].transform.turn;

    // The two limbs with their current lengths, in the directions that they have without rotation.
    const Point first = Scaled(pose[lower].transform.at, root);
    const Point second = Scaled(part.at, WholePlacement(figure, pose, lower));
    const double a = std::abs(first), b = std::abs(second);
    const Point offset = ToParent(*part.reach + Point(change[X], change[Y]), of) - root.at;
    // Keeps the three lengths a valid triangle. Limbs of 3 and 2 reach from just over 1 to just
    // under 5, so a target further away leaves them almost straight.
    const double distance = std::clamp(std::abs(offset), std::abs(a - b) + 1e-6, a + b - 1e-6);
    // Law of cosines for the angle between the upper limb and the line to the target: lengths 3
    // and 4 at distance 5 give acos(0.6), about 53 degrees.
    const double corner =
        Degrees * std::acos(std::clamp((a * a + distance * distance - b * b) / (2 * a * distance), -1.0, 1.0));

    const double firstDirection = AngleOf(offset) + (part.bendsAhead ? -corner : corner);
    const Point rest = std::polar(distance, std::arg(offset)) - std::polar(a, firstDirection / Degrees);
    const double firstTurn = firstDirection - AngleOf(first), secondTurn = AngleOf(rest) - AngleOf(second);

    const double hold = std::clamp(1 + change[Hold], 0.0, 1.0);
    const auto set = [&](std::size_t which, double turn) {
        double& own = pose[which].transform.turn;
        // Takes the shorter way round: from 170 to -170 it adds 20 degrees instead of subtracting
        // 340. A Hold of 0 applies the whole turn, -1 keeps the animated one.
        own += hold * std::remainder(turn - own, 360);
    };
    set(upper, firstTurn - rootTurn);
    set(lower, secondTurn - firstTurn);
    set(index, of.turn + change[Turn] - secondTurn);
    // X and Y have already moved the target, so they must not also shift the part away from its
    // joint.
    pose[index].transform.at = part.at;
}

Pose PoseAt(const Figure& figure, const Animation& animation, double time) {
    Pose pose;
    std::vector<Change> changes;
    for (std::size_t i = 0; i < figure.parts.size(); ++i) {
        const Part& part = figure.parts[i];
        const auto found = animation.tracks.find(i);
        const Track* track = found == animation.tracks.end() ? nullptr : &found->second;
        const Change change = changes.emplace_back(ChangeAt(part, track, time));
        pose.push_back({.transform = {.at = part.at + Point(change[X], change[Y]),
                                      .turn = change[Turn],
                                      .wide = 1 + change[Wide],
                                      .high = 1 + change[High]},
                        .alpha = std::clamp(1 + change[Alpha], 0.0, 1.0),
                        .depth = part.depth + change[Depth],
                        .drawing = static_cast<int>(change[Shown])});
        if (part.parent) {
            pose[i].alpha *= pose[*part.parent].alpha;
            pose[i].depth += pose[*part.parent].depth;
        }
        // Comes after the parent's alpha is multiplied in, so that an invisible parent hides its
        // children too.
        if (pose[i].alpha == 0) pose[i].drawing = NoDrawing;
    }
    // Needs a second pass, because a target can be relative to a part with a higher index.
    for (std::size_t i = 0; i < figure.parts.size(); ++i) {
        if (figure.parts[i].reach) Bend(figure, pose, i, changes[i]);
    }
    return pose;
}

// Simulates a spring at the end of a part, so that it follows late and overshoots. If the animation doesn't loop, the
// part ends in its original pose.
void Lag(const Figure& figure, const Animation& animation, std::size_t index, std::vector<Pose>& poses) {
    constexpr int Steps = 8;
    constexpr double Damping = 0.5, MaxAngle = 60, SettlingTime = 0.2;
    const std::size_t last = poses.size() - 1;
    const double step = animation.length / last / Steps, pull = 1 / figure.parts[index].lag;
    std::vector<Point> joints, ends;
    for (const Pose& pose : poses) {
        const Placement transform = WholePlacement(figure, pose, index);
        joints.push_back(transform.at);
        ends.push_back(ToParent(figure.parts[index].end, transform));
    }
    // Repeats a loop until the arbitrary start at rest has faded: a lag of 0.1 in an animation of
    // 1 second gives 4 rounds. Each round overwrites the turns, so the last one counts.
    const int loops = animation.loops ? 2 + static_cast<int>(20 / pull / animation.length) : 1;
    Point end = ends[0], speed;
    std::vector<double> turns(poses.size());
    for (int loop = 0; loop < loops; ++loop) {
        for (std::size_t i = 0; i <= last; ++i) {
            // Dividing complex numbers subtracts their angles, which gives the signed turn from
            // the animated direction to the simulated one.
            turns[i] = std::clamp(AngleOf((end - joints[i]) / (ends[i] - joints[i])), -MaxAngle, MaxAngle);
            for (int part = 1; i < last && part <= Steps; ++part) {
                const Point goal = ends[i] + (ends[i + 1] - ends[i]) * (static_cast<double>(part) / Steps);
                // The speed is updated before the position, which keeps the spring steadier than
                // the reverse order. Damping below 1 lets it overshoot.
                speed += (pull * pull * (goal - end) - 2 * Damping * pull * speed) * step;
                end += speed * step;
            }
        }
    }
    for (std::size_t i = 0; i <= last; ++i) {
        const double left = (last - i) * Steps * step;
        // Without a loop, the turn fades out over the last SettlingTime: with 0.1 seconds left,
        // half of it remains, and in the last pose none.
        poses[i][index].transform.turn += turns[i] * (animation.loops ? 1 : std::min(1.0, left / SettlingTime));
    }
}

// Adds the keys of the loops before and after a looping animation, so that it is smooth where it repeats.
Animation Unrolled(Animation animation) {
    if (!animation.loops) return animation;
    for (auto& [part, track] : animation.tracks) {
        for (auto& keys : track) keys = Repeated(keys, animation.length);
    }
    return animation;
}

}  // namespace

// Children of a mirrored part rotate in the opposite direction.
Placement Within(const Placement& outer, const Placement& inner) {
    // Negative width and height together make a half turn, not a mirror image, so the sign of
    // their product decides.
    const double turn = outer.wide * outer.high < 0 ? -inner.turn : inner.turn;
    return {ToParent(inner.at, outer), outer.turn + turn, outer.wide * inner.wide, outer.high * inner.high};
}

Placement WholePlacement(const Figure& figure, const Pose& pose, std::size_t part) {
    const auto parent = figure.parts[part].parent;
    return parent ? Within(WholePlacement(figure, pose, *parent), pose[part].transform) : pose[part].transform;
}

std::vector<Pose> Poses(const Figure& figure, const Animation& animation) {
    const Animation unrolled = Unrolled(animation);
    // Rounding fits a whole number of steps into the length, so their spacing can differ slightly
    // from 1 / PosesPerSecond. At least one step avoids a division by zero below.
    const int count = std::max(1, static_cast<int>(std::lround(animation.length * PosesPerSecond)));
    std::vector<Pose> poses;
    for (int i = 0; i <= count; ++i) {
        const double time = animation.loops ? i % count : i;
        poses.push_back(PoseAt(figure, unrolled, animation.length * time / count));
    }
    // Lag changes the poses in place, so a child handled after its parent also follows the
    // parent's swing.
    for (std::size_t i = 0; i < figure.parts.size(); ++i) {
        if (figure.parts[i].lag > 0) Lag(figure, animation, i, poses);
    }
    return poses;
}

}  // namespace Art
