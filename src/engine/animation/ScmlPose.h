#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "engine/animation/ScmlProject.h"

namespace Engine {

struct ScmlSprite {
    int file = 0;
    ScmlTransform transform;
    Vec2 pivot{0, 0};  // a fraction of the drawing's size, from the lower left
};

struct ScmlObject {
    const ScmlTimeline* timeline = nullptr;
    ScmlTransform transform;
    Vec2 pivot{0, 0};
};

// Which drawings a figure shows in the place of others.
class ScmlSkins {
public:
    // On top of what it wears already: the last map that names a drawing wins.
    void Apply(const ScmlProject& project, const ScmlCharacterMap& map);
    void Clear() { shown_.clear(); }

    // For each file the one that is shown, or -1; empty if all show themselves.
    std::span<const int> Shown() const { return shown_; }

private:
    std::vector<int> shown_;
};

// A figure at one moment of an animation, as seen from its origin. It keeps its memory from one moment to the next.
class ScmlPose {
public:
    // Entities may hold each other in a circle. So deep inside, there are no more.
    static constexpr int DeepestEntity = 8;

    using ShownFiles = std::span<const int>;

    // The time goes from 0 to the animation's length. ScmlSkins tell which files are shown.
    void Take(const ScmlProject& project, const ScmlAnimation& animation, float time, ShownFiles shown = {});

    std::vector<ScmlSprite> sprites;  // what is drawn first stands first
    std::vector<ScmlObject> points;   // without those of entities inside
    std::vector<ScmlObject> boxes;

private:
    struct Bone {
        ScmlTransform transform;
        Vec2 right{1, 0};  // where its own right points

        Vec2 Turn(const Vec2& offset) const {
            return {right.x * offset.x - right.y * offset.y, right.y * offset.x + right.x * offset.y};
        }
    };

    // What an animation looks like on a bone. Its own bones lie behind those that are there.
    void Add(const ScmlAnimation& animation, float time, const Bone& origin);
    void AddObject(const ScmlAnimation& animation, const ScmlReference& reference, float time, const Bone& parent);
    static ScmlTransform Within(const Bone& bone, const ScmlTransform& transform);
    static Bone BoneAt(const ScmlTransform& transform);

    const ScmlProject* project_ = nullptr;
    ShownFiles shown_;
    int depth_ = 0;  // of entities in entities
    std::vector<Bone> bones_;
};

}  // namespace Engine
