/*
 * Measures for the current screen size what the camera sees at its default and furthest zoom, and
 * fits later views into these areas. Init() has to run before the moves, since they use level_ and
 * the measured sizes. Drags, pinches and the wheel are clamped at each step by KeepInBoundary(),
 * while zooming to a point, snapping and cut scenes compute an end view that fits and let MoveTo()
 * animate it. Touches go to BattleTouchHandler, which also decides if a gesture may move the view.
 */
#include "battle/input/BattleCameraController.h"

#include <algorithm>
#include <utility>

#include "battle/hub/FightController.h"
#include "battle/input/BattleTouchHandler.h"
#include "combat/BattleEvents.h"
#include "combat/BattleNumbers.h"
#include "engine/scene/SceneObject.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Rect, Engine::Vec2;

ENGINE_COMPONENT(BattleCameraController);

void BattleCameraController::OnCreate() {
    BaseCameraController::OnCreate();
    auto& longPress = Object().Require<Engine::LongPressGesture>();
    longPress.AddFriend(Object().Require<Engine::TransformGesture>());
    longPress.LongPressed.Add(this, [](Engine::Gesture& gesture) {
        FightController::Instance()->BattleTouchHandler().HandleLongTouch(gesture.ScreenPosition());
    });
}

void BattleCameraController::Init(float levelScale, Engine::SceneObject& level) {
    moving_.Kill();
    gestureStart_.reset();
    sceneStart_.reset();
    level_ = &level;
    levelScale_ = levelScale;
    screenSize_ = Camera().PixelSize();
    const Vec2 battlefield = Constants::UnscaledBattlefield;
    // Half the height at which the width of the field fills the screen: a field 1000 wide on a
    // screen of 2000 by 1000 pixels gives 1000 * 1000 / 2000 / 2 = 250. If it is 600 high, the
    // maximum is 300 and, at a level scale of 1, the minimum is 300 * 0.6 = 180.
    baseZoomSize_ = battlefield.x * screenSize_.y / screenSize_.x / 2;
    maxZoomSize_ = std::max(battlefield.y / 2, baseZoomSize_);
    minZoomSize_ = std::min(battlefield.y / 2 * MIN_ZOOM_SCALE * levelScale, baseZoomSize_);

    // The order matters: ViewAt() measures from the camera's position, so that is set to the
    // origin first, and it leaves its own zoom behind, so the size is set afterwards.
    SetPosition({0, 0});
    outerArea_ = ViewAt(maxZoomSize_);
    battlefieldArea_ = ViewAt(baseZoomSize_);
    // As wide as the default view but as high as the outermost one, so a closer view can still be
    // moved over the full height.
    battlefieldArea_ = {{battlefieldArea_.min.x, outerArea_.min.y}, {battlefieldArea_.max.x, outerArea_.max.y}};
    Camera().SetSize(maxZoomSize_);
    KeepInBoundary();
}

// The window may have been resized, or the phone turned.
void BattleCameraController::OnUpdate(float) {
    if (level_ && Camera().PixelSize() != screenSize_) Init(levelScale_, *level_);
}

Rect BattleCameraController::ViewAt(float zoomSize) {
    Camera().SetSize(zoomSize);
    return {Camera().ScreenToWorld({0, 0}), Camera().ScreenToWorld(Camera().PixelSize())};
}

void BattleCameraController::ZoomIn() { Camera().SetSize(minZoomSize_); }

void BattleCameraController::ZoomTo(const Vec2& levelPoint) {
    constexpr float ZoomScale = 0.7f, Duration = 0.6f;
    const float zoomSize = std::max(baseZoomSize_ * ZoomScale, minZoomSize_);
    const Rect area = AreaAt(zoomSize);
    // Half the view's width and height at the new zoom. On a screen of 2000 by 1000 pixels, a zoom
    // of 175 gives 350 and 175.
    const Vec2 margin = Vec2(screenSize_) / screenSize_.y * zoomSize, point(level_->ToWorld({levelPoint, 0}));
    const auto clampTo = [&](int axis) {
        const float lowest = area.min[axis] + margin[axis];
        // std::clamp needs an upper limit that isn't below the lower one, which a view larger than
        // the area would break.
        return std::clamp(point[axis], lowest, std::max(lowest, area.max[axis] - margin[axis]));
    };
    MoveTo({{clampTo(0), clampTo(1)}, zoomSize}, Duration);
}

void BattleCameraController::HandlePanPinchGesture(const Engine::TransformGesture& gesture) {
    // Only the first step of a gesture stores the view, so that its end can be compared with where
    // it began.
    if (!gestureStart_) gestureStart_ = {Position(), ZoomSize()};
    BaseCameraController::HandlePanPinchGesture(gesture);
    KeepInBoundary();
}

void BattleCameraController::KeepInBoundary() {
    const Rect area = AreaAt(ZoomSize());
    boundary_ = {area, area};
    ClampToBoundary();
}

