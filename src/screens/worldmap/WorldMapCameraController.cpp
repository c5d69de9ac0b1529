/*
 * Keeps the view of a world map within its limits and turns fingers into press, release and cancel
 * events. Init sets the limits with RecalculateBoundary, then places the view with ShowNode and
 * sizes the background, and each step needs the one before. Gestures, the wheel and a new window
 * size end in ReScaleBackground and ReportZoom, so that the picture and the listeners follow the
 * zoom. Until Init has set level_, updates, the wheel and presses are ignored.
 */
#include "screens/worldmap/WorldMapCameraController.h"

#include <algorithm>

#include "combat/BattleNumbers.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "map/WorldMapData.h"
#include "ui/UIScaler.h"

namespace Qarn {

using Engine::Rect, Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(WorldMapCameraController);

// Shares of the screen's height. Nodes between the panels can be seen and touched.
static constexpr float UpperPanels = 0.225f, LowerPanels = 0.17f;

void WorldMapCameraController::OnCreate() {
    BaseCameraController::OnCreate();
    auto& gesture = Object().Require<Engine::TransformGesture>();
    const auto complete = [this](auto&) { CompletePanPinchGesture(); };
    gesture.Completed.Add(this, complete);
    // A gesture that is broken off must be finished just like a completed one.
    gesture.Cancelled.Add(this, complete);
}

void WorldMapCameraController::Init(const WorldMapData& map, Engine::SceneObject& level, const Rect& nodes,
                                    const Vec2& position) {
    // A move that is still under way would pull the view away from the new position.
    moving_.Kill();
    level_ = &level;
    constexpr float AvatarHeight = 60;  // above the medal on which he stands
    nodes_ = {nodes.min, nodes.max + Vec2(0, AvatarHeight)};
    RecalculateBoundary();
    ShowNode(position, false);
    InitBackground(map);
}

void WorldMapCameraController::RecalculateBoundary() {
    constexpr float Margin = 300, PanelsHeight = 64;
    screenSize_ = Camera().PixelSize();
    const Rect area{nodes_.min - Margin, nodes_.max + Margin};
    const float height = Constants::UnscaledBattlefield.y / UIScaler::ScaleFactor();
    const Vec2 view{height * screenSize_.x / screenSize_.y, height};
    const Vec2 ratio = view / area.Size();
    // The tighter axis decides: a view of 1000 x 664 over an area of 2000 x 1000 gives 0.5 and
    // 0.664, so 0.5. The cap of 1 keeps maxZoomSize_ from falling below baseZoomSize_, which the
    // clamp of the camera's size relies on.
    const float minScale = std::clamp(std::min(ratio.x, ratio.y), MIN_SCALE, 1.0f);
    // Sizes are half heights. A height of 664 gives a base of 300, a minimum of 300 / 1.25 = 240
    // and, with minScale 0.5, a maximum of 600.
    baseZoomSize_ = (height - PanelsHeight) / 2;
    minZoomSize_ = baseZoomSize_ / MAX_SCALE;
    maxZoomSize_ = baseZoomSize_ / minScale;
    // The panels leave 0.605 of the height, so nodes that span 605 need a view 1000 high, which is
    // a size of 500.
    const float sizeForAllNodes = nodes_.Size().y / (1 - UpperPanels - LowerPanels) / 2;
    Camera().SetSize(std::clamp(sizeForAllNodes, baseZoomSize_, maxZoomSize_));
    const Vec2 reach = nodes_.Size() / 2.0f / minScale + view / 2.0f;
    boundary_ = {area, {nodes_.Center() - reach, nodes_.Center() + reach}};
}

void WorldMapCameraController::ShowNode(const Vec2& position, bool animate) {
    const float belowUpperPanels = nodes_.max.y - (1 - 2 * UpperPanels) * ZoomSize();
    const float aboveLowerPanels = nodes_.min.y + (1 - 2 * LowerPanels) * ZoomSize();
    // With nodes from 0 to 1000 and a size of 300, the limits are 1000 - 165 = 835 and 0 + 198 =
    // 198. If the nodes span just 300, they are 135 and 198 and change places, so they must be
    // sorted for the clamp.
    const auto [lowest, highest] = std::minmax({belowUpperPanels, aboveLowerPanels});
    PanCenterTo({position.x, std::clamp(position.y, lowest, highest)}, animate);
}

Rect WorldMapCameraController::ViewableScreenBoundary() const {
    // Uses the largest zoom, not the present one, so the result stays the same while the player
    // pans and pinches.
    const Vec2 view = maxZoomSize_ * Vec2(screenSize_.x / screenSize_.y, 1);
    const Vec2 reach = glm::max(boundary_.gestureArea.Size() / 2.0f, view);
    return {nodes_.Center() - reach, nodes_.Center() + reach};
}

// The window may have been resized, or the phone turned.
void WorldMapCameraController::OnUpdate(float) {
    if (!level_ || Camera().PixelSize() == screenSize_) return;
    RecalculateBoundary();
    // RecalculateBoundary has also reset the zoom, so the old centre may now lie outside the
    // limits.
    ShowNode(Position(), false);
    ReScaleBackground();
    ReportZoom();
}

void WorldMapCameraController::InitBackground(const WorldMapData& map) {
    Camera().SetBackground(map.ClearColor());
    const Engine::Sprite sprite =
        map.BackgroundFileName().empty() ? Engine::Sprite() : Engine::Sprite::Find("map/" + map.BackgroundFileName());
    background_->SetSprite(sprite);
    background_->SetColor(map.BackgroundColor());
    ReScaleBackground();
}

// It fills the screen at every zoom.
void WorldMapCameraController::ReScaleBackground() {
    const Engine::Sprite& sprite = background_->GetSprite();
    if (!sprite) return;
    // ZoomSize is half the height, hence the 2. Each axis is scaled on its own: a picture of 400 x
    // 300 units in a view of 1200 x 600 gets 3 and 2.
    const Vec2 view = 2 * ZoomSize() * Vec2(screenSize_.x / screenSize_.y, 1);
    background_->Object().SetLocalScale(Vec3(view / (sprite->size / sprite->pixelsPerUnit), 1));
}

// --- Touches

void WorldMapCameraController::HandlePanPinchGesture(const Engine::TransformGesture& gesture) {
    BaseCameraController::HandlePanPinchGesture(gesture);
    ClampToGestureBoundary();
    ReScaleBackground();
    ReportZoom();
}

void WorldMapCameraController::HandleTransformed(Engine::TransformGesture& gesture) {
    HandlePanPinchGesture(gesture);
    // Once the map has moved, lifting the finger must not choose a node.
    Cancel();
}

bool WorldMapCameraController::OnWheel(const Vec2& position, float steps) {
    if (!level_ || !BaseCameraController::OnWheel(position, steps)) return false;
    ClampToBoundary();
    ReScaleBackground();
    ReportZoom();
    return true;
}

// A second finger begins a pinch.
void WorldMapCameraController::OnPress(Engine::Touch& touch) {
    // The second finger isn't remembered, so neither of the two causes a release event.
    if (tappingFinger_) return Cancel();
    if (!level_) return;
    tappingFinger_ = touch.Finger();
    WorldMapPressedAction(ScreenPointToLevelPoint(touch.Position()));
}

void WorldMapCameraController::OnRelease(Engine::Touch& touch) {
    if (tappingFinger_ != touch.Finger()) return;
    tappingFinger_.reset();
    WorldMapReleasedAction();
}

void WorldMapCameraController::OnCancel(Engine::Touch& touch) {
    if (tappingFinger_ == touch.Finger()) Cancel();
}

void WorldMapCameraController::Cancel() {
    // Gestures, OnDisable and other fingers may call this at any time; a press is cancelled at
    // most once.
    if (!tappingFinger_) return;
    tappingFinger_.reset();
    WorldMapCancelledAction();
}

void WorldMapCameraController::Fields(Engine::FieldReader& f) { f("background", background_); }

}  // namespace Qarn
