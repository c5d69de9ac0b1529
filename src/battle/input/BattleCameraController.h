#pragma once

#include <optional>

#include "battle/input/BaseCameraController.h"

namespace Qarn {

// The camera of a battle. It shows the whole width of the battlefield, and can zoom in and out from there.
class BattleCameraController final : public BaseCameraController {
public:
    static constexpr float MIN_ZOOM_SCALE = 0.6f;
    static constexpr float SNAP_TO_DEFAULT_ZOOM_DURATION = 0.2f;
    static constexpr float CARDS_HEIGHT = 0.2f;  // the part of the screen below which the player sees nothing

    // Shows all of the battlefield.
    void Init(float levelScale, Engine::SceneObject& level);
    void ToggleCamera(bool on) { Camera().SetEnabled(on); }
    void ZoomIn();
    // Shows something on the field from nearby.
    void ZoomTo(const Vec2& levelPoint);

    // Shows the place of a scene, or without one the upper edge of the battlefield. The player can't move the view
    // until the end of the scene, when it returns to where it was.
    void CutSceneStart(const std::optional<Vec2>& levelPoint);
    void CutSceneEnd();

    // Also when all of the battlefield is shown, the player can move what is behind the cards above them.
    bool IsZoomable() const override { return true; }
    void HandlePanPinchGesture(const Engine::TransformGesture& gesture) override;
    void CompletePanPinchGesture() override;

    void OnPress(Engine::Touch& touch) override;
    void OnMove(Engine::Touch& touch) override;
    void OnRelease(Engine::Touch& touch) override;
    void OnCancel(Engine::Touch& touch) override;
    bool OnWheel(const Vec2& position, float steps) override;

    void OnCreate() override;
    void OnUpdate(float dt) override;

private:
    struct View {
        Vec2 position;
        float zoomSize;
    };

    void HandleTransformed(Engine::TransformGesture& gesture) override;
    void KeepInBoundary();
    // Returns what can be seen at a zoom. Below the battlefield there is space for the cards.
    Engine::Rect AreaAt(float zoomSize) const;
    // Returns what the camera shows at a zoom.
    Engine::Rect ViewAt(float zoomSize);
    void SnapToDefaultView();
    void MoveTo(const View& view, float duration);

    float levelScale_ = 1;
    Vec2 screenSize_{0, 0};  // for which the sizes below were computed
    float baseZoomSize_ = 0;
    // The battlefield as it is seen at the default zoom or closer, and further out.
    Engine::Rect battlefieldArea_, outerArea_;
    std::optional<View> gestureStart_, sceneStart_;
};

}  // namespace Qarn
