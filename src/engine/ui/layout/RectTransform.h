#pragma once

#include <optional>

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

struct FieldData;

// Gives an object a rectangle that is anchored to that of its parent. The anchors are two points of the parent's
// rectangle, from (0, 0) at the lower left to (1, 1); where they differ, the rectangle stretches with its parent. All
// changes take effect immediately.
//
// If the parent has no rectangle, that of the next one above is used, or the canvas if there is none.
class RectTransform final : public Component {
public:
    const Vec2& AnchorMin() const { return anchorMin_; }
    const Vec2& AnchorMax() const { return anchorMax_; }
    void SetAnchors(const Vec2& min, const Vec2& max);
    // The point of the rectangle that is the object's position, from (0, 0) at the lower left to (1, 1). The object is
    // rotated and scaled around it.
    const Vec2& Pivot() const { return pivot_; }
    void SetPivot(const Vec2& pivot);
    // Position of the pivot relative to the anchors.
    const Vec2& AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(const Vec2& position);
    // Size of the rectangle minus that of the area between the anchors.
    const Vec2& SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(const Vec2& size);
    // Distances of the lower left and upper right corners from the anchors.
    Vec2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vec2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2(1) - pivot_); }
    void SetOffsets(const Vec2& min, const Vec2& max);

    // The rectangle in local space, where the pivot is (0, 0).
    const Engine::Rect& Rect() const;
    Vec2 Size() const { return Rect().Size(); }
    void SetSize(const Vec2& size);  // keeps the anchors

    // Bounding rectangle in world space, and a test whether a point in world space is in the rectangle.
    Engine::Rect WorldBounds() const;
    bool ContainsPoint(const Vec2& point) const;

    // For layouts. These don't cause another layout update.

    // The size that was set before a layout changed it. None if it stretches with its parent.
    std::optional<float> OwnSize(int axis) const;
    // Sets distance from the left or top of the parent, and the size. Changes the anchors to the upper left corner.
    void PutAt(int axis, float start, float size);
    void SetLength(int axis, float length);

    // To be called for each root when the aspect ratio of the screen has changed.
    static void CanvasChanged(SceneObject& root);

    void Fields(FieldReader& f) override;

private:
    friend class Layout;
    friend class SceneObject;
    // Updates rect_ from the parent's rectangle, and returns the object's local position.
    Vec2 UpdateRect();
    Engine::Rect AnchorRect() const;
    void SizeChanged();

    Vec2 anchorMin_{0, 0}, anchorMax_{1, 1};
    Vec2 pivot_{0.5f, 0.5f};
    Vec2 anchoredPosition_{0, 0};
    Vec2 sizeDelta_{0, 0};
    bool isArranged_[2] = {false, false};  // whether a layout has set the size along this axis
    std::optional<float> ownSize_[2];      // the size before that
    Vec2 arrangedSize_{-1, -1};            // size at the last layout update
    Engine::Rect rect_;
};

// If the object has no RectTransform yet, it gets one.
void ReadField(Ref<RectTransform>& rect, const FieldData& data);

}  // namespace Engine
