#pragma once

#include <optional>

#include "engine/base/Rect.h"
#include "engine/base/Ref.h"
#include "engine/draw/Camera.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Base class of components that move a camera over a map with one finger, and zoom with two. The camera and the
// gestures are on the same object.
class BaseCameraController : public Engine::Component {
protected:
    using Vec2 = Engine::Vec2;

public:
    static constexpr float ZOOM_SPEED = 275;
    static constexpr float PAN_TO_POSITION_DURATION = 0.5f;

    // Whether the player can move the view.
    bool PanPinchEnabled() const { return panPinchEnabled_; }
    void SetPanPinchEnabled(bool enabled) { panPinchEnabled_ = enabled; }

    // Whether the view can be moved at the current zoom.
    virtual bool IsZoomable() const = 0;
    // One step of a drag or a pinch.
    virtual void HandlePanPinchGesture(const Engine::TransformGesture& gesture);
    virtual void CompletePanPinchGesture();

    // Moves the view so that it shows the point, but nothing beyond the edge.
    void PanCenterTo(const Vec2& point, bool animate);
    void PanCenterWithAnimate(const Vec2& point, bool clamp);

    void EnableTouch(bool enable);
    void CancelGestures();

    // Returns a point of the level for one of the screen, in pixels.
    Vec2 ScreenPointToLevelPoint(const Vec2& point) const;

    void OnCreate() override;

protected:
    // The area that the view has to stay in, and the larger one for the time of a gesture.
    struct Boundary {
        Engine::Rect area, gestureArea;
    };

    virtual void HandlePressGesture(Engine::Gesture& gesture) = 0;
    virtual void HandleTransformed(Engine::TransformGesture& gesture) = 0;
    virtual void HandleReleaseGesture(Engine::Gesture& gesture) = 0;
    virtual void HandleCancelledGesture(Engine::Gesture& gesture) = 0;

    Engine::Camera& Camera() const { return *camera_; }
    Vec2 Position() const;
    void SetPosition(const Vec2& position) const;
    // Half the height of the view, in world units.
    float ZoomSize() const { return camera_->Size(); }

    void ClampToBoundary() { SetPosition(ClampedTo(boundary_.area)); }
    // Lets the view leave the area during a gesture. It returns when the gesture ends.
    void ClampToGestureBoundary();

    Boundary boundary_;
    float minZoomSize_ = 0, maxZoomSize_ = 0;
    Engine::Ref<Engine::SceneObject> level_;  // whose space level points are in

private:
    Vec2 ClampedTo(const Engine::Rect& area) const;

    Engine::Ref<Engine::Camera> camera_;
    Engine::Ref<Engine::TransformGesture> transformGesture_;
    Engine::Ref<Engine::PressGesture> pressGesture_;
    Engine::Ref<Engine::ReleaseGesture> releaseGesture_;
    Engine::Tween moving_;
    std::optional<Vec2> returnPosition_;
    bool panPinchEnabled_ = true;
};

}  // namespace Qarn
