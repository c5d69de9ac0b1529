#pragma once

#include "engine/async/Promise.h"
#include "engine/tween/Tween.h"
#include "framework/SceneSingleton.h"

namespace Engine {
class CanvasGroup;
}

namespace Qarn {

class LoadingScreenHint;

// Covers the whole screen with a picture and a hint while the game loads something.
class LoadingOverlay final : public Brimwick::SceneSingleton<LoadingOverlay> {
public:
    // Resolves when it covers the screen; without animation at once. It shows another hint each time.
    Engine::Promise<> Show(bool animate = true);
    // Covers the screen with another picture, which the player sees already. It is destroyed when the overlay is gone.
    void ShowPicture(Engine::SceneObject& picture);
    // Resolves when it is gone.
    Engine::Promise<> Hide();
    void SetElementsAlpha(float alpha);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> overlayRoot_;
    Engine::Ref<Engine::CanvasGroup> overlayCanvasGroup_;
    Engine::Ref<LoadingScreenHint> loadingScreenHint_;
    Engine::Ref<Engine::SceneObject> picture_;
    float animDuration_ = 0.15f;
    Engine::Tween fade_;
};

}  // namespace Qarn
