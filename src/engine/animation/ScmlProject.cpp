/*
 * Loads a project, checks it and answers lookups in it. ReadAsset reads the file and calls Parse,
 * which accepts the binary form or XML, numbers the entities and then checks the indices once, so
 * that code which samples the animations can use them directly. The errors gain context on their
 * way up: first the entity and animation, then the path. The curves that bend the progress between
 * keys are evaluated here too.
 */
#include "engine/animation/ScmlProject.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/animation/ScmlBinary.h"
#include "engine/animation/ScmlReader.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

// A point of a Bézier curve with `count` control points, by De Casteljau's algorithm.
float PointOnCurve(std::array<float, 6> points, int count, float time) {
    // Each pass replaces the points by those between neighbours, until one is left. For 0, 0.2 and
    // 1 at time 0.5, the first pass gives 0.1 and 0.6, the second 0.35. The array is a copy, so it
    // can be overwritten.
    for (int rest = count - 1; rest > 0; --rest) {
        for (int i = 0; i < rest; ++i) points[i] += (points[i + 1] - points[i]) * time;
    }
    return points[0];
}

// The value at a time on a cubic Bézier curve from (0, 0) to (1, 1). c has the two control points.
float ValueAtTime(const std::array<float, 4>& c, float time) {
    // The curve gives both time and value for a parameter, so the parameter that fits the time is
    // searched by halving. 16 steps narrow it to 1/65536. This needs a time that rises along the
    // curve.
    float low = 0, high = 1;
    for (int keys = 0; keys < 16; ++keys) {
        const float middle = (low + high) / 2;
        (PointOnCurve({0, c[0], c[2], 1}, 4, middle) < time ? low : high) = middle;
    }
    return PointOnCurve({0, c[1], c[3], 1}, 4, (low + high) / 2);
}

template <class T>
const T* FindNamed(const std::vector<T>& all, std::string_view name) {
    // The first of several equal names wins. The pointer leads into the list and is invalid once
    // the list is reallocated.
    const auto found = std::ranges::find(all, name, &T::name);
    return found == all.end() ? nullptr : &*found;
}

template <class T>
const T& Require(const std::vector<T>& list, int index, const char* kind) {
    // Returning the item lets checks be nested, as CheckKey does for an animation of an entity.
    if (index < 0 || index >= std::ssize(list)) {
        throw std::invalid_argument(fmt::format("there is no {} {}", kind, index));
    }
    return list[index];
}

void RequireRange(const auto& list, int first, int count, const char* kind) {
    // Subtracting the count avoids an overflow of first + count. In a list of 10, first 8 with
    // count 3 fails as 8 > 7, while an empty range at 10 passes.
    if (first < 0 || count < 0 || first > std::ssize(list) - count) {
        throw std::invalid_argument(
            fmt::format("there are no {} {} to {}", kind, first, std::int64_t{first} + count - 1));
    }
}

void CheckKey(const ScmlProject& project, ScmlObjectType type, const ScmlKey& key) {
    // Only the indices that the type uses are checked; for a point or box they may have any value.
    if (type == ScmlObjectType::sprite) Require(project.files, key.file, "file");
    if (type == ScmlObjectType::entity) {
        Require(Require(project.entities, key.entity, "entity").animations, key.animation, "animation");
    }
}

// The parent of a bone or object has to be one of the bones before it.
void CheckReference(const ScmlAnimation& animation, const ScmlReference& reference, int boneCount) {
    const ScmlTimeline& timeline = Require(animation.timelines, reference.timeline, "timeline");
    // This also rejects references to a timeline without keys, so a pose can rely on at least one.
    if (reference.key < 0 || reference.key >= timeline.keyCount) {
        throw std::invalid_argument(fmt::format("timeline {} has no key {}", reference.timeline, reference.key));
    }
    // A negative parent stands for the origin. For a bone, boneCount is its own position: bone 2
    // may follow 0 or 1, but not itself, which also rules out circles.
    if (reference.parent >= boneCount) {
        throw std::invalid_argument(fmt::format("there is no bone {} yet", reference.parent));
    }
}

