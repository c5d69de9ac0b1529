#pragma once

#include <optional>
#include <string>

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a short text that says what to do.
class TutorialSmallMessage final : public Engine::Component {
public:
    void SetText(const std::string& textKey);
    // In units from where messages usually stand. The whole message stays on the screen.
    void SetOffset(const Engine::Vec2& offset);
    void Show(float delay = 0);
    void Hide();
    // Without animation.
    void HideAtOnce();
    // The player has left the place where the message makes sense, or is back.
    void SetVisible(bool isVisible);

    void OnLateUpdate(float dt) override;

private:
    std::optional<Engine::Vec2> position_;  // where it would stand if the screen were wide enough
    Engine::Tween showTween_;
};

}  // namespace Qarn
