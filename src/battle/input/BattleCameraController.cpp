#include "battle/input/BattleCameraController.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/hub/FightController.h"
#include "battle/input/BattleTouchHandler.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/Constants.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Rect, Engine::Tween, Engine::Vec2;

ENGINE_COMPONENT(BattleCameraController);

void BattleCameraController::OnCreate() {
    BaseCameraController::OnCreate();
    auto& longPress = *Object().Get<Engine::LongPressGesture>();
    longPress.AddFriend(*Object().Get<Engine::TransformGesture>());
    longPress.LongPressed.Add(this, &BattleCameraController::HandleLongPressGesture);
}

void BattleCameraController::Init(float levelScale, Engine::SceneObject& level) {
    level_ = &level;
    const Vec2 pixels = Camera().PixelSize(), battlefield = Constants::UnscaledBattlefield;
    maxZoomSize_ = battlefield.y / 2;
    baseZoomSize_ = battlefield.x * pixels.y / pixels.x / 2;
    minZoomSize_ = std::min(maxZoomSize_ * MIN_ZOOM_SCALE * levelScale, baseZoomSize_);

    SetPosition({0, 0});
    outerArea_ = ViewAt(maxZoomSize_);
    battlefieldArea_ = ViewAt(baseZoomSize_);
    battlefieldArea_ = {{battlefieldArea_.min.x, outerArea_.min.y}, {battlefieldArea_.max.x, outerArea_.max.y}};
    boundary_ = {battlefieldArea_, battlefieldArea_};
}

Rect BattleCameraController::ViewAt(float zoomSize) {
    Camera().SetSize(zoomSize);
    return {Camera().ScreenToWorld({0, 0}), Camera().ScreenToWorld(Camera().PixelSize())};
}

void BattleCameraController::ZoomIn() { Camera().SetSize(minZoomSize_); }

void BattleCameraController::HandlePanPinchGesture(const Engine::TransformGesture& gesture) {
    if (!gestureStart_) gestureStart_ = {Position().x, ZoomSize()};
    BaseCameraController::HandlePanPinchGesture(gesture);
    const Rect& area = ZoomSize() > baseZoomSize_ ? outerArea_ : battlefieldArea_;
    boundary_ = {area, area};
    ClampToBoundary();
}

void BattleCameraController::CompletePanPinchGesture() {
    BaseCameraController::CompletePanPinchGesture();
    if (ZoomSize() > baseZoomSize_ && ZoomSize() < maxZoomSize_) SnapToDefaultView();
    if (!gestureStart_) return;
    const View start = *std::exchange(gestureStart_, std::nullopt);
    if (Position().x != start.x) {
        GlobalNotifier::Instance().Trigger(
            BattleCameraPannedEvent(Position().x < start.x ? CameraPanDirection::RIGHT : CameraPanDirection::LEFT));
    }
    if (ZoomSize() != start.zoomSize) GlobalNotifier::Instance().Trigger(BattleCameraZoomedEvent());
}

void BattleCameraController::SnapToDefaultView() {
    Tween::To(Camera(), &Engine::Camera::Size, &Engine::Camera::SetSize, baseZoomSize_, SNAP_TO_DEFAULT_ZOOM_DURATION)
        .SetRealTime()
        .OnComplete({this, [this] { ClampToBoundary(); }});
}

// --- The touch handler decides whether a touch moves the view or plays a card.

void BattleCameraController::HandlePressGesture(Engine::Gesture& gesture) {
    FightController::Instance()->BattleTouchHandler().HandleTouchBegin(gesture.ScreenPosition());
}
void BattleCameraController::HandleTransformed(Engine::TransformGesture& gesture) {
    FightController::Instance()->BattleTouchHandler().HandleTouchMove(gesture);
}
void BattleCameraController::HandleReleaseGesture(Engine::Gesture& gesture) {
    FightController::Instance()->BattleTouchHandler().HandleTouchEnd(gesture.ScreenPosition());
}
void BattleCameraController::HandleCancelledGesture(Engine::Gesture&) {
    FightController::Instance()->BattleTouchHandler().HandleTouchCancelled();
}
void BattleCameraController::HandleLongPressGesture(Engine::Gesture& gesture) {
    FightController::Instance()->BattleTouchHandler().HandleLongTouch(gesture.ScreenPosition());
}

}  // namespace Qarn
