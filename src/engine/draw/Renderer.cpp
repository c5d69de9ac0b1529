/*
 * Keeps each enabled renderer in the list of its nearest enabled group, or in the world list.
 * Enabling and moving lead to JoinGroup, which looks the list up again through FindList; disabling
 * leads to LeaveGroup. Bounds works without the lists, by drawing into a separate painter.
 */
#include "engine/draw/Renderer.h"

#include <ranges>

#include "engine/draw/Painter.h"
#include "engine/draw/RendererGroup.h"
#include "engine/draw/gpu/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

Renderer::Renderer() {
    static std::uint32_t made = 0;
    age_ = ++made;
}

void Renderer::Fields(FieldReader& f) {
    f("sortingLayer", sortingLayer_)("sortingOrder", sortingOrder_)("material", material_);
}

// The painter is shared by the calls of Bounds, so a Draw method must not call Bounds: the inner
// call would clear the outer one's vertices.
Rect Renderer::Bounds() {
    static Painter painter;
    painter.Clear();
    Draw(painter);
    const auto vertices = painter.Vertices();
    if (vertices.empty()) return {Vec2(Object().Position()), Vec2(Object().Position())};
    Rect bounds{vertices[0].position, vertices[0].position};
    for (const Vertex& vertex : vertices) bounds = bounds.Including(vertex.position);
    return bounds;
}

void Renderer::JoinGroup() {
    RendererList& list = FindList();
    if (&list == list_) {
        list.TreeChanged();
    } else {
        // Must come first, since Add overwrites the list and index that Remove needs.
        LeaveGroup();
        list.Add(*this);
    }
}

void Renderer::LeaveGroup() {
    if (list_) list_->Remove(*this);
}

// The list of the nearest enabled group: one on the same object before this component, or one on a parent.
RendererList& Renderer::FindList() const {
    // A group ignores the groups after it on its object, or two of them would contain each other.
    // Other renderers accept a group at any place there.
    bool canContain = !isGroup_;
    for (const SceneObject* object = &Object(); object; object = object->Parent()) {
        for (auto& component : object->Components() | std::views::reverse) {
            if (component.get() == this) {
                canContain = true;
                continue;
            }
            auto* group = canContain ? dynamic_cast<RendererGroup*>(component.get()) : nullptr;
            if (group && group->IsActiveAndEnabled()) return group->members_;
        }
    }
    return RendererList::World();
}

// A group checks its layer itself, if at all.
bool Renderer::IsVisible(LayerMask layers) const { return isGroup_ || layers.Has(Object().Layer()); }

}  // namespace Engine
