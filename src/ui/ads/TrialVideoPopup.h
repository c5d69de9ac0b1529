#pragma once

#include "engine/async/Promise.h"
#include "engine/services/Ads.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class VideoAdManager;

// A short video with the game's own figures, which stands in for an ad. Players earn the reward if they watch it to its
// end.
class TrialVideoPopup final : public CustomClosablePopup {
public:
    static constexpr float Seconds = 6;

    void OnUpdate(float dt) override;
    bool IsOver() const { return secondsLeft_ <= 0; }

private:
    float secondsLeft_ = Seconds;
};

Engine::Promise<Engine::AdResult> PlayTrialVideo();

// From now on, a message says that an ad begins soon, and the stand-in for ads shows the video.
void ConnectVideoAds(VideoAdManager& ads);

}  // namespace Qarn
