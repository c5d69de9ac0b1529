#include "engine/draw/RendererGroup.h"

#include <algorithm>
#include <bit>

#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ENGINE_COMPONENT(SortingGroup);

namespace {

// Turns a number's order into that of unsigned whole numbers.
std::uint64_t Ordered(int number) { return static_cast<std::uint32_t>(number) ^ 0x80000000u; }
std::uint64_t Ordered(float number) {
    const auto bits = std::bit_cast<std::uint32_t>(number + 0.0f);  // there is but one zero
    return bits >> 31 ? ~bits : bits | 0x80000000u;
}

}  // namespace

RendererList& RendererList::World() {
    static RendererList world;
    return world;
}

void RendererList::Add(Renderer& renderer) {
    renderer.list_ = this;
    renderer.slot_ = static_cast<int>(members_.size());
    members_.push_back(&renderer);
    TreeChanged();
}

void RendererList::Remove(Renderer& renderer) {
    Renderer* last = members_.back();
    members_[renderer.slot_] = last;
    last->slot_ = renderer.slot_;
    members_.pop_back();
    renderer.list_ = nullptr;
    TreeChanged();
}

RendererList::Place RendererList::PlaceOf(Renderer& renderer) {
    const float z = renderer.Object().LocalToWorld()[3].z;
    return {Ordered(renderer.sortingLayer_) << 32 | Ordered(renderer.sortingOrder_), Ordered(-z) << 32 | renderer.age_,
            &renderer};
}

void RendererList::DrawSorted(Painter& painter) {
    places_.clear();
    for (Renderer* renderer : members_) {
        if (renderer->isGroup_ || painter.Layers().Has(renderer->Object().Layer()))
            places_.push_back(PlaceOf(*renderer));
    }
    std::sort(places_.begin(), places_.end(), [](const Place& a, const Place& b) {
        return a.layerAndOrder != b.layerAndOrder ? a.layerAndOrder < b.layerAndOrder : a.zAndAge < b.zAndAge;
    });
    for (const Place& place : places_) Guarded([&] { place.renderer->Draw(painter); });
}

void RendererList::DrawAsInTree(Painter& painter, const SceneObject& top) {
    if (!treeOrderKnown_) {
        inTreeOrder_.clear();
        CollectBelow(top);
        treeOrderKnown_ = true;
    }
    for (Renderer* renderer : inTreeOrder_) Guarded([&] { renderer->Draw(painter); });
}

void RendererList::CollectBelow(const SceneObject& object) {
    if (!object.IsActive()) return;
    for (auto& component : object.Components()) {
        auto* renderer = dynamic_cast<Renderer*>(component.get());
        if (!renderer || renderer->list_ != this) continue;
        inTreeOrder_.push_back(renderer);
        if (renderer->isGroup_) return;  // and it holds all that is left here
    }
    for (auto& child : object.Children()) CollectBelow(*child);
}

void TreeGroup::Draw(Painter& painter) {
    const LayerMask layers = painter.Layers();
    if (!layers.Has(Object().Layer())) return;
    painter.SetLayers({});
    members_.DrawAsInTree(painter, Object());
    painter.SetLayers(layers);
}

void RendererGroup::BaseOnEnable() {
    JoinList();
    RegroupBelow();
}

void RendererGroup::BaseOnDisable() {
    LeaveList();
    if (Object().IsActive()) RegroupBelow();  // otherwise they are all about to leave
}

void RendererGroup::RegroupBelow() {
    for (Renderer* renderer : Object().GetAllInChildren<Renderer>()) {
        if (renderer != this && renderer->IsActiveAndEnabled()) renderer->JoinList();
    }
}

}  // namespace Engine
