#include "engine/animation/ScmlPose.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Engine {

namespace {

// Where a reference is on its timeline: between two keys, and how far on the way.
struct Step {
    const ScmlKey* from;
    const ScmlKey* to;
    float share;
};

// The main line has a curve of its own, which bends the time between its moments.
float TimeOnTimelines(const ScmlAnimation& animation, const ScmlMoment& moment, float time) {
    if (moment.curve.kind == ScmlCurve::Kind::linear) return time;
    const bool isLast = &moment == &animation.moments.back();
    const float end = isLast ? animation.length : (&moment + 1)->time;
    if (end <= moment.time) return time;
    return moment.time + (end - moment.time) * moment.curve.At((time - moment.time) / (end - moment.time));
}

Step StepAt(const ScmlAnimation& animation, const ScmlReference& reference, float time) {
    const ScmlTimeline& timeline = animation.timelines[reference.timeline];
    const ScmlKey* first = &animation.keys[timeline.firstKey];
    const ScmlKey* from = first + reference.key;
    const bool isLast = reference.key + 1 == timeline.keyCount;
    if (isLast && (!animation.loops || timeline.keyCount == 1)) return {from, from, 0};
    const ScmlKey* to = isLast ? first : from + 1;
    const float end = isLast ? to->time + animation.length : to->time;
    if (time < from->time) time += animation.length;  // it began before the animation did
    const float share = end > from->time ? (time - from->time) / (end - from->time) : 0;
    return {from, to, from->curve.At(std::clamp(share, 0.0f, 1.0f))};
}

float AngleBetween(const ScmlKey& from, const ScmlKey& to, float share) {
    float end = to.transform.angle;
    if (from.spin == 0) return from.transform.angle;
    if (from.spin > 0 && end < from.transform.angle) end += 360;
    if (from.spin < 0 && end > from.transform.angle) end -= 360;
    return glm::mix(from.transform.angle, end, share);
}

ScmlTransform TransformAt(const Step& step) {
    if (step.from == step.to) return step.from->transform;
    const ScmlTransform &from = step.from->transform, &to = step.to->transform;
    return {glm::mix(from.position, to.position, step.share), AngleBetween(*step.from, *step.to, step.share),
            glm::mix(from.scale, to.scale, step.share), glm::mix(from.alpha, to.alpha, step.share)};
}

// Unless the key has one, it is that of the drawing.
Vec2 PivotAt(const Step& step, const Vec2& usual) {
    const Vec2 from = step.from->pivot.value_or(usual);
    return glm::mix(from, step.to->pivot.value_or(usual), step.share);
}

}  // namespace

void ScmlSkins::Apply(const ScmlProject& project, const ScmlCharacterMap& map) {
    if (shown_.empty()) {
        shown_.resize(project.files.size());
        std::iota(shown_.begin(), shown_.end(), 0);
    }
    for (const auto& [from, to] : map.files) shown_[from] = to;
}

ScmlPose::Bone ScmlPose::BoneAt(const ScmlTransform& transform) {
    const float angle = glm::radians(transform.angle);
    return {transform, {std::cos(angle), std::sin(angle)}};
}

// What hangs on a mirrored bone turns the other way.
ScmlTransform ScmlPose::Within(const Bone& bone, const ScmlTransform& transform) {
    const bool isMirrored = bone.transform.scale.x * bone.transform.scale.y < 0;
    return {bone.transform.position + bone.Turn(transform.position * bone.transform.scale),
            bone.transform.angle + (isMirrored ? -transform.angle : transform.angle),
            bone.transform.scale * transform.scale, bone.transform.alpha * transform.alpha};
}

void ScmlPose::Take(const ScmlProject& project, const ScmlAnimation& animation, float time, ShownFiles shown) {
    sprites.clear();
    points.clear();
    boxes.clear();
    project_ = &project;
    shown_ = shown;
    Add(animation, time, Bone());
}

void ScmlPose::Add(const ScmlAnimation& animation, float time, const Bone& origin) {
    auto moment = std::upper_bound(animation.moments.begin(), animation.moments.end(), time,
                                   [](float time, const ScmlMoment& moment) { return time < moment.time; });
    if (moment != animation.moments.begin()) --moment;
    time = TimeOnTimelines(animation, *moment, time);

    const std::size_t firstBone = bones_.size();
    const auto parentOf = [&](const ScmlReference& reference) {
        return reference.parent < 0 ? origin : bones_[firstBone + reference.parent];
    };
    for (int i = 0; i < moment->boneCount; ++i) {
        const ScmlReference& reference = animation.references[moment->firstBone + i];
        bones_.push_back(BoneAt(Within(parentOf(reference), TransformAt(StepAt(animation, reference, time)))));
    }
    for (int i = 0; i < moment->objectCount; ++i) {
        const ScmlReference& reference = animation.references[moment->firstObject + i];
        AddObject(animation, reference, time, parentOf(reference));
    }
    bones_.resize(firstBone);
}

void ScmlPose::AddObject(const ScmlAnimation& animation, const ScmlReference& reference, float time,
                         const Bone& parent) {
    const ScmlTimeline& timeline = animation.timelines[reference.timeline];
    const Step step = StepAt(animation, reference, time);
    const ScmlTransform transform = Within(parent, TransformAt(step));
    if (timeline.type == ScmlObjectType::sprite) {
        const int file = shown_.empty() ? step.from->file : shown_[step.from->file];
        if (file >= 0) sprites.push_back({file, transform, PivotAt(step, project_->files[file].pivot)});
    } else if (timeline.type == ScmlObjectType::point && depth_ == 0) {
        points.push_back({&timeline, transform});
    } else if (timeline.type == ScmlObjectType::box && depth_ == 0) {
        boxes.push_back({&timeline, transform, PivotAt(step, timeline.pivot)});
    } else if (timeline.type == ScmlObjectType::entity && depth_ < DeepestEntity) {
        const ScmlAnimation& inner = project_->entities[step.from->entity].animations[step.from->animation];
        const float progress = glm::mix(step.from->progress, step.to->progress, step.share);
        ++depth_;
        Add(inner, progress * inner.length, BoneAt(transform));
        --depth_;
    }
}

}  // namespace Engine
