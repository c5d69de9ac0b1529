#pragma once

#include "engine/base/Event.h"
#include "engine/base/Rect.h"
#include "engine/input/Touch.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

// A window on content that may be larger, and that a finger moves. When it is let go, the content glides on for a
// while; beyond its ends it gives way a little and comes back.
class ScrollView : public TouchTarget {
public:
    static constexpr bool NeedsRect = true;

    // Once a frame, if the content stands elsewhere or has another size than before.
    Event<> Scrolled;

    RectTransform& Content() const { return *content_; }
    // Where the content can be seen; its own rectangle, unless data names another.
    RectTransform& Viewport() const;

    bool IsHorizontal() const { return scrolls_[0]; }
    bool IsVertical() const { return scrolls_[1]; }
    void SetHorizontal(bool scrolls) { scrolls_[0] = scrolls; }
    void SetVertical(bool scrolls) { scrolls_[1] = scrolls; }

    // From 0 to 1: from the left end to the right, and from the lower end to the upper.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);

    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnLose(Touch& touch) override { OnRelease(touch); }
    void OnLateUpdate(float dt) override;
    void Fields(FieldReader& f) override;

protected:
    virtual void OnDragBegin() {}
    // The finger has moved. What overrides it can hold the content back, or end the drag.
    virtual void OnDrag(Touch& touch);
    virtual void OnDragEnd() {}
    void EndDrag();
    bool IsDragged() const { return dragging_ != nullptr; }

    // How far the content has to go until it can rest, and until nothing beyond its ends shows.
    virtual Vec2 OffsetToRest() const { return OffsetToBounds(); }
    Vec2 OffsetToBounds() const;
    // Where the content is, as the viewport sees it.
    Rect Area() const;
    void MoveContent(const Vec2& offset);

    Ref<RectTransform> content_;  // none if there is nothing to show, or if it was destroyed
    Vec2 velocity_{0, 0};         // in units a second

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
    void Glide(float dt);

    Ref<RectTransform> viewport_;
    bool scrolls_[2] = {true, true};

    const Touch* dragging_ = nullptr;
    const Touch* dragged_ = nullptr;      // the last that has dragged; it does so once
    Vec2 finger_, startContentPosition_;  // where the finger and the content were when the drag began
    Vec2 previousContentPosition_{0, 0};  // when the velocity was last measured
    Rect before_;                         // where the content was in the last frame
};

}  // namespace Engine
