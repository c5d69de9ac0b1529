#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Renderer.h"

namespace Engine {

// Renderers that are sorted together: those of a group, or those without one.
class RendererList {
public:
    // The renderers that aren't in any group.
    static RendererList& World();

    void Add(Renderer& renderer);
    void Remove(Renderer& renderer);
    // To be called when a renderer's position in the object tree has changed.
    void TreeChanged() { treeOrderValid_ = false; }

    // Sorted by sorting layer, sorting order, z and age.
    void DrawSorted(Painter& painter);
    SceneObject* HitTestSorted(const HitQuery& query);
    Renderer* FindCoverSorted(const CoverQuery& query);
    // In the order of the object tree below `top`: parents behind their children.
    void DrawInTreeOrder(Painter& painter, const SceneObject& top);
    SceneObject* HitTestInTreeOrder(HitQuery query, const SceneObject& top);
    Renderer* FindCoverInTreeOrder(CoverQuery query, const SceneObject& top);

private:
    struct Member {
        Renderer* renderer;
        std::uint64_t layerAndOrder = 0, zAndAge = 0;  // sort key, updated by Sorted

        friend bool operator<(const Member& a, const Member& b) {
            return a.layerAndOrder != b.layerAndOrder ? a.layerAndOrder < b.layerAndOrder : a.zAndAge < b.zAndAge;
        }
    };
    const std::vector<Member>& Sorted();
    const std::vector<Renderer*>& InTreeOrder(const SceneObject& top);
    void CollectChildren(const SceneObject& object);
    static void Draw(Renderer& renderer, Painter& painter);

    std::vector<Member> members_;  // in the order of the last sorting
    std::vector<Renderer*> inTreeOrder_;
    bool treeOrderValid_ = false;
};

// Groups the renderers of its object and its children, so that other renderers are drawn before or after all of them.
// Groups can be nested. If an object has several groups, each contains the ones after it.
class RendererGroup : public Renderer {
protected:
    RendererGroup() { isGroup_ = true; }

    RendererList members_;

private:
    friend class Renderer;
    void BaseOnEnable() override;
    void BaseOnDisable() override;
    void RegroupChildren();
};

// A group that sorts its renderers in the default way.
class SortingGroup final : public RendererGroup {
public:
    void Draw(Painter& painter) override { members_.DrawSorted(painter); }
    SceneObject* HitTest(const HitQuery& query) override { return members_.HitTestSorted(query); }
    Renderer* FindCover(const CoverQuery& query) override { return members_.FindCoverSorted(query); }
};

// A group that draws its renderers in the order of the object tree, parents behind their children. Only the layer of
// its own object counts for cameras. Base class of canvases and other components that clip or fade a part of the UI.
class TreeGroup : public RendererGroup {
public:
    void Draw(Painter& painter) override;
    SceneObject* HitTest(const HitQuery& query) override;
    Renderer* FindCover(const CoverQuery& query) override;
};

}  // namespace Engine
