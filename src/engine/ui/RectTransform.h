#pragma once

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

// Gives an object a rectangle, which holds on to its parent's. The anchors are two points of the parent's rectangle, as
// fractions from its lower left; where they are apart, the rectangle stretches with its parent. Everything here takes
// effect at once: whoever reads on the next line reads what is right.
class RectTransform : public Component {
public:
    const Vec2& AnchorMin() const { return anchorMin_; }
    const Vec2& AnchorMax() const { return anchorMax_; }
    void SetAnchors(const Vec2& min, const Vec2& max);
    // The point of the rectangle where the object itself is, as a fraction from the lower left.
    const Vec2& Pivot() const { return pivot_; }
    void SetPivot(const Vec2& pivot);
    // Of the pivot, from the place between the anchors that corresponds to it.
    const Vec2& AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(const Vec2& position);
    // How much larger the rectangle is than the one that the anchors span.
    const Vec2& SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(const Vec2& size);
    // Of the corners from the anchors.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsetMin(const Vec2& offset);
    void SetOffsetMax(const Vec2& offset);

    // In the object's own space, where the pivot is (0, 0).
    Engine::Rect Rect() const;
    Vec2 Size() const { return Rect().Size(); }
    void SetSize(const Vec2& size);  // with the anchors as they are

    void Fields(FieldReader& f) override;

private:
    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f};
    Vec2 pivot_{0.5f, 0.5f};
    Vec2 anchoredPosition_{0, 0};
    Vec2 sizeDelta_{100, 100};
};

}  // namespace Engine
