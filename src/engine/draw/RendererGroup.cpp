/*
 * Sorts, draws and hit-tests the renderers of a group or of the world. SortingGroup refreshes the
 * sort keys at each call, while TreeGroup uses a cached walk through the object tree, valid until
 * TreeChanged. Drawing goes from back to front; hit tests and the search for a cover go from front
 * to back and stop at the first result. Enabling a group, or disabling it on an active object,
 * makes the renderers below it look for their list again.
 */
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

// Maps numbers to unsigned integers in the same order.
std::uint64_t Ordered(int number) { return static_cast<std::uint32_t>(number) ^ 0x80000000u; }
std::uint64_t Ordered(float number) {
    // The bits of negative floats grow as the numbers fall, so they are inverted; the others get
    // the top bit to lie above them. -2, -1, 0 and 1 give 0x3FFFFFFF, 0x407FFFFF, 0x80000000 and
    // 0xBF800000.
    const auto bits = std::bit_cast<std::uint32_t>(number + 0.0f);  // turns -0 into 0
    return bits >> 31 ? ~bits : bits | 0x80000000u;
}

}  // namespace

RendererList& RendererList::World() { return RenderWorld::Instance().renderers; }

void RendererList::Add(Renderer& renderer) {
    renderer.list_ = this;
    renderer.index_ = static_cast<int>(members_.size());
    members_.push_back({&renderer});
    TreeChanged();
}

void RendererList::Remove(Renderer& renderer) {
    // The last member fills the gap, so nothing else has to move; the next call of Sorted restores
    // the order.
    members_[renderer.index_] = members_.back();
    members_[renderer.index_].renderer->index_ = renderer.index_;
    members_.pop_back();
    renderer.list_ = nullptr;
    // Also invalidates the cached tree order, which still holds a pointer to the renderer.
    TreeChanged();
}

const std::vector<RendererList::Member>& RendererList::Sorted() {
    bool isSorted = true;
    const Member* last = nullptr;
    for (Member& member : members_) {
        const Renderer& renderer = *member.renderer;
        const float z = renderer.Object().LocalToWorld()[3].z;
        member.layerAndOrder = Ordered(renderer.sortingLayer_) << 32 | Ordered(renderer.sortingOrder_);
        // Drawing goes upwards through the keys, so -z puts nearer renderers last: z = 1 comes
        // after z = 2. At equal z, the newer renderer is in front.
        member.zAndAge = Ordered(-z) << 32 | renderer.age_;
        if (last && member < *last) isSorted = false;
        last = &member;
    }
    if (!isSorted) {
        std::sort(members_.begin(), members_.end());
        // Remove finds members by this index, so it has to follow the sorting.
        for (std::size_t i = 0; i < members_.size(); ++i) members_[i].renderer->index_ = static_cast<int>(i);
    }
    return members_;
}

void RendererList::DrawSorted(Painter& painter) {
    const LayerMask layers = painter.Layers();
    for (const Member& member : Sorted()) {
        if (member.renderer->IsVisible(layers)) Draw(*member.renderer, painter);
    }
}

void RendererList::Draw(Renderer& renderer, Painter& painter) {
    // Renderers behind the cover are skipped. Once the cover is reached, it is cleared, so that
    // this renderer and the ones after it are drawn.
    if (painter.Cover() == &renderer) painter.SetCover(nullptr);
    // A group may contain the cover.
    if (!painter.Cover() || renderer.isGroup_) CatchAndReport([&] { renderer.Draw(painter); });
}

SceneObject* RendererList::HitTestSorted(const HitQuery& query) {
    for (const Member& member : Sorted() | std::views::reverse) {
        if (!member.renderer->IsVisible(query.layers)) continue;
        if (SceneObject* touched = member.renderer->HitTest(query)) return touched;
    }
    return nullptr;
}

Renderer* RendererList::FindCoverSorted(const CoverQuery& query) {
    for (const Member& member : Sorted() | std::views::reverse) {
        if (!member.renderer->IsVisible(query.layers)) continue;
        if (Renderer* cover = member.renderer->FindCover(query)) return cover;
    }
    return nullptr;
}

// The cache doesn't remember `top`, so a list must be used with the same one each time.
const std::vector<Renderer*>& RendererList::InTreeOrder(const SceneObject& top) {
    if (!treeOrderValid_) {
        inTreeOrder_.clear();
        CollectChildren(top);
        treeOrderValid_ = true;
    }
    return inTreeOrder_;
}

void RendererList::DrawInTreeOrder(Painter& painter, const SceneObject& top) {
    for (Renderer* renderer : InTreeOrder(top)) Draw(*renderer, painter);
}

SceneObject* RendererList::HitTestInTreeOrder(HitQuery query, const SceneObject& top) {
    // TreeGroup has already checked the layer of its own object, the one that counts here.
    query.layers = {};
    for (Renderer* renderer : InTreeOrder(top) | std::views::reverse) {
        if (SceneObject* touched = renderer->HitTest(query)) return touched;
    }
    return nullptr;
}

Renderer* RendererList::FindCoverInTreeOrder(CoverQuery query, const SceneObject& top) {
    query.layers = {};
    for (Renderer* renderer : InTreeOrder(top) | std::views::reverse) {
        if (Renderer* cover = renderer->FindCover(query)) return cover;
    }
    return nullptr;
}

void RendererList::CollectChildren(const SceneObject& object) {
    if (!object.IsActive()) return;
    for (auto& component : object.Components()) {
        auto* renderer = dynamic_cast<Renderer*>(component.get());
        if (!renderer || renderer->list_ != this) continue;
        inTreeOrder_.push_back(renderer);
        // The children are left out as well: they belong to this group or to one further down.
        if (renderer->isGroup_) return;  // it contains the remaining renderers of this object
    }
    for (auto& child : object.Children()) CollectChildren(*child);
}

void TreeGroup::Draw(Painter& painter) {
    const LayerMask layers = painter.Layers();
    if (!layers.Has(Object().Layer())) return;
    painter.SetLayers({});
    members_.DrawInTreeOrder(painter, Object());
    painter.SetLayers(layers);
}

SceneObject* TreeGroup::HitTest(const HitQuery& query) {
    return query.layers.Has(Object().Layer()) ? members_.HitTestInTreeOrder(query, Object()) : nullptr;
}

Renderer* TreeGroup::FindCover(const CoverQuery& query) {
    return query.layers.Has(Object().Layer()) ? members_.FindCoverInTreeOrder(query, Object()) : nullptr;
}

void RendererGroup::BaseOnEnable() {
    JoinGroup();
    RegroupChildren();
}

void RendererGroup::BaseOnDisable() {
    LeaveGroup();
    // By now FindList must see this group as disabled, or the children would join it again.
    if (Object().IsActive()) RegroupChildren();  // otherwise they are about to be disabled, too
}

void RendererGroup::RegroupChildren() {
    for (Renderer* renderer : Object().GetAllInChildren<Renderer>()) {
        if (renderer != this && renderer->IsActiveAndEnabled()) renderer->JoinGroup();
    }
}

}  // namespace Engine
