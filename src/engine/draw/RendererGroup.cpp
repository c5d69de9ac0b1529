#include "engine/draw/RendererGroup.h"

#include <algorithm>
#include <bit>
#include <ranges>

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

const std::vector<RendererList::Place>& RendererList::Sorted(LayerMask layers) {
    places_.clear();
    for (Renderer* renderer : members_) {
        if (renderer->isGroup_ || layers.Has(renderer->Object().Layer())) places_.push_back(PlaceOf(*renderer));
    }
    const auto isBefore = [](const Place& a, const Place& b) {
        return a.layerAndOrder != b.layerAndOrder ? a.layerAndOrder < b.layerAndOrder : a.zAndAge < b.zAndAge;
    };
    if (!std::is_sorted(places_.begin(), places_.end(), isBefore)) std::sort(places_.begin(), places_.end(), isBefore);
    if (places_.size() == members_.size()) KeepOrder();
    return places_;
}

// What is almost in order is sorted faster the next time.
void RendererList::KeepOrder() {
    for (std::size_t i = 0; i < members_.size(); ++i) {
        members_[i] = places_[i].renderer;
        members_[i]->slot_ = static_cast<int>(i);
    }
}

void RendererList::DrawSorted(Painter& painter) {
    for (const Place& place : Sorted(painter.Layers())) Guarded([&] { place.renderer->Draw(painter); });
}

SceneObject* RendererList::TouchedSorted(const Vec2& point, LayerMask layers) {
    for (const Place& place : Sorted(layers) | std::views::reverse) {
        if (SceneObject* touched = place.renderer->TouchedAt(point, layers)) return touched;
    }
    return nullptr;
}

const std::vector<Renderer*>& RendererList::AsInTree(const SceneObject& top) {
    if (!treeOrderKnown_) {
        inTreeOrder_.clear();
        CollectBelow(top);
        treeOrderKnown_ = true;
    }
    return inTreeOrder_;
}

void RendererList::DrawAsInTree(Painter& painter, const SceneObject& top) {
    for (Renderer* renderer : AsInTree(top)) Guarded([&] { renderer->Draw(painter); });
}

SceneObject* RendererList::TouchedAsInTree(const Vec2& point, const SceneObject& top) {
    for (Renderer* renderer : AsInTree(top) | std::views::reverse) {
        if (SceneObject* touched = renderer->TouchedAt(point, {})) return touched;
    }
    return nullptr;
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

SceneObject* TreeGroup::TouchedAt(const Vec2& point, LayerMask layers) {
    return layers.Has(Object().Layer()) ? members_.TouchedAsInTree(point, Object()) : nullptr;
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
