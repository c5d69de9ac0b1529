#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Engine {

class Camera;
class Touch;

// Base of what feels the fingers that come down on its object or on something below it: buttons, scroll views,
// gestures. The innermost is told first.
class TouchTarget : public Component {
public:
    virtual void OnPress(Touch&) {}
    virtual void OnMove(Touch&) {}
    virtual void OnHold(Touch&) {}  // each frame while the finger is down
    virtual void OnRelease(Touch&) {}
    virtual void OnLose(Touch&) {}  // in place of OnRelease, if somebody else gets the touch, or nobody

    // Whether it goes on feeling a touch that another target has claimed.
    virtual bool Shares(const TouchTarget& /*claimer*/) const { return false; }
};

// A finger on the screen, from when it comes down until it is lifted.
class Touch final : public WeakTarget {
public:
    int Finger() const { return finger_; }
    // In pixels from the lower left of the screen.
    const Vec2& Position() const { return position_; }
    const Vec2& Start() const { return start_; }
    const Vec2& PreviousPosition() const { return previousPosition_; }  // where it was until its last move
    // How far it has been from its start, at most.
    float Travel() const { return travel_; }
    float Seconds() const;  // since it came down

    // What it came down on, if that is still there.
    SceneObject* Object() const { return object_.Get(); }
    // A point of the screen, as seen by the camera that shows the object.
    Vec2 InWorld(const Vec2& position) const;

    // A tap is for one target only: the first that asks when the finger comes down.
    bool IsTapFor(const TouchTarget& target);
    // The other targets lose it, unless they share. This is what tells a drag from a tap.
    void Claim(const TouchTarget& claimer);

private:
    friend class Touches;
    using Callback = void (TouchTarget::*)(Touch&);

    Touch(int finger, const Vec2& position);
    void ComeDownOn(SceneObject& object, Camera& camera, Component* layer);
    void MoveTo(const Vec2& position);
    void Tell(Callback callback);
    void TakeFrom(const Ref<TouchTarget>& target);

    int finger_;
    Vec2 position_, start_, previousPosition_;
    float travel_ = 0;
    double startTime_;
    Ref<SceneObject> object_;
    Ref<Camera> camera_;
    Ref<Component> layer_;  // whatever could switch it off
    std::vector<Ref<TouchTarget>> targets_;
    const TouchTarget* tapped_ = nullptr;
};

}  // namespace Engine
