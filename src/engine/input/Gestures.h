#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/input/Touches.h"

namespace Engine {

// Base of the components that tell what fingers do on their object: a card, the battlefield, a map.
class Gesture : public TouchTarget {
public:
    // Of the finger that it was about last, or the middle of several; in pixels from the lower left of the screen.
    const Vec2& ScreenPosition() const { return screenPosition_; }

    // Takes no more notice of the fingers that are down.
    void Cancel() { fingers_.clear(); }
    // Neither of them takes a touch from the other.
    void AddFriend(Gesture& other);
    bool Shares(const TouchTarget& claimer) const override;

    void OnPress(Touch& touch) override;
    void OnDisable() override { Cancel(); }

protected:
    struct Finger {
        Touch* touch;
        Vec2 seen;  // where it was when the gesture last told of it
    };
    bool Follows(const Touch& touch) const;
    // False if it didn't follow this one.
    bool Forget(const Touch& touch);

    std::vector<Finger> fingers_;
    Vec2 screenPosition_{0, 0};

private:
    std::vector<Ref<const TouchTarget>> friends_;
};

// Base of those that want one finger which doesn't move away.
class StillGesture : public Gesture {
public:
    // How far the finger may be from its start; in centimetres.
    void SetDistanceLimit(float centimetres) { distanceLimit_ = centimetres; }

    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override { Forget(touch); }
    void OnLose(Touch& touch) override { Forget(touch); }

protected:
    bool IsStill(const Touch& touch) const;

private:
    float distanceLimit_ = Touches::MaxTapTravelCentimetres;
};

// It is lifted again.
class TapGesture final : public StillGesture {
public:
    Event<Gesture&> Tapped;

    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override;
};

// It stays for a while. That takes the touch from others, so that no tap and no drag follows.
class LongPressGesture final : public StillGesture {
public:
    static constexpr float Duration = 0.5f;

    Event<Gesture&> LongPressed;

    void OnHold(Touch& touch) override;
};

// The first finger comes down.
class PressGesture final : public Gesture {
public:
    Event<Gesture&> Pressed;

    bool Shares(const TouchTarget&) const override { return true; }
    void OnPress(Touch& touch) override;
    void OnRelease(Touch& touch) override { Forget(touch); }
    void OnLose(Touch& touch) override { Forget(touch); }
};

// The last finger is gone.
class ReleaseGesture final : public Gesture {
public:
    Event<Gesture&> Released;
    // In its place, if the player hasn't lifted it: the app was paused, or touches were switched off. What was being
    // dragged shouldn't be dropped then.
    Event<Gesture&> Lost;

    bool Shares(const TouchTarget&) const override { return true; }
    void OnRelease(Touch& touch) override;
    void OnLose(Touch& touch) override;
};

// One finger drags, or two or more also pinch. It shares its touches with scroll views, so that a card can be pulled
// out of a list; only a long press ends it.
class TransformGesture final : public Gesture {
public:
    Event<TransformGesture&> Transformed;
    Event<TransformGesture&> Completed;  // the last finger is gone

    // Since the last event: how far the fingers have moved, in pixels, and how many times as far apart they are.
    const Vec2& DeltaPosition() const { return deltaPosition_; }
    float DeltaScale() const { return deltaScale_; }
    int FingerCount() const { return static_cast<int>(fingers_.size()); }

    bool Shares(const TouchTarget& claimer) const override;
    void OnPress(Touch& touch) override;
    void OnMove(Touch& touch) override;
    void OnRelease(Touch& touch) override;
    void OnLose(Touch& touch) override { OnRelease(touch); }

private:
    void SeeAll();

    Vec2 deltaPosition_{0, 0};
    float deltaScale_ = 1;
    bool begun_ = false;
};

}  // namespace Engine
