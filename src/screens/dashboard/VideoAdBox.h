#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

// Component of the home screen's box for a chest that a video brings, a few times a day.
class VideoAdBox final : public Engine::Component {
public:
    void Update(bool animate);
    bool IsPresent() const;

    void OnCreate() override;

private:
    void DrawTimer();
    // The chest flies to the button of the shop, where the player can open it.
    void PlayAdSuccessAnimation();
};

}  // namespace Qarn
