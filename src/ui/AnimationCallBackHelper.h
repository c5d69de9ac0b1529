#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Tells code what the clips of its object have reached: they call the operations, and those raise the events.
class AnimationCallBackHelper final : public Engine::Component {
public:
    Engine::Event<> RateAppCheckpointReachedAction;
    Engine::Event<> StarCheckpointReachedAction;
    Engine::Event<> FinishAction;
    Engine::Event<> DefShieldSlammedOnGroundAction;
    Engine::Event<> VideoAdsUnlockAction;

    void RateAppCheckpointReached() { RateAppCheckpointReachedAction(); }
    void StarCheckpointReached() { StarCheckpointReachedAction(); }
    void AnimationFinished() { FinishAction(); }
    void DefShieldSlammedOnGround() { DefShieldSlammedOnGroundAction(); }
    void VideoAdsUnlock() { VideoAdsUnlockAction(); }

    void Fields(Engine::FieldReader& f) override;
};

}  // namespace Qarn
