/*
 * Turns gestures and wheel steps into a position and size of the camera. Shifts are computed from
 * the world points under pixels, so they fit the current zoom. Input of the player kills moving_
 * first, or the tween would pull the view back. Drags and zooms aren't kept inside the area here:
 * a derived class fills boundary_ and the zoom limits, and clamps after a step.
 */
#include "battle/input/BaseCameraController.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace Qarn {

using Engine::Rect, Engine::Tween, Engine::Vec2, Engine::Vec3;

void BaseCameraController::OnCreate() {
    camera_ = &Object().Require<Engine::Camera>();
    Object().Require<Engine::TransformGesture>().Transformed.Add(
        this, [this](Engine::TransformGesture& gesture) { HandleTransformed(gesture); });
}

void BaseCameraController::HandlePanPinchGesture(const Engine::TransformGesture& gesture) {
    if (!panPinchEnabled_) return;
    moving_.Kill();
    // Fingers that spread by a tenth give a scale of 1.1, which lowers the size by 0.1 * 275 =
    // 27.5 units.
    if (gesture.FingerCount() == 2)
        Zoom(ZoomSize() - (gesture.DeltaScale() - 1) * ZOOM_SPEED, gesture.ScreenPosition());
    if (IsZoomable()) {
        // Goes against the finger: 10 pixels to the right move the camera left by as much world
        // space, so the map stays under the finger.
        SetPosition(Position() + camera_->ScreenToWorld({0, 0}) - camera_->ScreenToWorld(gesture.DeltaPosition()));
    }
}

void BaseCameraController::Zoom(float size, const Vec2& screenPoint) {
    // Has to be read before the size changes. Afterwards another world point is under the same
    // pixel, and the difference is the shift that brings this one back.
    const Vec2 point = camera_->ScreenToWorld(screenPoint);
    camera_->SetSize(std::clamp(size, minZoomSize_, maxZoomSize_));
    SetPosition(Position() + point - camera_->ScreenToWorld(screenPoint));
}

bool BaseCameraController::OnWheel(const Vec2& position, float steps) {
    if (!panPinchEnabled_) return false;
    moving_.Kill();
    Zoom(ZoomSize() - steps * WHEEL_ZOOM_STEP, position);
    return true;
}

void BaseCameraController::CompletePanPinchGesture() {
    if (returnPosition_) PanCenterWithAnimate(*std::exchange(returnPosition_, std::nullopt), false);
}

void BaseCameraController::PanCenterTo(const Vec2& point, bool animate) {
    if (animate) return PanCenterWithAnimate(point, true);
    SetPosition(point);
    ClampToBoundary();
}

void BaseCameraController::PanCenterWithAnimate(const Vec2& point, bool clamp) {
    moving_.Kill();
    moving_ = Tween::To(*this, &BaseCameraController::Position, &BaseCameraController::SetPosition, point,
                        PAN_TO_POSITION_DURATION)
                  .SetRealTime();
    // The target itself isn't clamped, so a step of the tween may leave the area and is then
    // pulled back.
    if (clamp) moving_.OnStep({this, [this] { ClampToBoundary(); }});
}

void BaseCameraController::EnableTouch(bool enable) {
    Object().Require<Engine::FullScreenTouchLayer>().SetEnabled(enable);
}

Vec2 BaseCameraController::ScreenPointToLevelPoint(const Vec2& point) const {
    return Vec2(level_->ToLocal(Vec3(camera_->ScreenToWorld(point), 0)));
}

Vec2 BaseCameraController::Position() const { return Vec2(camera_->Object().LocalPosition()); }

void BaseCameraController::SetPosition(const Vec2& position) const {
    Engine::SceneObject& object = camera_->Object();
    object.SetLocalPosition(Vec3(position, object.LocalPosition().z));
}

// If the view is larger than the area on an axis, it is centred there. Otherwise, with the camera
// at 0, a view from -50 to 50 and an area from -80 to 80, low is 0 - 80 + 50 = -30 and high is 30.
Vec2 BaseCameraController::ClampedTo(const Rect& area) const {
    const Vec2 lower = camera_->ScreenToWorld({0, 0}), upper = camera_->ScreenToWorld(camera_->PixelSize());
    Vec2 position = Position();
    for (int axis = 0; axis < 2; ++axis) {
        // The positions at which the view touches the edges of the area.
        const float low = position[axis] + area.min[axis] - lower[axis];
        const float high = position[axis] + area.max[axis] - upper[axis];
        position[axis] = high > low ? std::clamp(position[axis], low, high) : area.Center()[axis];
    }
    return position;
}

void BaseCameraController::ClampToGestureBoundary() {
    returnPosition_ = ClampedTo(boundary_.area);
    SetPosition(ClampedTo(boundary_.gestureArea));
}

}  // namespace Qarn
