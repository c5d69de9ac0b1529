#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "engine/animation/ScmlProject.h"

namespace Engine {

struct ScmlSprite {
    int file = 0;
    ScmlPlace place;
    Vec2 pivot{0, 0};  // a fraction of the drawing's size, from the lower left
};

struct ScmlObject {
    const ScmlTimeline* timeline = nullptr;
    ScmlPlace place;
    Vec2 pivot{0, 0};
};

// A figure at one moment of an animation, as seen from its origin. It keeps its memory from one moment to the next.
class ScmlPose {
public:
    // For each file the one that is shown in its place, or -1; empty if all show themselves.
    using ShownFiles = std::span<const int>;

    // The time goes from 0 to the animation's length.
    void Take(const ScmlProject& project, const ScmlAnimation& animation, float time, ShownFiles shown = {});

    std::vector<ScmlSprite> sprites;  // what is drawn first stands first
    std::vector<ScmlObject> points;
    std::vector<ScmlObject> boxes;

private:
    struct Bone {
        ScmlPlace place;
        Vec2 right{1, 0};  // where its own right points

        Vec2 Turn(const Vec2& way) const {
            return {right.x * way.x - right.y * way.y, right.y * way.x + right.x * way.y};
        }
    };

    // What an animation looks like on a bone. Its own bones lie behind those that are there.
    void Add(const ScmlAnimation& animation, float time, const Bone& origin);
    void AddObject(const ScmlAnimation& animation, const ScmlReference& reference, float time, const Bone& parent);
    static ScmlPlace Within(const Bone& bone, const ScmlPlace& place);
    static Bone BoneAt(const ScmlPlace& place);

    const ScmlProject* project_ = nullptr;
    ShownFiles shown_;
    int depth_ = 0;  // of entities in entities
    std::vector<Bone> bones_;
};

}  // namespace Engine
