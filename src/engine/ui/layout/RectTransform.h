#pragma once

#include <optional>

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

struct FieldData;

// Gives an object a rectangle, which holds on to its parent's. The anchors are two points of the parent's rectangle, as
// fractions from its lower left; where they are apart, the rectangle stretches with its parent. Everything here takes
// effect at once: whoever reads on the next line reads what is right.
//
// An object without a rectangle passes on its parent's to its children. What has none above it holds on to the canvas.
class RectTransform final : public Component {
public:
    const Vec2& AnchorMin() const { return anchorMin_; }
    const Vec2& AnchorMax() const { return anchorMax_; }
    void SetAnchors(const Vec2& min, const Vec2& max);
    // The point of the rectangle where the object itself is, as a fraction from the lower left. It turns and grows
    // around it.
    const Vec2& Pivot() const { return pivot_; }
    void SetPivot(const Vec2& pivot);
    // Of the pivot, from the place between the anchors that corresponds to it.
    const Vec2& AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(const Vec2& position);
    // How much larger the rectangle is than the one that the anchors span.
    const Vec2& SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(const Vec2& size);
    // Of the corners from the anchors.
    Vec2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vec2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2(1) - pivot_); }
    void SetOffsets(const Vec2& min, const Vec2& max);

    // In the object's own space, where the pivot is (0, 0).
    const Engine::Rect& Rect() const;
    Vec2 Size() const { return Rect().Size(); }
    void SetSize(const Vec2& size);  // with the anchors as they are

    // The part of the world that it lies in, and whether a point of the world is in it.
    Engine::Rect InWorld() const;
    bool Covers(const Vec2& point) const;

    // --- For layouts, which don't count these as changes

    // The size that it was told to have, whatever a layout has made of it; none if it stretches with its parent.
    std::optional<float> OwnSize(int axis) const;
    // Stands so far from the left or from the top of its parent, whatever its anchors said. It is anchored to the upper
    // left corner from then on.
    void PutAt(int axis, float start, float size);
    void SetLength(int axis, float length);

    // The canvas has another shape, which matters to all below this root.
    static void CanvasChanged(SceneObject& root);

    void Fields(FieldReader& f) override;

private:
    friend class Layout;
    friend class SceneObject;
    // Finds the rectangle anew, when that of the parent is known. Gives the object's place in its parent.
    Vec2 Follow();
    Engine::Rect AnchorSpan() const;
    void SizeChanged();

    Vec2 anchorMin_{0, 0}, anchorMax_{1, 1};
    Vec2 pivot_{0.5f, 0.5f};
    Vec2 anchoredPosition_{0, 0};
    Vec2 sizeDelta_{0, 0};
    bool isArranged_[2] = {false, false};  // a layout has set its size along this axis
    std::optional<float> ownSize_[2];      // the size that it had before
    Vec2 arrangedSize_{-1, -1};            // its size when layouts were last updated
    Engine::Rect rect_;
};

// An object that is named as a rectangle gets one, if it has none yet.
void ReadField(Ref<RectTransform>& rect, const FieldData& data);

}  // namespace Engine
