#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Engine {

class Camera;
class Touch;

// Base class of components that react to touches on their object or its children: buttons, scroll views, gestures.
// Components on the innermost object are called first.
class TouchTarget : public Component {
public:
    virtual void OnPress(Touch&) {}
    virtual void OnMove(Touch&) {}
    virtual void OnHold(Touch&) {}  // each frame while the finger is down
    virtual void OnRelease(Touch&) {}
    virtual void OnCancel(Touch&) {}  // instead of OnRelease, if the touch is cancelled or another target claims it
    // The wheel of the mouse was turned above the object; away from the player is positive. Returns false to leave it
    // to the next target.
    virtual bool OnWheel(const Vec2& /*position*/, float /*steps*/) { return false; }

    // Whether it still gets a touch that another target has claimed.
    virtual bool Shares(const TouchTarget& /*claimer*/) const { return false; }
};

// A finger on the screen, from when it comes down until it is lifted.
class Touch final : public WeakTarget {
public:
    int Finger() const { return finger_; }
    // Positions in pixels from the lower left of the screen.
    const Vec2& Position() const { return position_; }
    const Vec2& Start() const { return start_; }
    const Vec2& PreviousPosition() const { return previousPosition_; }  // before the last move
    // The largest distance from the start so far, in pixels.
    float Travel() const { return travel_; }
    float Seconds() const;  // since it came down

    // The touched object; null if it was destroyed.
    SceneObject* Object() const { return object_.Get(); }
    // Converts a screen position to world space, for the camera that shows the touched object.
    Vec2 InWorld(const Vec2& position) const;

    // Whether this target gets the tap. Only the first target that asks gets it; to be called in OnPress.
    bool IsTapFor(const TouchTarget& target);
    // Cancels the touch for all other targets that don't share it. A scroll view does this when a drag starts.
    void Claim(const TouchTarget& claimer);

private:
    friend class Touches;
    using Callback = void (TouchTarget::*)(Touch&);

    Touch(int finger, const Vec2& position, float secondsAgo);
    void SetObject(SceneObject& object, Camera& camera, Component* layer);
    void MoveTo(const Vec2& position);
    void Notify(Callback callback);
    void CancelFor(const Ref<TouchTarget>& target);

    int finger_;
    Vec2 position_, start_, previousPosition_;
    float travel_ = 0;
    double startTime_;
    Ref<SceneObject> object_;
    Ref<Camera> camera_;
    Ref<Component> layer_;  // the TouchLayer; cancels the touch if it is disabled
    std::vector<Ref<TouchTarget>> targets_;
    const TouchTarget* tapped_ = nullptr;  // the target that gets the tap
};

}  // namespace Engine
