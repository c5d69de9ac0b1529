/*
 * Computes where the parts of a figure are at one time. Sample clears the lists and calls Add,
 * which picks the mainline key, places its bones from parent to child and then its objects.
 * AddObject sorts these into the lists, and calls Add again for a nested entity, with the object's
 * transform as the origin. All levels share bones_ as a stack. Indices aren't checked here;
 * ScmlProject::Parse has done that.
 */
#include "engine/animation/ScmlPose.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Engine {

namespace {

// Two neighbouring keys of a timeline, and the progress from one to the other, 0 to 1.
struct KeyPair {
    const ScmlKey* from;
    const ScmlKey* to;
    float progress;
};

// Applies the curve of the mainline key, which changes the speed of all timelines.
float TimeOnTimelines(const ScmlAnimation& animation, const ScmlMainlineKey& key, float time) {
    if (key.curve.kind == ScmlCurve::Kind::linear) return time;
    // The key has to be an element of animation.mainline, not a copy, since its address is used to
    // find the next one.
    const bool isLast = &key == &animation.mainline.back();
    const float end = isLast ? animation.length : (&key + 1)->time;
    // Avoids a division by zero if two keys have the same time.
    if (end <= key.time) return time;
    // With keys at 200 and 400, a curve that gives 0.25 at half way turns time 300 into 250.
    return key.time + (end - key.time) * key.curve.At((time - key.time) / (end - key.time));
}

KeyPair FindKeys(const ScmlAnimation& animation, const ScmlReference& reference, float time) {
    const ScmlTimeline& timeline = animation.timelines[reference.timeline];
    const ScmlKey* first = &animation.keys[timeline.firstKey];
    const ScmlKey* from = first + reference.key;
    const bool isLast = reference.key + 1 == timeline.keyCount;
    // After the last key of an animation that doesn't loop, or with a single key, the pose stays
    // as it is.
    if (isLast && (!animation.loops || timeline.keyCount == 1)) return {from, from, 0};
    const ScmlKey* to = isLast ? first : from + 1;
    // The last key of a loop leads to the first one of the next round. With a length of 1000, a
    // last key at 900 and a first at 200, the end is 1200. Time 100 then counts as 1100, and the
    // progress is 200 / 300.
    const float end = isLast ? to->time + animation.length : to->time;
    if (time < from->time) time += animation.length;  // the key belongs to the previous loop
    const float progress = end > from->time ? (time - from->time) / (end - from->time) : 0;
    return {from, to, from->curve.At(std::clamp(progress, 0.0f, 1.0f))};
}

float AngleBetween(const ScmlKey& from, const ScmlKey& to, float progress) {
    float end = to.transform.angle;
    if (from.spin == 0) return from.transform.angle;
    // The spin gives the direction, so the end is moved by a full turn if needed. From 350 to 10
    // with spin 1, the end is 370 and half way is 360; from 10 to 350 with spin -1, it is -10 and
    // half way is 0.
    if (from.spin > 0 && end < from.transform.angle) end += 360;
    if (from.spin < 0 && end > from.transform.angle) end -= 360;
    return glm::mix(from.transform.angle, end, progress);
}

ScmlTransform TransformAt(const KeyPair& keys) {
    if (keys.from == keys.to) return keys.from->transform;
    const ScmlTransform &from = keys.from->transform, &to = keys.to->transform;
    return {glm::mix(from.position, to.position, keys.progress), AngleBetween(*keys.from, *keys.to, keys.progress),
            glm::mix(from.scale, to.scale, keys.progress), glm::mix(from.alpha, to.alpha, keys.progress)};
}

// Keys without a pivot use the default.
Vec2 PivotAt(const KeyPair& keys, const Vec2& defaultPivot) {
    const Vec2 from = keys.from->pivot.value_or(defaultPivot);
    return glm::mix(from, keys.to->pivot.value_or(defaultPivot), keys.progress);
}

}  // namespace

void ScmlSkins::Apply(const ScmlProject& project, const ScmlCharacterMap& map) {
    // Starts with each file showing itself. The table has the size of this project's files, so
    // call Clear before applying maps of another project.
    if (shown_.empty()) {
        shown_.resize(project.files.size());
        std::iota(shown_.begin(), shown_.end(), 0);
    }
    // Replacements don't chain: after 3 to 5 in one map and 5 to 7 in a later one, file 3 still
    // shows 5.
    for (const auto& [from, to] : map.files) shown_[from] = to;
}

