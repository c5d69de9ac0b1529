#pragma once

#include "engine/base/Event.h"
#include "engine/base/Rect.h"
#include "engine/input/Touch.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

// Scrolls content that is larger than the view. Released content slows down gradually; beyond its ends it moves less
// than the finger and springs back.
class ScrollView : public TouchTarget {
public:
    static constexpr bool NeedsRect = true;

    // Raised at most once per frame, if the content has moved or changed its size.
    Event<> Scrolled;

    RectTransform& Content() const { return *content_; }
    // The area in which the content is visible. Default: the view's own rectangle.
    RectTransform& Viewport() const;

    void SetHorizontal(bool scrolls) { scrolls_[0] = scrolls; }
    void SetVertical(bool scrolls) { scrolls_[1] = scrolls; }

    // Scroll position from 0 to 1: from left to right, and from bottom to top.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);
    // Whether a finger is moving the content.
    bool IsDragged() const { return dragging_ != nullptr; }

    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnCancel(Touch& touch) override { OnRelease(touch); }
    bool OnWheel(const Vec2& position, float steps) override;
    void OnLateUpdate(float dt) override;
    void Fields(FieldReader& f) override;

protected:
    virtual void OnDragBegin() {}
    // Called when the dragging finger has moved. Overrides can limit the movement or end the drag.
    virtual void OnDrag(Touch& touch);
    virtual void OnDragEnd() {}
    void EndDrag();

    // Distance that the content still has to move to its resting position, and to where nothing beyond its ends is
    // visible.
    virtual Vec2 OffsetToRest() const { return OffsetToBounds(); }
    Vec2 OffsetToBounds() const;
    // Rectangle of the content in the viewport's local space.
    Rect Area() const;
    void MoveContent(const Vec2& offset);

    Ref<RectTransform> content_;  // may be null
    Vec2 velocity_{0, 0};         // in units per second

private:
    void BaseOnEnable() override;
    void BaseOnDisable() override { EndDrag(); }
    Vec2 InViewport(const Vec2& pointOfContent) const;
    Vec2 ContentPosition() const;
    void MoveAlong(const Vec2& offset);
    void MeasureVelocity();
    bool IsDrag(const Touch& touch) const;
    static Vec2 BeginOfDrag(const Touch& touch);
    Vec2 PointOf(const Touch& touch, const Vec2& position) const;
    void MoveByInertia(float dt);

    Ref<RectTransform> viewport_;
    bool scrolls_[2] = {true, true};

    const Touch* dragging_ = nullptr;
    const Touch* dragged_ = nullptr;           // the last touch that has dragged; it can't drag again
    Vec2 dragStartPoint_, dragStartPosition_;  // positions of the finger and the content at the start of the drag
    Vec2 previousContentPosition_{0, 0};       // at the last call of MeasureVelocity
    Rect previousArea_;                        // of the content, in the last frame
};

}  // namespace Engine
