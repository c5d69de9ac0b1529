/*
 * Computes rectangles from anchors, pivot, position and size delta. Setters store values and
 * report the change; Rect then brings the rectangle up to date through the object's transform,
 * using the parent's rectangle from AnchorRect. Layouts write through PutAt and SetLength, which
 * remember or reset the own size and don't invalidate layouts, as that would queue another update
 * each time.
 */
#include "engine/ui/layout/RectTransform.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

ENGINE_COMPONENT(RectTransform);

void RectTransform::SetAnchors(const Vec2& min, const Vec2& max) {
    anchorMin_ = min;
    anchorMax_ = max;
    SizeChanged();
}

void RectTransform::SetPivot(const Vec2& pivot) {
    pivot_ = pivot;
    Object().TransformChanged();
}

void RectTransform::SetAnchoredPosition(const Vec2& position) {
    anchoredPosition_ = position;
    Object().TransformChanged();
}

void RectTransform::SetSizeDelta(const Vec2& size) {
    sizeDelta_ = size;
    SizeChanged();
}

void RectTransform::SetOffsets(const Vec2& min, const Vec2& max) {
    sizeDelta_ = max - min;
    // Offsets of -120 and -20 with pivot 0.5 give a size delta of 100 and a position of -70.
    anchoredPosition_ = min + sizeDelta_ * pivot_;
    SizeChanged();
}

const Rect& RectTransform::Rect() const {
    Object().LocalToWorld();  // updates rect_
    return rect_;
}

void RectTransform::SetSize(const Vec2& size) { SetSizeDelta(size - AnchorRect().Size()); }

void RectTransform::SetLength(int axis, float length) {
    // Comes before the early return, so that OwnSize no longer reports a size saved by PutAt, even
    // if the length stays the same.
    isArranged_[axis] = false;
    if (length == Size()[axis]) return;
    sizeDelta_[axis] = length - AnchorRect().Size()[axis];
    Object().TransformChanged();
}

std::optional<float> RectTransform::OwnSize(int axis) const {
    if (isArranged_[axis]) return ownSize_[axis];
    if (anchorMin_[axis] != anchorMax_[axis]) return {};
    return sizeDelta_[axis];
}

void RectTransform::PutAt(int axis, float start, float size) {
    // Has to run before the flag is set. If the axis is already arranged, OwnSize returns the
    // saved value, so repeated layouts never take their own result for the original size.
    ownSize_[axis] = OwnSize(axis);
    isArranged_[axis] = true;
    const Vec4 before{anchorMin_[axis], anchorMax_[axis], anchoredPosition_[axis], sizeDelta_[axis]};
    anchorMin_[axis] = anchorMax_[axis] = axis == 0 ? 0 : 1;
    // The upper anchor is 1 and y points up, so distances from the top are negative: start 10,
    // height 40 and pivot 0.5 give -20 - 10 = -30, a span from -50 to -10.
    anchoredPosition_[axis] = axis == 0 ? start + size * pivot_.x : size * (pivot_.y - 1) - start;
    sizeDelta_[axis] = size;
    const Vec4 now{anchorMin_[axis], anchorMax_[axis], anchoredPosition_[axis], size};
    // Layouts often put an item where it already is, which needs no new transform.
    if (now != before) Object().TransformChanged();
}

void RectTransform::CanvasChanged(SceneObject& root) { root.TransformChanged(); }

void RectTransform::SizeChanged() {
    // Values set from outside become the own size, on both axes.
    isArranged_[0] = isArranged_[1] = false;
    Object().TransformChanged();
    Layout::Invalidate(Object());
}

Rect RectTransform::WorldBounds() const {
    const Engine::Rect& rect = Rect();
    const Vec2 first = Object().ToWorld(Vec3(rect.min, 0));
    // Starts at a real corner, as an empty rectangle would wrongly include the origin. All corners
    // are needed because the object may be rotated.
    Engine::Rect bounds{first, first};
    for (const Vec2& corner : rect.Corners()) {
        const Vec2 point = Object().ToWorld(Vec3(corner, 0));
        bounds = bounds.Including(point);
    }
    return bounds;
}

bool RectTransform::ContainsPoint(const Vec2& point) const { return Rect().Contains(Object().ToLocal(Vec3(point, 0))); }

Rect RectTransform::AnchorRect() const {
    const SceneObject* parent = Object().Parent();
    while (parent && !parent->rect_) parent = parent->Parent();
    const Engine::Rect area = parent ? parent->rect_->Rect() : Canvas::Area();
    return {area.min + area.Size() * anchorMin_, area.min + area.Size() * anchorMax_};
}

Vec2 RectTransform::UpdateRect() {
    const Engine::Rect span = AnchorRect();
    const Vec2 size = span.Size() + sizeDelta_;
    // The pivot is the origin: a width of 100 with pivot 0.25 spans -25 to 75.
    rect_ = {-pivot_ * size, (Vec2(1) - pivot_) * size};
    // The anchored position counts from the point that lies at the pivot's fraction between the
    // anchors.
    return span.min + span.Size() * pivot_ + anchoredPosition_;
}

void RectTransform::Fields(FieldReader& f) {
    f("anchorMin", anchorMin_)("anchorMax", anchorMax_)("pivot", pivot_);
    f("anchoredPosition", anchoredPosition_)("sizeDelta", sizeDelta_);
}

void ReadField(Ref<RectTransform>& rect, const FieldData& data) { rect = &data.Object().EnsureRectTransform(); }

}  // namespace Engine