ScmlPose::Bone ScmlPose::MakeBone(const ScmlTransform& transform) {
    const float angle = glm::radians(transform.angle);
    // The sine and cosine are computed once for a bone, however many children it has.
    return {transform, {std::cos(angle), std::sin(angle)}};
}

// Children of a mirrored bone rotate in the opposite direction.
ScmlTransform ScmlPose::ToParent(const Bone& bone, const ScmlTransform& transform) {
    // Mirroring both axes is the same as half a turn and keeps the direction, so only a negative
    // product counts.
    const bool isMirrored = bone.transform.scale.x * bone.transform.scale.y < 0;
    // The offset is scaled before it is rotated. A child at (5, 0) of a bone at (10, 0) with scale
    // 2 and angle 90 ends up at (10, 10).
    return {bone.transform.position + bone.Rotate(transform.position * bone.transform.scale),
            bone.transform.angle + (isMirrored ? -transform.angle : transform.angle),
            bone.transform.scale * transform.scale, bone.transform.alpha * transform.alpha};
}

void ScmlPose::Sample(const ScmlProject& project, const ScmlAnimation& animation, float time, ShownFiles shown) {
    sprites.clear();
    points.clear();
    boxes.clear();
    project_ = &project;
    shown_ = shown;
    Add(animation, time, Bone());
}

void ScmlPose::Add(const ScmlAnimation& animation, float time, const Bone& origin) {
    // Finds the last key that isn't later than the time, so the mainline has to be sorted and not
    // empty. Times before the first key use the first.
    auto key = std::upper_bound(animation.mainline.begin(), animation.mainline.end(), time,
                                [](float time, const ScmlMainlineKey& key) { return time < key.time; });
    if (key != animation.mainline.begin()) --key;
    time = TimeOnTimelines(animation, *key, time);

    // Parents are numbered within the key, so they count from here and not from the bones of outer
    // entities.
    const std::size_t firstBone = bones_.size();
    const auto parentOf = [&](const ScmlReference& reference) {
        return reference.parent < 0 ? origin : bones_[firstBone + reference.parent];
    };
    for (int i = 0; i < key->boneCount; ++i) {
        const ScmlReference& reference = animation.references[key->firstBone + i];
        bones_.push_back(MakeBone(ToParent(parentOf(reference), TransformAt(FindKeys(animation, reference, time)))));
    }
    for (int i = 0; i < key->objectCount; ++i) {
        const ScmlReference& reference = animation.references[key->firstObject + i];
        AddObject(animation, reference, time, parentOf(reference));
    }
    // Removes the bones of this level, so the outer one finds its own unchanged. The memory is
    // kept for the next frame.
    bones_.resize(firstBone);
}

void ScmlPose::AddObject(const ScmlAnimation& animation, const ScmlReference& reference, float time,
                         const Bone& parent) {
    const ScmlTimeline& timeline = animation.timelines[reference.timeline];
    const KeyPair keys = FindKeys(animation, reference, time);
    const ScmlTransform transform = ToParent(parent, TransformAt(keys));
    if (timeline.type == ScmlObjectType::sprite) {
        // The drawing can't be blended, so it comes from the earlier key until the next is
        // reached. A replacement of -1 hides the sprite.
        const int file = shown_.empty() ? keys.from->file : shown_[keys.from->file];
        // The default pivot is that of the file shown, not of the one it replaces.
        if (file >= 0) sprites.push_back({file, transform, PivotAt(keys, project_->files[file].pivot)});
    } else if (timeline.type == ScmlObjectType::point && depth_ == 0) {
        points.push_back({&timeline, transform});
    } else if (timeline.type == ScmlObjectType::box && depth_ == 0) {
        boxes.push_back({&timeline, transform, PivotAt(keys, timeline.pivot)});
    } else if (timeline.type == ScmlObjectType::entity && depth_ < MaxDepth) {
        const ScmlAnimation& inner = project_->entities[keys.from->entity].animations[keys.from->animation];
        // The keys say how far the inner animation has come: half way between 0.2 and 0.8 it is at
        // 0.5, which is time 300 of a length of 600.
        const float progress = glm::mix(keys.from->progress, keys.to->progress, keys.progress);
        ++depth_;
        Add(inner, progress * inner.length, MakeBone(transform));
        --depth_;
    }
}

}  // namespace Engine
