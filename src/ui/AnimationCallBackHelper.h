#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component that forwards events of animation clips to the game's code: a clip calls one of its functions, which raises
// the matching event.
class AnimationCallBackHelper final : public Engine::Component {
public:
    Engine::Event<> RateAppCheckpointReachedAction;
    Engine::Event<> StarCheckpointReachedAction;
    Engine::Event<> FinishAction;
    Engine::Event<> DefShieldSlammedOnGroundAction;
    Engine::Event<> VideoAdsUnlockAction;
    Engine::Event<> SwordsClashAction;

    void RateAppCheckpointReached() { RateAppCheckpointReachedAction(); }
    void StarCheckpointReached() { StarCheckpointReachedAction(); }
    void AnimationFinished() { FinishAction(); }
    void DefShieldSlammedOnGround() { DefShieldSlammedOnGroundAction(); }
    void VideoAdsUnlock() { VideoAdsUnlockAction(); }
    void SwordsClash() { SwordsClashAction(); }

    void Fields(Engine::FieldReader& f) override;
};

}  // namespace Qarn
