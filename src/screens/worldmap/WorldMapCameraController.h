#pragma once

#include <optional>

#include "battle/input/BaseCameraController.h"

namespace Engine {
class SpriteRenderer;
}

namespace Qarn {

class WorldMapData;

// The camera of a world map. It shows the nodes that the player knows, and some land around them. A finger that is
// lifted without having moved is a tap.
class WorldMapCameraController final : public BaseCameraController {
public:
    static constexpr float MIN_SCALE = 0.5f, MAX_SCALE = 1.25f;

    Engine::Event<const Engine::Vec2&> WorldMapPressedAction;  // a point of the map
    Engine::Event<> WorldMapReleasedAction;
    Engine::Event<> WorldMapCancelledAction;        // instead of a release
    Engine::Event<float> WorldMapPanPinchedAction;  // the height of the view, compared to the usual one

    // `nodes` is the area of all nodes that are shown.
    void Init(const WorldMapData& map, Engine::SceneObject& level, const Engine::Rect& nodes,
              const Engine::Vec2& position);

    // Moves the view to a node, or as near to it as the others stay clear of the panels.
    void ShowNode(const Engine::Vec2& position, bool animate);

    // All that the player can ever see.
    Engine::Rect ViewableScreenBoundary() const;

    bool IsZoomable() const override { return ZoomSize() >= minZoomSize_ && ZoomSize() <= maxZoomSize_; }
    void HandlePanPinchGesture(const Engine::TransformGesture& gesture) override;

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void OnDisable() override { Cancel(); }
    void OnPress(Engine::Touch& touch) override;
    void OnRelease(Engine::Touch& touch) override;
    void OnCancel(Engine::Touch& touch) override;
    bool OnWheel(const Engine::Vec2& position, float steps) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleTransformed(Engine::TransformGesture& gesture) override;
    void RecalculateBoundary();
    void InitBackground(const WorldMapData& map);
    void ReScaleBackground();
    void ReportZoom() { WorldMapPanPinchedAction(ZoomSize() / baseZoomSize_); }
    // Ends the tap that may be under way.
    void Cancel();

    Engine::Ref<Engine::SpriteRenderer> background_;
    Engine::Rect nodes_;
    Engine::Vec2 screenSize_{0, 0};  // for which the boundary was computed
    float baseZoomSize_ = 1;
    std::optional<int> tappingFinger_;
};

}  // namespace Qarn
