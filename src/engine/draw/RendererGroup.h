#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Renderer.h"

namespace Engine {

// Renderers that are sorted among each other.
class RendererList {
public:
    // Those that belong to no group.
    static RendererList& World();

    void Add(Renderer& renderer);
    void Remove(Renderer& renderer);
    // Somebody's place in the tree has changed.
    void TreeChanged() { treeOrderKnown_ = false; }

    // By sorting layer, sorting order, z and age.
    void DrawSorted(Painter& painter);
    SceneObject* TouchedSorted(const Vec2& point, LayerMask layers);
    // As they stand in the tree below an object, parents behind their children.
    void DrawAsInTree(Painter& painter, const SceneObject& top);
    SceneObject* TouchedAsInTree(const Vec2& point, const SceneObject& top);

private:
    struct Member {
        Renderer* renderer;
        std::uint64_t layerAndOrder = 0, zAndAge = 0;  // its sort key, as of the last sorting

        friend bool operator<(const Member& a, const Member& b) {
            return a.layerAndOrder != b.layerAndOrder ? a.layerAndOrder < b.layerAndOrder : a.zAndAge < b.zAndAge;
        }
    };
    const std::vector<Member>& Sorted();
    const std::vector<Renderer*>& AsInTree(const SceneObject& top);
    void CollectBelow(const SceneObject& object);

    std::vector<Member> members_;  // stay sorted, but for what has changed since
    std::vector<Renderer*> inTreeOrder_;
    bool treeOrderKnown_ = false;
};

// Draws all the renderers of its object and below as one block, which stands among its neighbours as one renderer.
// Groups nest; of several on one object, each holds those that come after it.
class RendererGroup : public Renderer {
protected:
    RendererGroup() { isGroup_ = true; }

    RendererList members_;

private:
    friend class Renderer;
    void BaseOnEnable() override;
    void BaseOnDisable() override;
    void RegroupBelow();
};

// A block whose renderers are sorted as in the world.
class SortingGroup final : public RendererGroup {
public:
    void Draw(Painter& painter) override { members_.DrawSorted(painter); }
    SceneObject* TouchedAt(const Vec2& point, LayerMask layers) override {
        return members_.TouchedSorted(point, layers);
    }
};

// A block that is drawn as it stands in the tree, parents behind their children. Who sees its own layer sees all of it.
// Base of what clips, fades or shows a part of the UI as a whole.
class TreeGroup : public RendererGroup {
public:
    void Draw(Painter& painter) override;
    SceneObject* TouchedAt(const Vec2& point, LayerMask layers) override;
};

}  // namespace Engine
