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

// Base of the components that draw. They stand one before the other by sorting layer, sorting order, z (the smaller is
// nearer) and age. A RendererGroup above them can order them in another way.
class Renderer : public Component {
public:
    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // None for the usual one.
    const std::shared_ptr<Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }

    // Called each frame by each camera that sees the object's layer; without a display, only for its bounds. Must not
    // change what is in the scene.
    virtual void Draw(Painter& painter) = 0;

    // What it draws now lies in this rectangle of the world.
    Rect Bounds();

    // The object that a finger on a point of the world touches here. None lets it through to what is behind.
    virtual SceneObject* TouchedAt(const Vec2& /*point*/, LayerMask /*layers*/) { return nullptr; }

    void Fields(FieldReader& f) override;

protected:
    Renderer();

private:
    friend class RendererGroup;
    friend class RendererList;

    void BaseOnEnable() override { JoinList(); }
    void BaseOnDisable() override { LeaveList(); }
    void BaseOnMoved() override { JoinList(); }
    void JoinList();
    void LeaveList();
    RendererList& FindList() const;
    bool IsSeen(LayerMask layers) const;

    int sortingLayer_ = 0;
    int sortingOrder_ = 0;
    std::shared_ptr<Material> material_;

    RendererList* list_ = nullptr;  // of those that it is sorted among; only while enabled
    int slot_ = -1;                 // there
    std::uint32_t age_;
    bool isGroup_ = false;
};

}  // namespace Engine
