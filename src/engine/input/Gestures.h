#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/input/Touches.h"

namespace Engine {

// Base class of components that recognise gestures on their object: a card, the battlefield, a map.
class Gesture : public TouchTarget {
public:
    // Position of the last finger, or the centre of several, in pixels from the lower left of the screen.
    const Vec2& ScreenPosition() const { return screenPosition_; }
    // The same in world space, for the camera that shows the touched object.
    const Vec2& WorldPosition() const { return worldPosition_; }

    // Ignores the fingers that are down now.
    void Cancel() { fingers_.clear(); }
    // Lets both gestures use the same touch; neither cancels it for the other.
    void AddFriend(Gesture& other);
    bool Shares(const TouchTarget& claimer) const override;

    void OnPress(Touch& touch) override;
    void OnDisable() override { Cancel(); }

protected:
    struct Finger {
        Touch* touch;
        Vec2 lastPosition;  // at the last event of the gesture
    };
    bool HasFinger(const Touch& touch) const;
    // False if the gesture doesn't use this touch.
    bool RemoveFinger(const Touch& touch);

    void SetPosition(const Touch& touch, const Vec2& screenPosition);

    std::vector<Finger> fingers_;

private:
    Vec2 screenPosition_{0, 0}, worldPosition_{0, 0};
    std::vector<Ref<const TouchTarget>> friends_;
};

// Base class of gestures with one finger that stays in place.
class StillGesture : public Gesture {
public:
    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override { RemoveFinger(touch); }
    void OnCancel(Touch& touch) override { RemoveFinger(touch); }

protected:
    static bool IsStill(const Touch& touch);
};

// Recognises a tap.
class TapGesture final : public StillGesture {
public:
    Event<Gesture&> Tapped;

    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override;
};

// Recognises a long press. It cancels the touch for other targets, so that no tap or drag follows.
class LongPressGesture final : public StillGesture {
public:
    static constexpr float Duration = 0.5f;  // in seconds

    Event<Gesture&> LongPressed;

    void OnHold(Touch& touch) override;
};

// Recognises when the first finger comes down.
class PressGesture final : public Gesture {
public:
    Event<Gesture&> Pressed;

    bool Shares(const TouchTarget&) const override { return true; }
    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override { RemoveFinger(touch); }
    void OnCancel(Touch& touch) override { RemoveFinger(touch); }
};

// Recognises when the last finger is lifted.
class ReleaseGesture final : public Gesture {
public:
    Event<Gesture&> Released;
    // Raised instead of Released if the touch was cancelled, for example because the app was paused. A dragged object
    // shouldn't be dropped then.
    Event<Gesture&> Cancelled;

    bool Shares(const TouchTarget&) const override { return true; }
    void OnRelease(Touch& touch) override;
    void OnCancel(Touch& touch) override;
};

// Recognises drags with one finger, and pinches with several. It shares touches with scroll views, so that a card can
// be dragged out of a list. Only a long press cancels it.
class TransformGesture final : public Gesture {
public:
    Event<TransformGesture&> Transformed;
    Event<TransformGesture&> Completed;  // when the last finger is lifted
    // Raised instead of Completed if the touch was cancelled or this object was hidden. A dragged object then goes
    // back.
    Event<TransformGesture&> Cancelled;

    // Changes since the last event: movement in pixels, and the factor by which the fingers have moved apart.
    const Vec2& DeltaPosition() const { return deltaPosition_; }
    float DeltaScale() const { return deltaScale_; }
    int FingerCount() const { return static_cast<int>(fingers_.size()); }

    bool Shares(const TouchTarget& claimer) const override;
    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnCancel(Touch& touch) override;
    void OnDisable() override;

private:
    void UpdateLastPositions();

    Vec2 deltaPosition_{0, 0};
    float deltaScale_ = 1;
    bool started_ = false;
};

}  // namespace Engine