void CheckAnimation(const ScmlProject& project, const ScmlEntity& entity, const ScmlAnimation& animation) {
    if (animation.mainline.empty()) throw std::invalid_argument("the mainline is empty");
    if (animation.length < 1) throw std::invalid_argument("it has no length");  // a loop would never end within a frame
    for (const ScmlTimeline& timeline : animation.timelines) {
        if (timeline.objectInfo >= 0) Require(entity.objects, timeline.objectInfo, "object");
        // Has to come before the loop, which reads the keys of this range.
        RequireRange(animation.keys, timeline.firstKey, timeline.keyCount, "keys");
        for (int i = 0; i < timeline.keyCount; ++i) {
            CheckKey(project, timeline.type, animation.keys[timeline.firstKey + i]);
        }
    }
    for (const ScmlMainlineKey& key : animation.mainline) {
        RequireRange(animation.references, key.firstBone, key.boneCount, "references");
        RequireRange(animation.references, key.firstObject, key.objectCount, "references");
        for (int i = 0; i < key.boneCount; ++i) CheckReference(animation, animation.references[key.firstBone + i], i);
        for (int i = 0; i < key.objectCount; ++i) {
            // Objects are placed after all bones of the key, so any of them can be the parent.
            CheckReference(animation, animation.references[key.firstObject + i], key.boneCount);
        }
    }
    for (const ScmlCue& cue : animation.cues) {
        // Cues without a file are events and have nothing to look up.
        if (cue.file >= 0) Require(project.files, cue.file, "file");
    }
}

// Throws if an index leads to nothing.
void CheckIndices(const ScmlProject& project) {
    for (const ScmlEntity& entity : project.entities) {
        for (const ScmlCharacterMap& map : entity.characterMaps) {
            for (const auto& [from, to] : map.files) {
                Require(project.files, from, "file");
                // A negative target is valid and means that nothing is drawn.
                if (to >= 0) Require(project.files, to, "file");
            }
        }
        for (const ScmlAnimation& animation : entity.animations) {
            try {
                CheckAnimation(project, entity, animation);
            } catch (const std::exception& error) {
                // The checks below know only indices, so the names are added here to make the
                // error traceable.
                throw std::invalid_argument(fmt::format("{}, {}: {}", entity.name, animation.name, error.what()));
            }
        }
    }
}

}  // namespace

float ScmlCurve::At(float time) const {
    const auto& c = controls;
    switch (kind) {
        case Kind::instant:
            // The progress stays at 0, so the earlier key holds until the next one takes over.
            return 0;
        case Kind::linear:
            return time;
        case Kind::quadratic:
            // The ends are fixed at 0 and 1, and the controls lie between them. So each higher
            // degree uses one control more, up to four for the quintic.
            return PointOnCurve({0, c[0], 1}, 3, time);
        case Kind::cubic:
            return PointOnCurve({0, c[0], c[1], 1}, 4, time);
        case Kind::quartic:
            return PointOnCurve({0, c[0], c[1], c[2], 1}, 5, time);
        case Kind::quintic:
            return PointOnCurve({0, c[0], c[1], c[2], c[3], 1}, 6, time);
        case Kind::bezier:
            // Here the four controls are two points, x and y in turn, not four values.
            return ValueAtTime(c, time);
    }
    return time;
}

const std::vector<std::string>* ScmlAnimation::TagsAt(float time) const {
    const std::vector<std::string>* latest = nullptr;
    for (const auto& [from, names] : tags) {
        // The last match in the list wins, so the tags have to be sorted by time. Before the first
        // of them the result is null.
        if (from <= time) latest = &names;
    }
    return latest;
}

const ScmlAnimation* ScmlEntity::FindAnimation(std::string_view name) const { return FindNamed(animations, name); }

const ScmlEntity* ScmlProject::FindEntity(std::string_view name) const { return FindNamed(entities, name); }

ScmlProject ScmlProject::Parse(std::string_view file) {
    ScmlProject project = IsBinaryScml(file) ? ReadBinaryScml(file) : ScmlReader(file).Read();
    // The id is the position in the list, whichever form the file has.
    for (int id = 0; id < std::ssize(project.entities); ++id) project.entities[id].id = id;
    // The binary reader leaves this check to its caller, and a wrong index would otherwise lead to
    // reads outside the lists.
    CheckIndices(project);
    return project;
}

std::string_view ScmlProject::AssetOf(std::string_view scmlPath) {
    // Paths without the extension are returned as they are. The result is a view into the argument
    // and must not outlive its text.
    if (scmlPath.ends_with(Files.extension)) scmlPath.remove_suffix(Files.extension.size());
    return scmlPath;
}

std::shared_ptr<ScmlProject> ScmlProject::ReadAsset(const std::string& path) {
    const std::string file = Files.PathOf(path);
    const auto text = Assets::Read(file);
    // A file that can't be read gives null, while one with wrong contents throws, with its path in
    // the message.
    if (!text) return nullptr;
    try {
        return std::make_shared<ScmlProject>(Parse(*text));
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
    }
}

}  // namespace Engine
