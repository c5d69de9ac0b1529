#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Rect.h"
#include "engine/draw/LayerMask.h"
#include "engine/scene/Component.h"

namespace Engine {

class Material;
class Painter;
class RendererList;

// Asks what a touch hits.
struct HitQuery {
    Vec2 point;  // in world space
    LayerMask layers;
    bool nearControls = false;  // whether a point beside a small control hits it, too
};

// Asks what hides everything behind it.
struct CoverQuery {
    Rect area;  // visible part of the world
    LayerMask layers;
};

// Base class of components that draw something. Renderers are sorted by sorting layer, sorting order, z (smaller is
// nearer) and age. A RendererGroup on a parent can sort them differently.
class Renderer : public Component {
public:
    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // Null for the default material.
    const std::shared_ptr<Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }

    // Adds triangles to the painter. Called in each frame by each camera that draws the object's layer, and by Bounds.
    // Must not change the scene.
    virtual void Draw(Painter& painter) = 0;

    // Bounding rectangle of what it draws now, in world space.
    Rect Bounds();

    // Hit test for touches: returns the object at a point, or null to let the touch pass through.
    virtual SceneObject* HitTest(const HitQuery&) { return nullptr; }

    // Returns the frontmost renderer that covers the whole area with opaque pixels, or null: this one, or one in this
    // group. What is behind it isn't drawn.
    virtual Renderer* FindCover(const CoverQuery&) { return nullptr; }

    void Fields(FieldReader& f) override;

protected:
    Renderer();

private:
    friend class RendererGroup;
    friend class RendererList;

    void BaseOnEnable() override { JoinGroup(); }
    void BaseOnDisable() override { LeaveGroup(); }
    void BaseOnMoved() override { JoinGroup(); }
    void JoinGroup();
    void LeaveGroup();
    RendererList& FindList() const;
    bool IsVisible(LayerMask layers) const;

    int sortingLayer_ = 0;
    int sortingOrder_ = 0;
    std::shared_ptr<Material> material_;

    RendererList* list_ = nullptr;  // the list in which it is sorted; null while disabled
    int index_ = -1;                // in that list
    std::uint32_t age_;             // number of renderers created before it
    bool isGroup_ = false;
};

}  // namespace Engine
