#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Button;
class CanvasGroup;
}  // namespace Engine

namespace Qarn {

// Component that turns the screen into a cinema while a scene plays: black bars slide in, the camera moves to the
// place of the scene, and the player may skip it.
class CutSceneView final : public Engine::Component {
public:
    static constexpr float ANIMATION_DURATION = 0.5f, SKIP_BUTTON_DELAY = 0.5f;

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ShowScene();
    void HideScene();
    void ShowUI(bool needAnimation, bool showSkipButton);
    void HideUI(bool needAnimation);
    void ScaleBars(float height, bool needAnimation);

    std::vector<Engine::Ref<Engine::SceneObject>> blackBars_;
    Engine::Ref<Engine::SceneObject> progressBar_;
    Engine::Ref<Engine::Button> skipButton_;
    Engine::Ref<Engine::CanvasGroup> skipButtonCanvasGroup_;
    bool isShown_ = false;
};

}  // namespace Qarn
