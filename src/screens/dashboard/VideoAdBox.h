#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of the home screen's box for a chest that a video brings, a few times a day.
class VideoAdBox final : public Engine::Component {
public:
    // Shows the box while the player can get another chest today.
    void Update(bool animate);
    bool IsPresent() const;
    // Counts down until the next video.
    void DrawTimer();
    // Whether the player has waited long enough, so that there may be a video now.
    bool IsWaitOver() const;
    // Ends the chest's flight at once. The player leaves the screen.
    void StopAnimation() { flying_.Complete(); }

    void OnCreate() override;

private:
    // The chest flies to the button of the shop, where the player can open it.
    void PlayAdSuccessAnimation();

    bool isReady_ = false, isCoolingDown_ = false;
    Engine::Tween growing_, flying_;
};

}  // namespace Qarn