Rect BattleCameraController::AreaAt(float zoomSize) const {
    Rect area = zoomSize <= baseZoomSize_ ? battlefieldArea_ : outerArea_;
    // The view is 2 * zoomSize high, so a fifth of its height is added: 100 units at a zoom of
    // 250.
    area.min.y -= 2 * zoomSize * CARDS_HEIGHT;
    return area;
}

void BattleCameraController::CompletePanPinchGesture() {
    BaseCameraController::CompletePanPinchGesture();
    if (!gestureStart_) return;
    const View start = *std::exchange(gestureStart_, std::nullopt);
    const bool hasZoomed = ZoomSize() != start.zoomSize;
    // A zoom between the default and the furthest doesn't last, but snaps to the default. The
    // furthest one, and those closer than the default, stay.
    if (hasZoomed && ZoomSize() > baseZoomSize_ && ZoomSize() < maxZoomSize_) SnapToDefaultView();
    if (Position().x != start.position.x) {
        // Named after the drag: moving the map to the right lowers the camera's x.
        GlobalNotifier::Instance().Trigger(BattleCameraPannedEvent(
            Position().x < start.position.x ? CameraPanDirection::RIGHT : CameraPanDirection::LEFT));
    }
    if (hasZoomed) GlobalNotifier::Instance().Trigger(BattleCameraZoomedEvent());
}

void BattleCameraController::SnapToDefaultView() {
    const Rect area = AreaAt(baseZoomSize_);
    boundary_ = {area, area};
    // The default view is as wide as the battlefield, so it can only be moved up and down.
    const float lowest = boundary_.area.min.y + baseZoomSize_, highest = boundary_.area.max.y - baseZoomSize_;
    const Vec2 position{0, std::clamp(Position().y, lowest, std::max(lowest, highest))};
    MoveTo({position, baseZoomSize_}, SNAP_TO_DEFAULT_ZOOM_DURATION);
}

void BattleCameraController::MoveTo(const View& view, float duration) {
    moving_.Kill();
    moving_ =
        Engine::Sequence()
            .Join(Engine::Tween::To(Camera(), &Engine::Camera::Size, &Engine::Camera::SetSize, view.zoomSize, duration))
            .Join(Engine::Tween::To(*this, &BattleCameraController::Position, &BattleCameraController::SetPosition,
                                    view.position, duration))
            .SetRealTime();
}

void BattleCameraController::CutSceneStart(const std::optional<Vec2>& levelPoint) {
    EnableTouch(false);
    // If another scene starts before the end of the first, the player's view is kept, not that of
    // the first scene.
    if (!sceneStart_) sceneStart_ = {Position(), ZoomSize()};
    const Vec2 point = levelPoint.value_or(Constants::UnscaledBattlefield / levelScale_);
    const float y = level_->ToWorld({point, 0}).y;
    // Unlike AreaAt(), this leaves out the space below for the cards.
    const float lowest = battlefieldArea_.min.y + baseZoomSize_, highest = battlefieldArea_.max.y - baseZoomSize_;
    MoveTo({{0, std::clamp(y, lowest, std::max(lowest, highest))}, baseZoomSize_}, PAN_TO_POSITION_DURATION);
}

void BattleCameraController::CutSceneEnd() {
    EnableTouch(true);
    if (sceneStart_) MoveTo(*std::exchange(sceneStart_, std::nullopt), PAN_TO_POSITION_DURATION);
}

// --- The touch handler decides whether a touch moves the view or plays a card.

void BattleCameraController::OnPress(Engine::Touch& touch) {
    FightController::Instance()->BattleTouchHandler().HandleTouchBegin(touch);
}
void BattleCameraController::OnMove(Engine::Touch& touch) {
    FightController::Instance()->BattleTouchHandler().HandleTouchMove(touch);
}
void BattleCameraController::OnRelease(Engine::Touch& touch) {
    FightController::Instance()->BattleTouchHandler().HandleTouchEnd(touch);
}
void BattleCameraController::OnCancel(Engine::Touch& touch) {
    FightController::Instance()->BattleTouchHandler().HandleTouchCancelled(touch);
}
bool BattleCameraController::OnWheel(const Vec2& position, float steps) {
    const float zoomSize = ZoomSize();
    // The base call comes last because it already zooms.
    if (!level_ || FightController::Instance()->BattlePaused() || !BaseCameraController::OnWheel(position, steps))
        return false;
    KeepInBoundary();
    if (ZoomSize() != zoomSize) GlobalNotifier::Instance().Trigger(BattleCameraZoomedEvent());
    return true;
}
void BattleCameraController::HandleTransformed(Engine::TransformGesture& gesture) {
    if (FightController::Instance()->BattleTouchHandler().MovesView(gesture)) HandlePanPinchGesture(gesture);
}

}  // namespace Qarn
