#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "engine/animation/ScmlProject.h"

namespace Engine {

// A sprite of a pose.
struct ScmlSprite {
    int file = 0;  // index into ScmlProject::files
    ScmlTransform transform;
    Vec2 pivot{0, 0};  // 0 to 1 of the drawing's size, from its lower left corner
};

// A point or box of a pose.
struct ScmlObject {
    const ScmlTimeline* timeline = nullptr;
    ScmlTransform transform;
    Vec2 pivot{0, 0};
};

// Replaces the drawings of a figure by others, as the character maps say.
class ScmlSkins {
public:
    // Adds the replacements of a map. They override those of earlier maps.
    void Apply(const ScmlProject& project, const ScmlCharacterMap& map);
    void Clear() { shown_.clear(); }

    // For each file of the project the index of the file to draw, or -1 for none. Empty if nothing is replaced.
    std::span<const int> Shown() const { return shown_; }

private:
    std::vector<int> shown_;
};

// The pose of a figure at one time of an animation, relative to its origin. Reuse one object for all frames to avoid
// allocations.
class ScmlPose {
public:
    // Entities may contain each other in a circle. Deeper ones than this are skipped.
    static constexpr int MaxDepth = 8;

    using ShownFiles = std::span<const int>;

    // Computes the pose at a time from 0 to the animation's length. `shown` comes from ScmlSkins::Shown.
    void Sample(const ScmlProject& project, const ScmlAnimation& animation, float time, ShownFiles shown = {});

    std::vector<ScmlSprite> sprites;  // in drawing order, back to front
    std::vector<ScmlObject> points;   // without those of nested entities
    std::vector<ScmlObject> boxes;

private:
    struct Bone {
        ScmlTransform transform;
        Vec2 right{1, 0};  // direction of the x axis, of length 1

        Vec2 Rotate(const Vec2& offset) const {
            return {right.x * offset.x - right.y * offset.y, right.y * offset.x + right.x * offset.y};
        }
    };

    // Adds the sprites of an animation, with `origin` as the parent of its bones.
    void Add(const ScmlAnimation& animation, float time, const Bone& origin);
    void AddObject(const ScmlAnimation& animation, const ScmlReference& reference, float time, const Bone& parent);
    static ScmlTransform ToParent(const Bone& bone, const ScmlTransform& transform);
    static Bone MakeBone(const ScmlTransform& transform);

    const ScmlProject* project_ = nullptr;
    ShownFiles shown_;
    int depth_ = 0;            // nesting depth of entities
    std::vector<Bone> bones_;  // those of nested entities follow those of their parents
};

}  // namespace Engine
