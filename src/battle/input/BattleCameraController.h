#pragma once

#include <optional>

#include "battle/input/BaseCameraController.h"

namespace Qarn {

// The camera of a battle. It shows the whole width of the battlefield, and can zoom in and out from there.
class BattleCameraController final : public BaseCameraController {
public:
    static constexpr float MIN_ZOOM_SCALE = 0.6f;
    static constexpr float SNAP_TO_DEFAULT_ZOOM_DURATION = 0.2f;

    // Shows all of the battlefield.
    void Init(float levelScale, Engine::SceneObject& level);
    void ToggleCamera(bool on) { Camera().SetEnabled(on); }
    void ZoomIn();

    // Zoomed out further than by default, the view stays where it is.
    bool IsZoomable() const override { return ZoomSize() <= baseZoomSize_; }
    void HandlePanPinchGesture(const Engine::TransformGesture& gesture) override;
    void CompletePanPinchGesture() override;

    void OnCreate() override;

private:
    void HandlePressGesture(Engine::Gesture& gesture) override;
    void HandleTransformed(Engine::TransformGesture& gesture) override;
    void HandleReleaseGesture(Engine::Gesture& gesture) override;
    void HandleCancelledGesture(Engine::Gesture& gesture) override;
    void HandleLongPressGesture(Engine::Gesture& gesture);

    Engine::Rect ViewAt(float zoomSize);
    void SnapToDefaultView();

    struct View {
        float x, zoomSize;
    };

    float baseZoomSize_ = 0;  // the default
    Engine::Rect battlefieldArea_, outerArea_;
    std::optional<View> gestureStart_;
};

}  // namespace Qarn
