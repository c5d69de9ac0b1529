#include "engine/draw/RendererGroup.h"

#include <algorithm>
#include <bit>
#include <ranges>

#include "engine/base/Errors.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RenderWorld.h"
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

RendererList& RendererList::World() { return RenderWorld::Instance().renderers; }

void RendererList::Add(Renderer& renderer) {
    renderer.list_ = this;
    renderer.slot_ = static_cast<int>(members_.size());
    members_.push_back({&renderer});
    TreeChanged();
}

void RendererList::Remove(Renderer& renderer) {
    members_[renderer.slot_] = members_.back();
    members_[renderer.slot_].renderer->slot_ = renderer.slot_;
    members_.pop_back();
    renderer.list_ = nullptr;
    TreeChanged();
}

const std::vector<RendererList::Member>& RendererList::Sorted() {
    bool isSorted = true;
    const Member* last = nullptr;
    for (Member& member : members_) {
        const Renderer& renderer = *member.renderer;
        const float z = renderer.Object().LocalToWorld()[3].z;
        member.layerAndOrder = Ordered(renderer.sortingLayer_) << 32 | Ordered(renderer.sortingOrder_);
        member.zAndAge = Ordered(-z) << 32 | renderer.age_;
        if (last && member < *last) isSorted = false;
        last = &member;
    }
    if (!isSorted) {
        std::sort(members_.begin(), members_.end());
        for (std::size_t i = 0; i < members_.size(); ++i) members_[i].renderer->slot_ = static_cast<int>(i);
    }
    return members_;
}

void RendererList::DrawSorted(Painter& painter) {
    const LayerMask layers = painter.Layers();
    for (const Member& member : Sorted()) {
        if (member.renderer->IsSeen(layers)) CatchAndReport([&] { member.renderer->Draw(painter); });
    }
}

SceneObject* RendererList::TouchedSorted(const Vec2& point, LayerMask layers) {
    for (const Member& member : Sorted() | std::views::reverse) {
        if (!member.renderer->IsSeen(layers)) continue;
        if (SceneObject* touched = member.renderer->TouchedAt(point, layers)) return touched;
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
    for (Renderer* renderer : AsInTree(top)) CatchAndReport([&] { renderer->Draw(painter); });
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
