/*
 * Makes the forwarding functions callable by name, so that an animation clip can trigger them and
 * code that listens to the matching event gets to know.
 */
#include "ui/AnimationCallBackHelper.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(AnimationCallBackHelper);

void AnimationCallBackHelper::Fields(Engine::FieldReader& f) {
    // These strings are the names to call by, so changing one cuts off the clips that use it.
    f.Operation("RateAppCheckpointReached", &AnimationCallBackHelper::RateAppCheckpointReached);
    f.Operation("StarCheckpointReached", &AnimationCallBackHelper::StarCheckpointReached);
    f.Operation("AnimationFinished", &AnimationCallBackHelper::AnimationFinished);
    f.Operation("DefShieldSlammedOnGround", &AnimationCallBackHelper::DefShieldSlammedOnGround);
    f.Operation("VideoAdsUnlock", &AnimationCallBackHelper::VideoAdsUnlock);
    f.Operation("SwordsClash", &AnimationCallBackHelper::SwordsClash);
}

}  // namespace Qarn
