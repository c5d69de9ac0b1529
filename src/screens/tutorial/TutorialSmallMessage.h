#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of a short text that says what to do.
class TutorialSmallMessage final : public Engine::Component {
public:
    void SetText(const std::string& textKey);
    void Show(float delay = 0);
    void Hide();
    // Without animation.
    void HideAtOnce();
    // The player has left the place where the message makes sense, or is back.
    void SetVisible(bool isVisible);

private:
    Engine::Tween showTween_;
};

}  // namespace Qarn
