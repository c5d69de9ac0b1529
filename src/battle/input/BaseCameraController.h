#pragma once

#include <optional>

#include "engine/base/Rect.h"
#include "engine/base/Ref.h"
#include "engine/draw/Camera.h"
#include "engine/input/Gestures.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Base class of components that move a camera over a map with one finger, and zoom with two. The camera is on the same
// object, which gets all touches that hit nothing else. Derived classes are told of each finger, and decide whether it
// moves the view.
class BaseCameraController : public Engine::TouchTarget {
protected:
    using Vec2 = Engine::Vec2;

public:
    static constexpr float ZOOM_SPEED = 275;
    static constexpr float WHEEL_ZOOM_STEP = 24;  // in world units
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

    // Touches that are disabled while a finger is down are cancelled.
    void EnableTouch(bool enable);

    // Returns a point of the level for one of the screen, in pixels.
    Vec2 ScreenPointToLevelPoint(const Vec2& point) const;

    bool Shares(const Engine::TouchTarget&) const override { return true; }
    bool OnWheel(const Vec2& position, float steps) override;
    void OnCreate() override;

protected:
    // The area that the view has to stay in, and the larger one for the time of a gesture.
    struct Boundary {
        Engine::Rect area, gestureArea;
    };

    // Keeps what is shown at this point of the screen where it is.
    void Zoom(float size, const Vec2& screenPoint);
    virtual void HandleTransformed(Engine::TransformGesture& gesture) = 0;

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
    Engine::Tween moving_;                    // moves the view without the player

private:
    Vec2 ClampedTo(const Engine::Rect& area) const;

    Engine::Ref<Engine::Camera> camera_;
    std::optional<Vec2> returnPosition_;
    bool panPinchEnabled_ = true;
};

}  // namespace Qarn
