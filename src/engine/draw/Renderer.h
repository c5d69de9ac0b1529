#pragma once

#include <memory>

#include "engine/base/Vectors.h"
#include "engine/draw/Material.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace Engine {

// Base of the components that draw. In the world they stand one before the other by sorting layer, sorting order, z
// (the smaller is nearer) and age; below a Canvas by their place in the tree, parents behind their children. A
// SortingGroup's subtree stands as one block among its neighbours; groups nest.
class Renderer : public Component {
public:
    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // None for the usual one.
    const std::shared_ptr<Material>& GetMaterial() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }

    // Called each frame by each camera that sees the object's layer.
    virtual void Draw(Painter& painter) = 0;

    void Fields(FieldReader& f) override;

private:
    int sortingLayer_ = 0;
    int sortingOrder_ = 0;
    std::shared_ptr<Material> material_;
};

}  // namespace Engine
