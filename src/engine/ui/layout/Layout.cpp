/*
 * Brings layouts up to date in two steps. Invalidate and WatchSize only record objects in the
 * queue; Update then marks the affected layouts as dirty, finds the topmost object of each
 * affected chain and arranges the tree below it. A tree is walked once for widths and once for
 * heights, parents before children, so that texts can measure their height from a final width.
 * Sizes flow up through Measure and SizeHintOf, and down through Put.
 */
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutQueue.h"
#include "engine/ui/layout/RectTransform.h"
#include "engine/ui/layout/SizeToContent.h"

namespace Engine {

namespace {

Layout* LayoutOf(const SceneObject& object) {
    auto* layout = object.Get<Layout>();
    return layout && layout->IsEnabled() ? layout : nullptr;
}

bool FitsContent(const SceneObject& object, int axis) {
    auto* fitting = object.Get<SizeToContent>();
    return fitting && fitting->Fits(axis);
}

bool IsItem(const SceneObject& child) {
    auto* element = child.Get<LayoutElement>();
    return child.IsActiveSelf() && !child.IsDestroyed() && !(element && element->IgnoresLayout());
}

}  // namespace

void Layout::WatchSize(SceneObject& object) {
    Queue::Instance().watched.push_back(&object);
    Invalidate(object);
}

void Layout::EndWatchSize(SceneObject& object) {
    auto& watched = Queue::Instance().watched;
    // Removes a single entry, because an object may be watched several times. Each call needs an
    // earlier WatchSize: erase must not get the end iterator.
    watched.erase(std::find(watched.begin(), watched.end(), &object));
}

void Layout::SetAlignment(const Alignment& alignment) {
    alignment_ = alignment;
    Invalidate(Object());
}

void Layout::Fields(FieldReader& f) { f("padding", padding_)("align", alignment_); }

void Layout::Invalidate(SceneObject& object) {
    if (object.IsActive()) Queue::Instance().changed.push_back(&object);
}

void Layout::MarkDirty() {
    dirty_ = true;
    measured_[0].reset();
    measured_[1].reset();
}

// Marks the layouts that depend on the size of an object as dirty, and returns the topmost one. Null if there is none.
SceneObject* Layout::MarkDirtyUpwards(SceneObject& object) {
    SceneObject* top = nullptr;
    for (SceneObject* parent = &object; parent; parent = parent->Parent()) {
        Layout* layout = LayoutOf(*parent);
        if (layout) layout->MarkDirty();
        if (layout || FitsContent(*parent, 0) || FitsContent(*parent, 1)) {
            // The climb goes on while each parent is a layout or fits its content, since only then
            // can a size change spread further. The object itself may be neither, such as a label
            // in a row.
            top = parent;
        } else if (parent != &object) {
            break;
        }
    }
    return top;
}

void Layout::Queue::Update() {
    for (SceneObject* object : watched) {
        // Compares with the size recorded by ArrangeTree, which catches changes that were made
        // without a call to Invalidate.
        if (object->HasRectTransform() && object->GetRectTransform().Size() != object->GetRectTransform().arrangedSize_)
            changed.push_back(object);
    }
    std::vector<SceneObject*> tops;
    for (const Ref<SceneObject>& object : changed) {
        // The reference is null if the object was destroyed after it was queued.
        SceneObject* top = object ? MarkDirtyUpwards(*object) : nullptr;
        if (top && std::find(tops.begin(), tops.end(), top) == tops.end()) tops.push_back(top);
    }
    // Cleared before arranging, so that whatever is invalidated meanwhile stays queued for the
    // next update.
    changed.clear();
    for (SceneObject* top : tops) CatchAndReport([&] { ArrangeTree(*top); });
}

void Layout::ArrangeNow(SceneObject& object) {
    for (Layout* layout : object.GetAllInChildren<Layout>(Search::All)) layout->MarkDirty();
    ArrangeTree(object);
}

void Layout::ArrangeTree(SceneObject& object) {
    for (int axis : {0, 1}) ArrangeTree(object, axis, false);
}

// `isItem` is true for an object whose size was set by its parent's layout.
void Layout::ArrangeTree(SceneObject& object, int axis, bool isItem) {
    // An item is left alone here, because its parent's layout has already used its content size
    // and may have decided on another.
    if (!isItem && FitsContent(object, axis))
        object.GetRectTransform().SetLength(axis, SizeHintOf(object, axis).preferred);
    bool resized = false;
    if (object.HasRectTransform()) {
        const float length = object.GetRectTransform().Size()[axis];
        // Stores the new size and compares it with the old one in one step. Without the store,
        // Update would queue a watched object in every frame.
        resized = std::exchange(object.GetRectTransform().arrangedSize_[axis], length) != length;
    }
    Layout* layout = LayoutOf(object);
    if (layout) {
        // Also skips everything below. A changed layout further down has either marked this one as
        // dirty or is arranged from a top of its own.
        if (!layout->dirty_ && !resized) return;
        layout->Arrange(axis);
        // After the widths the layout stays dirty, so the second pass can't skip it even if its
        // height is unchanged. That pass clears the flag.
        layout->dirty_ = axis == 0;  // heights may depend on widths
        // A height that was cached earlier may belong to the old width, for example with wrapped
        // text.
        if (axis == 0) layout->measured_[1].reset();
    }
    for (auto& child : object.Children()) {
        if (child->IsActiveSelf()) ArrangeTree(*child, axis, layout && IsItem(*child));
    }
}

SizeHint Layout::Measure(int axis) {
    if (!measured_[axis]) measured_[axis] = MeasureItems(axis);
    return *measured_[axis];
}

std::vector<SceneObject*> Layout::Items() const {
    std::vector<SceneObject*> items;
    for (auto& child : Object().Children()) {
        if (IsItem(*child)) items.push_back(child.get());
    }
    return items;
}

bool Layout::Stretches(SceneObject& item, int axis) {
    auto* element = item.Get<LayoutElement>();
    return !item.EnsureRectTransform().OwnSize(axis) && !FitsContent(item, axis) &&
           !(element && element->HasSize(axis));
}

SizeHint Layout::SizeHintOf(SceneObject& item, int axis) {
    auto* element = item.Get<LayoutElement>();
    const std::optional<float> ownSize = item.EnsureRectTransform().OwnSize(axis);
    SizeHint hint;
    // Without a size of its own, or if it fits its content, the item wants the largest value that
    // any of its enabled measurable components reports.
    if (FitsContent(item, axis) || !ownSize) {
        for (auto& component : item.Components()) {
            auto* measured = Detail::As<Measurable>(component.get());
            if (!measured || !component->IsEnabled()) continue;
            const SizeHint other = measured->Measure(axis);
            hint = {std::max(hint.min, other.min), std::max(hint.preferred, other.preferred),
                    std::max(hint.stretch, other.stretch)};
        }
    } else if (!element || !element->HasSize(axis)) {
        hint.min = hint.preferred = *ownSize;
    }
    return element ? element->Apply(hint, axis) : hint;
}

float Layout::AvailableSize(int axis) const { return Object().GetRectTransform().Size()[axis] - padding_.Sum()[axis]; }

void Layout::Put(SceneObject& item, int axis, float start, float size) const {
    // The start on axis 1 is measured from the top, and as y points up, the padding there is the
    // upper one, max.y.
    item.EnsureRectTransform().PutAt(axis, start + (axis == 0 ? padding_.min.x : padding_.max.y), size);
}

}  // namespace Engine
